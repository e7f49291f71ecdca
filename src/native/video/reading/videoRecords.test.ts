/*
 * Checks the records built from codec names byte by byte, as hex.
 */
import { expect, test } from 'vitest';
import { RECORDS } from './videoRecords';

// In the third, profile 2 and level 13 give 2 * 32 + 13 = 77, which is 4d; H sets the top bit of
// f0.
test.each([
  { name: 'av1', codec: 'av01.0.04M.08', record: '81040c00' },
  { name: 'av1', codec: 'av01.0.00M.08.0.111.01.01.01.0', record: '81000d00' },
  { name: 'av1', codec: 'av01.2.13H.12.1.000', record: '814df000' },
  { name: 'vp9', codec: 'vp09.00.21.08.01.02.02.02.00', record: '010000000015820202020000' },
  { name: 'vp9', codec: 'vp09.02.51.10', record: '010000000233a20101010000' },
])('$codec is told as MP4 has it', ({ name, codec, record }) =>
  expect(Buffer.from(RECORDS[name]!(codec)).toString('hex')).toBe(record),
);
