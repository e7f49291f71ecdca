/*
 * Feeds one whole section, written in hexadecimal, to `readTracks` and compares all that comes
 * out, in order. A stream that has to be left out would show as an extra entry.
 */
import { expect, test } from 'vitest';
import { readTracks } from './tables';

test('a table names pictures and sounds, their languages and for whom they are', () => {
  const table =
    '02b0540001c10000e100f0001be100f00006e101f0096a01000a046465750006e102f0097a01000a04656e670303e103f0060a04' +
    '6672610006e104f0075605646575288806e105f00a5908656e67100001000100000000';
  // Each pair of digits becomes one byte.
  const section = Uint8Array.from(table.match(/../g)!, (byte) => Number.parseInt(byte, 16));
  expect(readTracks(section)).toEqual([
    { pid: 256, kind: 'video', codec: 'h264', language: null, isForDisabled: false },
    { pid: 257, kind: 'audio', codec: 'dolby', language: 'deu', isForDisabled: false },
    { pid: 258, kind: 'audio', codec: 'dolby', language: 'eng', isForDisabled: true },
    { pid: 259, kind: 'audio', codec: 'mpeg', language: 'fra', isForDisabled: false },
  ]);
});
