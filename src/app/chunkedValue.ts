import { keyValueStore } from '@/native/keyValueStore';

/** Stores hold texts of any length in pieces: `<base>:0`, `<base>:1`, … and their number in `<base>:count`. */
export const CHUNK_LENGTH = 786_432;

/** Null when it was never written, or a piece is missing. */
export async function readChunked(base: string): Promise<string | null> {
  const count = await countOf(base);
  if (count === 0) return null;
  const [countNow, ...pieces] = await keyValueStore.multiGet([countKey(base), ...pieceKeys(base, 0, count)]);
  if (parseCount(countNow) !== count) return readChunked(base); // written by another tab in between
  return pieces.includes(null) ? null : pieces.join('');
}

/**
 * Replaces the text from the piece `from` on; the caller vouches for the pieces before it. All in one
 * transaction, so a reader finds the old text or the new one.
 */
export async function writeChunked(base: string, text: string, from = 0): Promise<void> {
  const former = await countOf(base);
  const count = from + Math.max(1, Math.ceil(text.length / CHUNK_LENGTH));
  const keys = pieceKeys(base, from, count);
  const pieces = keys.map((key, i) => [key, text.slice(i * CHUNK_LENGTH, (i + 1) * CHUNK_LENGTH)] as const);
  await keyValueStore.multiSet([...pieces, [countKey(base), `${count}`]]);
  if (former > count) await keyValueStore.multiRemove(pieceKeys(base, count, former));
}

export async function removeChunked(base: string): Promise<void> {
  await keyValueStore.multiRemove([countKey(base), ...pieceKeys(base, 0, Math.max(1, await countOf(base)))]);
}

const countKey = (base: string) => `${base}:count`;

const pieceKeys = (base: string, from: number, to: number) =>
  Array.from({ length: Math.max(0, to - from) }, (_, i) => `${base}:${from + i}`);

const countOf = async (base: string) => parseCount(await keyValueStore.get(countKey(base)));

const parseCount = (text: string | null | undefined) => (text && /^\d+$/.test(text) ? Number(text) : 0);
