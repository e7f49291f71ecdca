import { expect, test } from 'vitest';
import { kindOf, openStream } from './openStream';

const text = (start: string) => new TextEncoder().encode(start);
const packets = new Uint8Array(400);
packets[0] = packets[188] = 0x47;

test.each([
  { name: 'a playlist by its type', type: 'application/vnd.apple.mpegurl', start: text(''), kind: 'hls' },
  { name: 'a playlist that says it is text', type: 'text/plain', start: text('#EXTM3U\n'), kind: 'hls' },
  { name: 'packets without a type', type: '', start: packets, kind: 'ts' },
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

test('nothing more is opened for who has left', async () => {
  const left = AbortSignal.abort(new Error('Left'));
  await expect(openStream('http://localhost:1/', 0, left, () => {})).rejects.toThrow('Left');
});
