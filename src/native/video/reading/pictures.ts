import type { Format, Packet } from '../packets';
import { CLOCK, near } from './clock';
import { H264, h264Format, typeOf } from './h264';
import { HEVC, hevcFormat, hevcTypeOf } from './hevc';
import { concat, type Parcel } from './parcels';
import { joinUnits, splitUnits } from './units';

const USUAL = 3600;

type Codec = {
  typeOf(unit: Uint8Array): number;
  /** What every decoder is told once, and again with each picture that one can begin with. */
  parameters: readonly number[];
  isWayIn(types: readonly number[]): boolean;
  unneeded: readonly number[];
  format(parameters: readonly Uint8Array[]): Format;
};

const CODECS: Record<string, Codec> = {
  h264: {
    typeOf,
    parameters: [H264.sequence, H264.picture],
    isWayIn: (types) => types.includes(H264.sequence) || types.includes(H264.idr),
    unneeded: [H264.delimiter, H264.filler],
    format: h264Format,
  },
  hevc: {
    typeOf: hevcTypeOf,
    parameters: [HEVC.video, HEVC.sequence, HEVC.picture],
    isWayIn: (types) => types.some((type) => type >= HEVC.firstWayIn && type <= HEVC.lastWayIn),
    unneeded: [HEVC.delimiter, HEVC.filler],
    format: hevcFormat,
  },
};

export const canRead = (codec: string) => codec in CODECS;

/** Turns the parcels of a stream into pictures, from the first on that one can begin with. */
export function createPictures(codecName: string, timeOf: (stamp: number) => number) {
  const codec = CODECS[codecName]!;
  let parameters: Uint8Array[] = [];
  let format: Format | null = null;
  let isGap = true;
  let before: number | null = null;
  let duration = USUAL;

  function learn(units: readonly Uint8Array[]) {
    const found = units.filter((unit) => codec.parameters.includes(codec.typeOf(unit)));
    const isComplete = codec.parameters.every((type) => found.some((unit) => codec.typeOf(unit) === type));
    if (!isComplete || isSame(concat(parameters), concat(found))) return;
    parameters = found;
    format = codec.format(found);
  }

  return ({ shownAt, decodedAt, data, isAfterLoss }: Parcel): Packet[] => {
    if (shownAt === null || decodedAt === null) return [];
    const step = near(decodedAt - (before ?? decodedAt), 0);
    if (isAfterLoss || Math.abs(step) > CLOCK) isGap = true;
    else if (step > 0) duration = step;
    before = decodedAt;
    const units = splitUnits(data);
    const types = units.map(codec.typeOf);
    const isKey = codec.isWayIn(types);
    if (isKey) learn(units);
    const time = timeOf(decodedAt) + near(shownAt - decodedAt, 0);
    if (!format || (isGap && !isKey)) return [];
    const packet: Packet = {
      timeSec: time / CLOCK,
      durationSec: duration / CLOCK,
      isKey,
      data: joinUnits(units.filter((_, i) => !codec.unneeded.includes(types[i]!))),
      format,
      ...(isGap && { isAfterGap: true }),
    };
    isGap = false;
    return [packet];
  };
}

const isSame = (one: Uint8Array, other: Uint8Array) =>
  one.length === other.length && one.every((byte, i) => byte === other[i]);
