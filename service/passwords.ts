import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';
import { createQueue } from './library/queue';

const KEY_BYTES = 32;
const deriveKey = promisify(scrypt) as (secret: string, salt: Buffer, length: number) => Promise<Buffer>;

type Turn = 'soon' | 'last';

/** One at a time: the threads that do it also read the files of everybody's answers. */
const inTurn = createQueue<Turn>(1, (waiting) => Math.max(0, waiting.indexOf('soon')));
const derive = (secret: string, salt: Buffer, turn: Turn) =>
  inTurn(() => deriveKey(secret, salt, KEY_BYTES), turn);

/** For passwords and PINs: what is stored tells neither. Those that anybody can send by the thousand go last. */
export async function hashSecret(secret: string, turn: Turn = 'soon'): Promise<string> {
  const salt = randomBytes(16);
  return `${salt.toString('base64url')}.${(await derive(secret, salt, turn)).toString('base64url')}`;
}

export async function isSecret(secret: string, stored: string | null | undefined): Promise<boolean> {
  const [salt, key] = (stored ?? '').split('.').map((part) => Buffer.from(part, 'base64url'));
  if (!salt || key?.length !== KEY_BYTES) return false;
  return timingSafeEqual(await derive(secret, salt, 'soon'), key);
}
