import { randomInt } from 'node:crypto';
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { Failure } from '../failure';
import { hashOf } from '../ids';
import type { Service } from '../service';

const LIFE_MS = 15 * 60_000;

type Purpose = 'register' | 'reset';

/** Sends a code to an address. This service has no mail server: letters go to a folder of its owner. */
export function mailCode(
  service: Service,
  email: string,
  purpose: Purpose,
  password: string | null = null,
): number {
  const code = `${randomInt(1_000_000)}`.padStart(6, '0');
  const expiresAt = service.now() + LIFE_MS;
  service.db
    .prepare(
      'insert or replace into mailedCodes (email, purpose, codeHash, password, expiresAt) values (?, ?, ?, ?, ?)',
    )
    .run(email, purpose, hashOf(code), password, expiresAt);
  const outbox = join(service.dataDir, 'outbox');
  mkdirSync(outbox, { recursive: true });
  const letter = join(outbox, `${service.now()}-${purpose}.txt`);
  writeFileSync(letter, `To: ${email}\nSubject: Your Quenvix code\n\nYour code is ${code}\n`);
  console.log(`Mail to ${email}: ${letter}`);
  return expiresAt;
}

/** Each code works once. Returns the hashed password that came with the registration. */
export function useMailedCode(
  { db, now }: Service,
  email: string,
  purpose: Purpose,
  code: string,
): string | null {
  const mailed = db
    .prepare<[string, string], { codeHash: string; password: string | null; expiresAt: number }>(
      'select * from mailedCodes where email = ? and purpose = ?',
    )
    .get(email, purpose);
  if (mailed?.codeHash !== hashOf(code) || mailed.expiresAt < now()) {
    throw new Failure(400, 'otp_invalid', 'errors.otp_invalid');
  }
  db.prepare('delete from mailedCodes where email = ? and purpose = ?').run(email, purpose);
  return mailed.password;
}
