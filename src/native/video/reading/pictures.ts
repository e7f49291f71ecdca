/*
 * Cuts the parcels of one video stream into pictures and yields each as a packet with its time,
 * duration and format. What differs between H.264 and HEVC stands in one record, so `read` is the
 * same for both. Some state lives on from parcel to parcel: the parameters and format last
 * learned, the time of the picture before, and whether a gap is open. After a gap, nothing comes
 * out until a picture that one can begin with.
 */
import type { Format, Packet } from '../packets';
import { CLOCK, near } from './clock';
import { createFieldReader, H264, h264Format, standsAlone, typeOf } from './h264';
import { HEVC, hevcFormat, hevcTypeOf } from './hevc';
import { concat, type Parcel } from './parcels';
import { createPictureCutter } from './pictureCutter';
import { joinUnits } from './units';

/**
 * In ticks of the clock. It holds until two pictures have shown their real distance.
 */
const USUAL = 3600;

type Codec = {
  typeOf(unit: Uint8Array): number;
  /** What every decoder is told once, and again with each picture that one can begin with. */
  parameters: readonly number[];
  isWayIn(types: readonly number[], firstSlice: Uint8Array): boolean;
  unneeded: readonly number[];
  isSlice(unit: Uint8Array): boolean;
  isFirstSlice(unit: Uint8Array): boolean;
  createFieldReader: typeof createFieldReader;
  format(parameters: readonly Uint8Array[]): Format;
};

const CODECS: Record<string, Codec> = {
  h264: {
    typeOf,
    parameters: [H264.sequence, H264.picture],
    // An IDR picture is enough by itself. Any other needs a sequence set that comes with it, and a
    // first slice that stands alone.
    isWayIn: (types, firstSlice) =>
      types.includes(H264.idr) || (types.includes(H264.sequence) && standsAlone(firstSlice)),
    unneeded: [H264.delimiter, H264.filler],
    isSlice: (unit) => [H264.slice, H264.idr].includes(typeOf(unit)),
    // A slice begins with the number of its first block, and zero is written as a single 1 bit: so
    // the top bit is set only in the first slice of a picture.
    isFirstSlice: (unit) => unit[1]! >= 128,
    createFieldReader,
    format: h264Format,
  },
  hevc: {
    typeOf: hevcTypeOf,
    parameters: [HEVC.video, HEVC.sequence, HEVC.picture],
    isWayIn: (types) => types.some((type) => type >= HEVC.firstWayIn && type <= HEVC.lastWayIn),
    unneeded: [HEVC.delimiter, HEVC.filler, HEVC.remark],
    isSlice: (unit) => hevcTypeOf(unit) < HEVC.video,
    // Here the header takes two bytes, and the flag for the first slice is the top bit after it.
    isFirstSlice: (unit) => unit[2]! >= 128,
    createFieldReader: () => () => null, // each field is a picture
    format: hevcFormat,
  },
};

export const canRead = (codec: string) => codec in CODECS;

/** Turns the parcels of a stream into pictures, from the first on that one can begin with. */
export function createPictures(codecName: string, timeOf: (stamp: number) => number) {
  const codec = CODECS[codecName]!;
  const cut = createPictureCutter(codec);
  let parameters: Uint8Array[] = [];
  let format: Format | null = null;
  let isGap = true;
  let before: number | null = null;
  let duration = USUAL;

  function learn(units: readonly Uint8Array[]) {
    const found = units.filter((unit) => codec.parameters.includes(codec.typeOf(unit)));
    const isComplete = codec.parameters.every((type) => found.some((unit) => codec.typeOf(unit) === type));
    // A set counts only if every kind is in it. If its bytes are the same as before, `format`
    // stays the same object.
    if (!isComplete || isSame(concat(parameters), concat(found))) return;
    parameters = found;
    format = codec.format(found);
  }

  return function* read(parcel: Parcel): Generator<Packet> {
    if (parcel.isAfterLoss) isGap = true;
    for (const { shownAt, decodedAt, units } of cut(parcel)) {
      // Without a time of its own, it follows the last one.
      const now: number | null = decodedAt ?? (before === null ? null : before + duration);
      if (now === null) continue;
      const step = near(now - (before ?? now), 0);
      // More than a second either way is a gap and leaves `duration` as it was, and so does a step
      // of zero or back. A step of 1800 ticks makes it 0.02 s.
      if (Math.abs(step) > CLOCK) isGap = true;
      else if (step > 0) duration = step;
      before = now;
      const types = units.map(codec.typeOf);
      const firstSlice = units.find(codec.isSlice);
      const isKey = firstSlice !== undefined && codec.isWayIn(types, firstSlice);
      // Has to come before `format` is checked, as the first picture that one can begin with is
      // what sets it.
      if (isKey) learn(units);
      // `timeOf` also hears of pictures that are then left out.
      const time = timeOf(now) + near((shownAt ?? now) - now, 0);
      if (!format || (isGap && !isKey)) continue;
      yield {
        timeSec: time / CLOCK,
        durationSec: duration / CLOCK,
        isKey,
        data: joinUnits(units.filter((_, i) => !codec.unneeded.includes(types[i]!))),
        format,
        ...(isGap && { isAfterGap: true }),
      };
      // Reset only after a picture has gone out, so a gap outlasts all those that were skipped.
      isGap = false;
    }
  };
}

const isSame = (one: Uint8Array, other: Uint8Array) =>
  one.length === other.length && one.every((byte, i) => byte === other[i]);
