/*
 * Turns the parameter units of an H.265 stream into the setup bytes, codec name and picture size
 * that a decoder is configured with. The sequence unit supplies all values: its profile bytes are
 * copied from fixed places, and the rest is read bit by bit. Since those later fields have no
 * fixed place, each one before them has to be read or skipped in order.
 */
import type { Format } from '../packets';
import { readBits } from './bits';
import { unescapeUnit } from './units';

export const HEVC = {
  firstWayIn: 16,
  lastWayIn: 21,
  video: 32,
  sequence: 33,
  picture: 34,
  delimiter: 35,
  filler: 38,
  /** About the picture before it. */
  remark: 40,
};

/**
 * The type sits in the six bits after the first: 0x42 gives 33.
 */
export const hevcTypeOf = (unit: Uint8Array) => (unit[0]! >> 1) & 63;

/** `parameters` are its units 32, 33 and 34. */
export function hevcFormat(parameters: readonly Uint8Array[]): Format {
  // A unit of type 33 has to be among them. Unescaping comes first because the fixed byte places
  // below count without the escape bytes.
  const sequence = unescapeUnit(parameters.find((unit) => hevcTypeOf(unit) === HEVC.sequence)!);
  const profile = sequence.subarray(3, 15); // profile, 32 flags of compatibility, 48 of constraints, level
  const bits = readBits(sequence, 15 * 8);
  const layers = (sequence[2]! >> 1) & 7;
  // The size can only be found once the optional layer fields are passed.
  skipLayers(bits, layers);
  bits.code();
  const colour = bits.code();
  if (colour === 3) bits.skip(1);
  const [fullWidth, fullHeight] = [bits.code(), bits.code()];
  // The cropped edges count in colour samples: with colour 1, a height of 1088 and a bottom of 4
  // give 1088 - 4 * 2 = 1080.
  const [left, right, top, bottom] = bits.flag()
    ? [bits.code(), bits.code(), bits.code(), bits.code()]
    : [0, 0, 0, 0];
  const depths = [bits.code(), bits.code()];
  const isNested = sequence[2]! & 1;
  const setup = [
    ...[1, ...profile, 0xf0, 0, 0xfc, 0xfc | colour, 0xf8 | depths[0]!, 0xf8 | depths[1]!, 0, 0],
    ...[((layers + 1) << 3) | (isNested << 2) | 3, 3],
    ...[HEVC.video, HEVC.sequence, HEVC.picture].flatMap((type) => {
      const units = parameters.filter((unit) => hevcTypeOf(unit) === type);
      // Each unit follows its length in two bytes, high byte first.
      const sized = units.flatMap((unit) => [unit.length >> 8, unit.length & 255, ...unit]);
      return [0x80 | type, 0, units.length, ...sized];
    }),
  ];
  return {
    kind: 'video',
    codec: hevcName(profile),
    setup: Uint8Array.from(setup),
    width: fullWidth - (left + right) * (colour === 1 || colour === 2 ? 2 : 1),
    height: fullHeight - (top + bottom) * (colour === 1 ? 2 : 1),
  };
}

/** Like `hvc1.1.6.L120.90`. */
function hevcName(profile: Uint8Array): string {
  const [head, ...rest] = profile;
  // Multiplying keeps the 32 flags positive, where shifting could turn the top one into a sign.
  const flags = rest.slice(0, 4).reduce((all, byte) => all * 256 + byte, 0);
  // The name wants the flags in reverse order: 0x60000000 becomes 6.
  const reversed = Number.parseInt([...flags.toString(2).padStart(32, '0')].reverse().join(''), 2);
  const constraints = rest.slice(4, 10);
  while (constraints.at(-1) === 0) constraints.pop();
  const space = ['', 'A', 'B', 'C'][head! >> 6];
  return [
    'hvc1',
    `${space}${head! & 31}`,
    reversed.toString(16),
    `${head! & 32 ? 'H' : 'L'}${rest[10]}`,
    ...constraints.map((byte) => byte.toString(16).toUpperCase()),
  ].join('.');
}

/**
 * Once there is any layer, eight pairs of flags are present, used or not. Two layers with both
 * flags set then take 2 * (88 + 8) = 192 bits more.
 */
function skipLayers(bits: ReturnType<typeof readBits>, layers: number) {
  if (layers === 0) return;
  const present = Array.from({ length: 8 }, () => [bits.flag(), bits.flag()] as const);
  for (const [hasProfile, hasLevel] of present.slice(0, layers))
    bits.skip((hasProfile ? 88 : 0) + (hasLevel ? 8 : 0));
}
