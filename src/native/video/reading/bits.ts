/** Reads fields that don't begin at whole bytes. */
export function readBits(bytes: Uint8Array, from = 0) {
  let at = from;
  const bit = () => {
    const value = ((bytes[at >> 3] ?? 0) >> (7 - (at & 7))) & 1;
    at += 1;
    return value;
  };
  const number = (length: number) => {
    let value = 0;
    for (let i = 0; i < length; i++) value = value * 2 + bit();
    return value;
  };
  /** Exp-Golomb: as many zeros as digits follow the first one. */
  const code = () => {
    let zeros = 0;
    while (bit() === 0 && zeros < 32) zeros += 1;
    return 2 ** zeros - 1 + number(zeros);
  };
  return {
    number,
    flag: () => bit() === 1,
    code,
    signed() {
      const value = code();
      return value % 2 === 1 ? (value + 1) / 2 : -value / 2;
    },
    skip(length: number) {
      at += length;
    },
    at: () => at,
  };
}

export type BitReader = ReturnType<typeof readBits>;

export const numberBits = (value: number, length: number) => value.toString(2).padStart(length, '0');

export function codeBits(value: number): string {
  const digits = (value + 1).toString(2);
  return '0'.repeat(digits.length - 1) + digits;
}

/** The last byte is filled up with zeros. */
export function packBits(bits: string): Uint8Array {
  const bytes = new Uint8Array(Math.ceil(bits.length / 8));
  for (let i = 0; i < bits.length; i++) if (bits[i] === '1') bytes[i >> 3]! |= 128 >> (i & 7);
  return bytes;
}
