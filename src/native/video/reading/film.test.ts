// @vitest-environment node
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { openFilm } from './film';

test('a film in pieces, which says nowhere how long it is, tells it all the same', async () => {
  const film = new Uint8Array(readFileSync('e2e/streams/pieces.mp4'));
  const openFrom = async (byte: number) => ({
    body: (async function* () {
      for (let at = byte; at < film.length; at += 4096) yield film.subarray(at, at + 4096);
    })(),
    close() {},
  });
  const opened = { size: film.length, hasParts: true, ...(await openFrom(0)) };
  const reader = await openFilm(opened, openFrom, () => {});
  expect(reader!.durationSec).toBeCloseTo(21);
});
