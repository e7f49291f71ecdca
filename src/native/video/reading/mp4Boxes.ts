import { wholeOf } from './ebml';

type Box = { name: string; data: Uint8Array };

export const nameOf = (box: Uint8Array) => String.fromCharCode(...box.subarray(4, 8));

export function sizeOf(box: Uint8Array): number {
  const size = wholeOf(box.subarray(0, 4));
  return size === 1 ? wholeOf(box.subarray(8, 16)) : size;
}

export function boxesOf(bytes: Uint8Array): Box[] {
  const found = [];
  for (let at = 0; at + 8 <= bytes.length; ) {
    const box = bytes.subarray(at);
    const size = sizeOf(box);
    if (size < 8) break;
    found.push({ name: nameOf(box), data: box.subarray(8, size) });
    at += size;
  }
  return found;
}

/** The first one of a name, or inside it, and so on. */
export function boxAt(bytes: Uint8Array, ...names: readonly string[]): Uint8Array | undefined {
  let data: Uint8Array | undefined = bytes;
  for (const wanted of names) data = data && boxesOf(data).find(({ name }) => name === wanted)?.data;
  return data;
}

/** Where the last piece of an MP4 begins that comes in pieces, in a part of it; negative if it holds no beginning. */
export const lastPieceIn = (part: Uint8Array) =>
  new TextDecoder('latin1').decode(part).lastIndexOf('mfhd') - 12;

const FREE = [102, 114, 101, 101];

/** Stands for the first bytes of a file, of which nothing is wanted. */
export function emptyBox(size: number): Uint8Array {
  const head = new Uint8Array(16);
  const view = new DataView(head.buffer);
  view.setUint32(0, 1); // its size follows
  head.set(FREE, 4);
  view.setBigUint64(8, BigInt(size));
  return head;
}

/** Whether the index of an MP4 that starts like this comes after its pictures. */
export function isIndexLast(start: Uint8Array): boolean {
  const names = boxesOf(start).map(({ name }) => name);
  return names.includes('mdat') && !names.includes('moov');
}
