import type { Field } from './h264';
import { concat, type Parcel } from './parcels';
import { splitUnits } from './units';

type Codec = {
  isSlice(unit: Uint8Array): boolean;
  /** Of a whole picture, or of one of its fields. */
  isFirstSlice(unit: Uint8Array): boolean;
  createFieldReader(): (unit: Uint8Array) => Field | null;
};

type Stamp = Pick<Parcel, 'shownAt' | 'decodedAt'>;

const NO_STAMP: Stamp = { shownAt: null, decodedAt: null };

/**
 * Cuts parcels into pictures. Most hold one each, but some encoders begin a new parcel in the middle of a picture, and
 * others give each field one of its own. A parcel's time is that of the first picture that begins in it.
 */
export function createPictureCutter(codec: Codec) {
  const fieldOf = codec.createFieldReader();
  /** The picture that isn't whole yet. */
  let rest: { data: Uint8Array; stamp: Stamp } | null = null;

  /** The first unit of each picture, and whether the last one still lacks its other field. */
  function findPictures(units: readonly Uint8Array[]) {
    const starts: number[] = [];
    let next = 0;
    let half: Field | null = null;
    for (const [i, unit] of units.entries()) {
      const field = fieldOf(unit);
      if (!codec.isSlice(unit)) continue;
      if (codec.isFirstSlice(unit)) {
        const isWhole = isOtherHalf(half, field);
        if (!isWhole) starts.push(next); // with the units before it
        half = isWhole ? null : field;
      }
      next = i + 1;
    }
    return { starts, next, isHalf: half !== null };
  }

  return function* cut({ data, isAfterLoss, isCut, ...stamp }: Parcel) {
    const before = isAfterLoss ? null : rest;
    const oldLength = before?.data.length ?? 0;
    const bytes = before ? concat([before.data, data]) : data;
    const units = splitUnits(bytes);
    const { starts, next, isHalf } = findPictures(units);
    const isOpen = isCut || isHalf;
    if (isCut && starts.length === 0) starts.push(next);
    let [oldStamp, ownStamp] = [before?.stamp ?? NO_STAMP, stamp as Stamp];
    rest = null;
    for (const [i, start] of starts.entries()) {
      const from = units[start] ? units[start].byteOffset - bytes.byteOffset - 3 : bytes.length;
      const isOld = from < oldLength;
      const now = isOld ? oldStamp : ownStamp;
      if (isOld) oldStamp = NO_STAMP;
      else ownStamp = NO_STAMP;
      if (isOpen && i === starts.length - 1) rest = { data: bytes.subarray(from), stamp: now };
      else yield { ...now, units: units.slice(start, starts[i + 1]) };
    }
  };
}

const isOtherHalf = (one: Field | null, other: Field | null) =>
  one !== null && other !== null && one.number === other.number && one.isBottom !== other.isBottom;
