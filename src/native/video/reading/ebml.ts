/** The numbers and elements that MKV is made of. */
export type EbmlElement = { id: number; data: Uint8Array };

/** A number says by its leading zeros how many bytes it has. Null where they haven't all come. */
export function numberAt(bytes: Uint8Array, at: number): { value: number; length: number } | null {
  const first = bytes[at];
  if (!first) return null;
  const length = Math.clz32(first) - 23;
  if (at + length > bytes.length) return null;
  const value =
    wholeOf(bytes.subarray(at + 1, at + length)) + (first & (255 >> length)) * 256 ** (length - 1);
  return { value, length };
}

/** Its name, how long it and the size are together, and the size of what follows. */
export function headAt(bytes: Uint8Array): { id: number; length: number; size: number } | null {
  const name = numberAt(bytes, 0);
  const size = name && numberAt(bytes, name.length);
  if (!size) return null;
  return { id: wholeOf(bytes.subarray(0, name.length)), length: name.length + size.length, size: size.value };
}

export const wholeOf = (bytes: Uint8Array) => bytes.reduce((value, byte) => value * 256 + byte, 0);

export function elementsOf(bytes: Uint8Array): EbmlElement[] {
  const found = [];
  let rest = bytes;
  for (let head = headAt(rest); head; head = headAt(rest)) {
    const end = head.length + head.size;
    found.push({ id: head.id, data: rest.subarray(head.length, end) });
    rest = rest.subarray(end);
  }
  return found;
}

/** The first one of a kind, or inside it, and so on. */
export function elementAt(bytes: Uint8Array, ...ids: readonly number[]): Uint8Array | undefined {
  let data: Uint8Array | undefined = bytes;
  for (const id of ids) data = data && elementsOf(data).find((element) => element.id === id)?.data;
  return data;
}
