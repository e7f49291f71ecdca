/*
 * Builds tiny H.264 units bit by bit, puts a start code before each and feeds them to
 * `createPictures` in five parcels, 1800 ticks apart. What comes out is compared by time and by
 * number of units, which shows what was joined.
 */
import { expect, test } from 'vitest';
import { codeBits, numberBits, packBits } from './bits';
import { createPictures } from './pictures';
import { unitsOf } from './units';

const SEQUENCE = `01100111${numberBits(77, 8)}${'0'.repeat(16)}11${codeBits(2)}101100001`;
const PARAMETERS = '0110100011';

/** The first slice of a frame, or of one of its fields, which says in which half it is. */
const slice = (type: string, number: number, isBottom?: boolean) => {
  const half = isBottom === undefined ? '0' : `1${isBottom ? 1 : 0}`;
  return `${type}1${codeBits(7)}1${numberBits(number, 4)}${half}1`;
};
const I_SLICE = '01100101';
const OTHER = '01100001';

test('two fields are one picture, also when each comes by itself, and a frame is one of its own', () => {
  const sent = [
    [SEQUENCE, PARAMETERS, slice(I_SLICE, 0, false)],
    [slice(OTHER, 0, true)],
    [slice(OTHER, 1, false), slice(OTHER, 1, true)],
    [slice(OTHER, 2)],
    [slice(OTHER, 3, true)],
  ];
  const read = createPictures('h264', (stamp) => stamp);
  const pictures = sent.flatMap((units, i) => {
    const data = Uint8Array.from(units.flatMap((unit) => [0, 0, 1, ...packBits(unit)]));
    return [...read({ shownAt: i * 1800, decodedAt: i * 1800, data, isAfterLoss: false, isCut: false })];
  });
  const found = pictures.map(({ timeSec, data }) => [timeSec, unitsOf(data).length]);
  // The first picture has four units: two sets of parameters, and one field from each of the first
  // two parcels. The second starts at 2 * 1800 ticks, which is 0.04 s. The lone field of the fifth
  // parcel yields nothing here.
  expect(found).toEqual([
    [0, 4],
    [0.04, 2],
    [0.06, 1],
  ]);
});
