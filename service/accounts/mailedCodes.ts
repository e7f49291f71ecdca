import { randomInt } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { Failure } from '../failure';
import { hashOf, newId } from '../ids';
import type { Service } from '../service';

const LIFE_MS = 15 * 60_000;

/** Whom a code is for. It works only on the device that asked for it: anybody can name somebody's address. */
type Letter = { email: string; purpose: 'register' | 'reset'; deviceId: string };

/**
 * Sends a code to an address and returns when it ends. This service has no mail server: each letter is a
 * file that the terminal names.
 */
export function mailCode(
  { db, now, dataDir }: Service,
  { email, purpose, deviceId }: Letter,
  passwordHash: string | null = null,
): number {
  const code = `${randomInt(1_000_000)}`.padStart(6, '0');
  const expiresAt = now() + LIFE_MS;
  db.prepare(
    'insert or replace into letters (email, purpose, deviceId, codeHash, password, expiresAt) values (?, ?, ?, ?, ?, ?)',
  ).run(email, purpose, deviceId, hashOf(code), passwordHash, expiresAt);
  const outbox = outboxIn(dataDir);
  mkdirSync(outbox, { recursive: true });
  const letter = join(outbox, `${now()}-${newId()}.txt`);
  writeFileSync(letter, `To: ${email}\nSubject: Your Quenvix code\n\nYour code is ${code}\n`);
  console.log(`  The code for ${email} is in ${letter}\n`);
  return expiresAt;
}

const outboxIn = (dataDir: string) => join(dataDir, 'outbox');

/** Removes the letters whose codes have ended: they tell who has asked for one. */
export function forgetLetters({ db, now, dataDir }: Service) {
  db.prepare('delete from letters where expiresAt < ?').run(now());
  const outbox = outboxIn(dataDir);
  for (const name of existsSync(outbox) ? readdirSync(outbox) : [])
    if (Number(name.split('-')[0]) + LIFE_MS < now()) rmSync(join(outbox, name));
}

/** Each code works once. Returns the hash of the password that a registration came with. */
export function useMailedCode(
  { db, now }: Service,
  { email, purpose, deviceId }: Letter,
  code: string,
): string | null {
  const letter = db
    .prepare<[string, string, string, string, number], { password: string | null }>(
      `delete from letters where email = ? and purpose = ? and deviceId = ? and codeHash = ? and expiresAt >= ?
       returning password`,
    )
    .get(email, purpose, deviceId, hashOf(code), now());
  if (!letter) throw codeInvalid();
  return letter.password;
}

export const codeInvalid = () => new Failure(400, 'otp_invalid', 'errors.otp_invalid');
