import { codeBits, numberBits, packBits } from '../reading/bits';
import type { SliceHead } from './sliceHead';

/** Any that the channel doesn't use. */
const OWN_PARAMETERS = 200;
const FORGET_LONG_KEPT = 1; // the last bit of `011`, where `010` forgets any other

export function setBits(bytes: Uint8Array, at: number, length: number, value: number) {
  for (let i = 0; i < length; i++) {
    const place = at + length - 1 - i;
    const mask = 128 >> (place & 7);
    if (Math.floor(value / 2 ** i) % 2 === 1) bytes[place >> 3]! |= mask;
    else bytes[place >> 3]! &= ~mask;
  }
}

function bitsOf(bytes: Uint8Array, from: number, to: number): string {
  let bits = '';
  for (let at = from; at < to; at++) bits += (bytes[at >> 3]! >> (7 - (at & 7))) & 1;
  return bits;
}

/** A picture that was never there can't be forgotten, which ends some decoders; a long-kept one may be missing. */
export function dropForgets(plain: Uint8Array, { forgets }: SliceHead, isMissing: (back: number) => boolean) {
  for (const { at, back } of forgets) if (isMissing(back)) setBits(plain, at + 2, 1, FORGET_LONG_KEPT);
}

/** The same slice as the first of all, after which a decoder expects nothing from before. */
export function asBeginning(plain: Uint8Array, head: SliceHead, order: number, id: number): Uint8Array {
  const { frameNumberBits, orderBits } = head.parameters.sequence;
  const numberEnd = head.numberAt + frameNumberBits;
  const first = [
    numberBits((plain[0]! & 0x60) | 5, 8),
    bitsOf(plain, 8, head.numberAt),
    '0'.repeat(frameNumberBits),
    bitsOf(plain, numberEnd, head.orderAt),
    codeBits(id),
    numberBits(order, orderBits),
    bitsOf(plain, head.orderAt + orderBits, head.marksAt),
    '00',
    bitsOf(plain, head.marksEnd, head.dataAt),
  ].join('');
  if (!head.parameters.isArithmetic) return withData(first, plain, head.dataAt);
  const filled = first.padEnd(Math.ceil(first.length / 8) * 8, '1'); // where its data begins at a whole byte
  return withData(filled, plain, Math.ceil(head.dataAt / 8) * 8);
}

function withData(head: string, data: Uint8Array, dataAt: number): Uint8Array {
  const whole = packBits(head);
  const slice = new Uint8Array(whole.length + data.length - (dataAt >> 3) + 1);
  slice.set(whole);
  const byteAt = dataAt >> 3;
  const [skipped, shift] = [dataAt & 7, head.length & 7];
  let to = head.length >> 3;
  for (let from = byteAt; from < data.length; from++, to++) {
    // Eight bits at a time, from where the data stands to where the new head has ended.
    const bits = ((data[from]! << skipped) | ((data[from + 1] ?? 0) >> (8 - skipped))) & 255;
    slice[to]! |= bits >> shift;
    if (shift > 0) slice[to + 1]! |= (bits << (8 - shift)) & 255;
  }
  let { length } = slice;
  while (slice[length - 1] === 0) length -= 1;
  return slice.subarray(0, length);
}

/**
 * A picture that looks like the last one, in ten bytes. It takes the place of one that can't be decoded, with its
 * number, its order and its marks: others count on it.
 */
export function asRepeat(plain: Uint8Array, head: SliceHead): Uint8Array {
  const { sequence } = head.parameters;
  const blocks = head.isField ? sequence.blocks / 2 : sequence.blocks;
  return packBits(
    [
      bitsOf(plain, 0, 8),
      '11',
      codeBits(OWN_PARAMETERS),
      bitsOf(plain, head.numberAt, head.orderEnd),
      '00',
      bitsOf(plain, head.marksAt, head.marksEnd),
      '1',
      codeBits(blocks),
      '1',
    ].join(''),
  );
}

/** What `asRepeat` is written in; the decoder gets it before. */
export function repeatParameters({ parameters: { sequence, hasBottomOrder } }: SliceHead): Uint8Array {
  const id = codeBits(OWN_PARAMETERS) + codeBits(sequence.id);
  return packBits(`01101000${id}0${hasBottomOrder ? 1 : 0}1110001110001`);
}
