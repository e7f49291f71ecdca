/*
 * Collects, caps and unzips bytes as they arrive, piece by piece.
 */
import { Readable } from 'node:stream';
import { createGunzip } from 'node:zlib';
import { tooLarge } from './refusals';

export type Bytes = AsyncIterable<Uint8Array> | Iterable<Uint8Array>;

export async function readAll(body: AsyncIterable<Uint8Array>): Promise<Buffer> {
  const pieces: Uint8Array[] = [];
  for await (const piece of body) pieces.push(piece);
  return Buffer.concat(pieces);
}

export async function* limited(body: Bytes, maxBytes: number): AsyncGenerator<Uint8Array> {
  let received = 0;
  for await (const piece of body) {
    received += piece.length;
    // Checked before the piece is passed on, so a reader gets at most maxBytes; exactly that many
    // are fine.
    if (received > maxBytes) throw tooLarge();
    yield piece;
  }
}

/** Lists and guides are packed without saying so: the first bytes tell. */
export async function unpacked(source: AsyncIterable<Uint8Array>): Promise<AsyncIterable<Uint8Array>> {
  const pieces = source[Symbol.asyncIterator]();
  const first = await pieces.next();
  async function* all() {
    if (!first.done) yield first.value;
    // Goes on with the same iterator, from which the first piece is already taken.
    yield* { [Symbol.asyncIterator]: () => pieces };
  }
  const isPacked = !first.done && first.value[0] === 0x1f && first.value[1] === 0x8b;
  if (!isPacked) return all();
  const packed = Readable.from(all());
  const plain = createGunzip();
  // A pipe doesn't hand on errors, so without this the reader of the unzipped bytes would wait
  // forever.
  packed.on('error', (error) => plain.destroy(error));
  return packed.pipe(plain);
}
