// @vitest-environment node
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { openFilm } from './film';

const pieces = new Uint8Array(readFileSync('e2e/streams/pieces.mp4'));
/**
 * Length of the index at the file's end; cutting it off gives the second case.
 */
const INDEX_BYTES = 143;

test.each([
  { name: 'with an index of them', film: pieces },
  { name: 'without an index', film: pieces.subarray(0, -INDEX_BYTES) },
])(
  'a film in pieces $name, which says nowhere how long it is, tells it all the same, and one can jump in it',
  async ({ film }) => {
    // Serves the film from any byte on, in small pieces, as a provider with parts would.
    const openFrom = async (byte: number) => ({
      body: (async function* () {
        for (let at = byte; at < film.length; at += 4096) yield film.subarray(at, at + 4096);
      })(),
      close() {},
    });
    const opened = { size: film.length, hasParts: true, ...(await openFrom(0)) };
    const reader = await openFilm(opened, openFrom, () => {});
    const { durationSec, tracks, packets } = reader!;
    expect(durationSec).toBeCloseTo(21);
    const times = [];
    for await (const { timeSec } of packets(tracks[0]!, 20.5)) times.push(timeSec);
    // 20.5 s lies between two pictures, so reading begins at the key picture before it, at 20, and
    // goes on to the end.
    expect(times).toEqual([20, 20.8]);
  },
);
