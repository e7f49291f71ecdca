/*
 * Checks how the first bytes and the content type together decide what a stream is, and that an
 * aborted signal stops the opening. The first two tests call the pure functions directly, so they
 * need no server.
 */
import { expect, test } from 'vitest';
import { formatOf, kindOf, openStream } from './openStream';

const text = (start: string) => new TextEncoder().encode(start);
/** From within a packet on, as a channel may begin. */
const packets = (size: number) => Uint8Array.from({ length: 600 }, (_, at) => (at % size === 100 ? 0x47 : 0));

// Type and bytes can each decide alone: the first row has no bytes at all, and the second is found
// by its text although its type says otherwise. In the last, a G is 0x47, the byte that `packets`
// repeats, but it stands there only once.
test.each([
  { name: 'a playlist by its type', type: 'application/vnd.apple.mpegurl', start: text(''), kind: 'hls' },
  { name: 'a playlist that says it is text', type: 'text/plain', start: text('#EXTM3U\n'), kind: 'hls' },
  { name: 'packets without a type', type: '', start: packets(188), kind: 'ts' },
  { name: 'packets with their time', type: 'application/octet-stream', start: packets(192), kind: 'ts' },
  {
    name: 'a film by its first box',
    type: 'application/octet-stream',
    start: text('\0\0\0\x20ftypisom'),
    kind: 'film',
  },
  {
    name: 'sound whose first letter is a G',
    type: 'audio/mpeg',
    start: text('G'.padEnd(400, '.')),
    kind: 'file',
  },
])('what a provider sends is told from its answer: $name', ({ type, start, kind }) =>
  expect(kindOf(type, start)).toBe(kind),
);

// WAVE shares its first four bytes with AVI, so the name after the size has to match too; without
// a match the result is null and its name undefined.
test.each([
  { name: 'AVI', start: 'RIFF\x10\x20\x30\x40AVI LIST' },
  { name: 'FLV', start: 'FLV\x01\x05' },
  { name: 'MPG', start: '\0\0\x01\xba' },
  { name: 'WMV', start: '0&\xb2u\x8ef\xcf\x11' },
  { name: undefined, start: 'RIFF\x10\x20\x30\x40WAVEfmt ' },
])('what no browser plays has a name: $name', ({ name, start }) =>
  expect(formatOf(Buffer.from(start, 'latin1'))?.name).toBe(name),
);

test('nothing more is opened for who has left', async () => {
  const left = AbortSignal.abort(new Error('Left'));
  await expect(openStream('http://localhost:1/', 0, left, () => {})).rejects.toThrow('Left');
});
