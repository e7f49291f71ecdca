import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto';
import { existsSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { loginRefused } from './refusals';
import type { XtreamAccount } from './xtream';

const KEY_BYTES = 32;

/** Providers' passwords have to be told to the app again, so they are sealed rather than hashed. */
export function seal(dataDir: string, text: string): string {
  const iv = randomBytes(12);
  const cipher = createCipheriv('aes-256-gcm', keyOf(dataDir), iv);
  const sealed = Buffer.concat([cipher.update(text, 'utf8'), cipher.final()]);
  return Buffer.concat([iv, cipher.getAuthTag(), sealed]).toString('base64url');
}

/** Without the key that it was sealed with, a text is lost: null. */
export function unseal(dataDir: string, sealed: string): string | null {
  const bytes = Buffer.from(sealed, 'base64url');
  const decipher = createDecipheriv('aes-256-gcm', keyOf(dataDir), bytes.subarray(0, 12));
  decipher.setAuthTag(bytes.subarray(12, 28));
  try {
    return Buffer.concat([decipher.update(bytes.subarray(28)), decipher.final()]).toString('utf8');
  } catch {
    return null;
  }
}

type Sealed = { url: string; username: string | null; password: string | null };

/** With a password that is lost, people have to type it again. */
export function accountOf(dataDir: string, { url, username, password: sealed }: Sealed): XtreamAccount {
  const password = sealed ? unseal(dataDir, sealed) : '';
  if (password === null) throw loginRefused();
  return { url, username: username ?? '', password };
}

function keyOf(dataDir: string): Buffer {
  const file = join(dataDir, 'secret.key');
  const stored = existsSync(file) ? readFileSync(file) : null;
  // A power cut can leave an empty file.
  if (stored?.length === KEY_BYTES) return stored;
  const key = randomBytes(KEY_BYTES);
  writeFileSync(`${file}.tmp`, key, { mode: 0o600, flush: true });
  renameSync(`${file}.tmp`, file);
  return key;
}
