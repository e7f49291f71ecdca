import type { IDBPDatabase } from 'idb';
import { createDatabase } from './database';

/**
 * For the few texts that open an account. They lie encrypted under a key that the browser uses but
 * never gives out, so a copy of the storage is worth nothing elsewhere.
 */
export async function getSecret(name: string): Promise<string | null> {
  const db = await open();
  const sealed: Sealed | undefined = await db.get(STORE, name);
  if (!sealed) return null;
  try {
    const text = await crypto.subtle.decrypt(
      { name: 'AES-GCM', iv: sealed.iv },
      await keyOf(db),
      sealed.data,
    );
    return new TextDecoder().decode(text);
  } catch {
    return null; // sealed under a key that is gone
  }
}

/** Null removes it. */
export async function setSecret(name: string, value: string | null): Promise<void> {
  const db = await open();
  if (value === null) return db.delete(STORE, name);
  const iv = crypto.getRandomValues(new Uint8Array(12));
  const data = await crypto.subtle.encrypt(
    { name: 'AES-GCM', iv },
    await keyOf(db),
    new TextEncoder().encode(value),
  );
  await db.put(STORE, { iv, data } satisfies Sealed, name);
}

type Sealed = { iv: Uint8Array<ArrayBuffer>; data: ArrayBuffer };

const STORE = 'secrets';
const KEY_NAME = '#key';
const open = createDatabase('.protected', STORE);

/** Two tabs can get here at once; `add` lets only the first one's key stand. */
async function keyOf(db: IDBPDatabase): Promise<CryptoKey> {
  const known: CryptoKey | undefined = await db.get(STORE, KEY_NAME);
  if (known) return known;
  const fresh = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, [
    'encrypt',
    'decrypt',
  ]);
  try {
    await db.add(STORE, fresh, KEY_NAME);
    return fresh;
  } catch {
    return db.get(STORE, KEY_NAME);
  }
}
