import type { Format } from '../packets';
import { type BitReader, readBits } from './bits';
import { unescapeUnit } from './units';

export const H264 = { slice: 1, idr: 5, sequence: 7, picture: 8, delimiter: 9, filler: 12 };

export const typeOf = (unit: Uint8Array) => unit[0]! & 31;

/** What a sequence parameter set says, as far as it is needed here. */
export type Sequence = {
  id: number;
  hasColourPlanes: boolean;
  /** 0: none, 1: a quarter of the picture's points. */
  colour: number;
  depths: readonly [number, number];
  frameNumberBits: number;
  orderType: number;
  orderBits: number;
  hasFixedOrder: boolean;
  isFramesOnly: boolean;
  /** Of a whole frame. */
  blocks: number;
  width: number;
  height: number;
  pixel: readonly [number, number];
};

const WITH_COLOUR_FORMAT = new Set([100, 110, 122, 244, 44, 83, 86, 118, 128, 138, 139, 134, 135]);

export function readSequence(unit: Uint8Array): Sequence {
  const bits = readBits(unescapeUnit(unit), 8);
  const profile = bits.number(8);
  bits.skip(16);
  const id = bits.code();
  let colour = 1;
  let hasColourPlanes = false;
  let depths: Sequence['depths'] = [0, 0];
  if (WITH_COLOUR_FORMAT.has(profile)) {
    colour = bits.code();
    if (colour === 3) hasColourPlanes = bits.flag();
    depths = [bits.code(), bits.code()];
    bits.skip(1);
    if (bits.flag()) skipScaling(bits, colour === 3 ? 12 : 8);
  }
  const frameNumberBits = 4 + bits.code();
  const orderType = bits.code();
  let orderBits = 0;
  let hasFixedOrder = false;
  if (orderType === 0) orderBits = 4 + bits.code();
  if (orderType === 1) {
    hasFixedOrder = bits.flag();
    bits.signed();
    bits.signed();
    for (let left = bits.code(); left > 0; left--) bits.signed();
  }
  bits.code();
  bits.skip(1);
  const columns = 1 + bits.code();
  const rows = 1 + bits.code();
  const isFramesOnly = bits.flag();
  const frameRows = isFramesOnly ? rows : rows * 2;
  if (!isFramesOnly) bits.skip(1);
  bits.skip(1);
  const [left, right, top, bottom] = bits.flag()
    ? [bits.code(), bits.code(), bits.code(), bits.code()]
    : [0, 0, 0, 0];
  const cropX = colour === 1 || colour === 2 ? 2 : 1;
  const cropY = (colour === 1 ? 2 : 1) * (isFramesOnly ? 1 : 2);
  return {
    id,
    hasColourPlanes,
    colour,
    depths,
    frameNumberBits,
    orderType,
    orderBits,
    hasFixedOrder,
    isFramesOnly,
    blocks: columns * frameRows,
    width: columns * 16 - (left + right) * cropX,
    height: frameRows * 16 - (top + bottom) * cropY,
    pixel: bits.flag() ? readPixel(bits) : [1, 1],
  };
}

/** The shapes that have a number of their own. */
const PIXELS = [
  [1, 1],
  [1, 1],
  [12, 11],
  [10, 11],
  [16, 11],
  [40, 33],
  [24, 11],
  [20, 11],
  [32, 11],
  [80, 33],
  [18, 11],
  [15, 11],
  [64, 33],
  [160, 99],
  [4, 3],
  [3, 2],
  [2, 1],
] as const;

const NEEDS_NONE = 2;

/** Whether a slice needs no other picture. */
export function standsAlone(slice: Uint8Array): boolean {
  const bits = readBits(slice, 8);
  bits.code();
  return bits.code() % 5 === NEEDS_NONE; // there are five kinds, and each has a second number
}

/** The half of a frame's lines that a slice holds. `number` is the same for both. */
export type Field = { number: number; isBottom: boolean };

/** A slice's head is at most so long up to its field, escapes included. */
const FIELD_BYTES = 24;

/** Hears all units, for those before a slice say how to read it. Null for a slice of a whole frame. */
export function createFieldReader(): (unit: Uint8Array) => Field | null {
  let sequence: Sequence | null = null;
  return (unit) => {
    const type = typeOf(unit);
    if (type === H264.sequence) sequence = readSequence(unit);
    if ((type !== H264.slice && type !== H264.idr) || !sequence || sequence.isFramesOnly) return null;
    const bits = readBits(unescapeUnit(unit.subarray(0, FIELD_BYTES)), 8);
    for (let i = 0; i < 3; i++) bits.code();
    if (sequence.hasColourPlanes) bits.skip(2);
    const number = bits.number(sequence.frameNumberBits);
    return bits.flag() ? { number, isBottom: bits.flag() } : null;
  };
}

/** The same in H.264 and HEVC. */
export function readPixel(bits: BitReader): readonly [number, number] {
  if (!bits.flag()) return [1, 1];
  const shape = bits.number(8);
  const pixel = shape === 255 ? ([bits.number(16), bits.number(16)] as const) : PIXELS[shape];
  return pixel && pixel[0] > 0 && pixel[1] > 0 ? pixel : [1, 1];
}

function skipScaling(bits: BitReader, lists: number) {
  for (let list = 0; list < lists; list++) {
    if (!bits.flag()) continue;
    let last = 8;
    for (let left = list < 6 ? 16 : 64; left > 0; left--) {
      last = (last + bits.signed() + 256) % 256;
      if (last === 0) break; // the rest repeats
    }
  }
}

/** `parameters` are its units 7 and 8. */
export function h264Format(parameters: readonly Uint8Array[]): Format {
  const sequence = parameters.find((unit) => typeOf(unit) === H264.sequence)!;
  const pictures = parameters.filter((unit) => typeOf(unit) === H264.picture);
  const { width, height, pixel, colour, depths } = readSequence(sequence);
  const head = sequence.subarray(1, 4);
  const isHigh = WITH_COLOUR_FORMAT.has(head[0]!);
  const high = isHigh ? [0xfc | colour, 0xf8 | depths[0], 0xf8 | depths[1], 0] : [];
  const sized = (unit: Uint8Array) => [unit.length >> 8, unit.length & 255, ...unit];
  const records = [...sized(sequence), pictures.length, ...pictures.flatMap(sized)];
  const setup = [1, ...head, 0xff, 0xe1, ...records, ...high];
  const codec = `avc1.${Array.from(head, (byte) => byte.toString(16).padStart(2, '0')).join('')}`;
  return { kind: 'video', codec, setup: Uint8Array.from(setup), width, height, pixel };
}

/** The units that a format was made from. */
export function parametersOf({ setup }: Format): Uint8Array[] {
  const units: Uint8Array[] = [];
  let at = 5;
  for (const mask of [31, 255]) {
    const count = (setup[at] ?? 0) & mask; // first its sequences, then its pictures
    at += 1;
    for (let i = 0; i < count; i++) {
      const end = at + 2 + ((setup[at]! << 8) | setup[at + 1]!);
      units.push(setup.subarray(at + 2, end));
      at = end;
    }
  }
  return units;
}
