/*
 * Opens a real film through `openRecording`, over a line that can start at any byte, and checks
 * its length and the first packets found at several places. Within a test the places share one
 * recording, so each jump starts from the part that the last one opened.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import type { Line } from './fileLine';
import { openRecording } from './recording';

/** A minute long. Most of its bytes belong to the first 15 s, and every fourth second has a picture to begin with. */
const film = new Uint8Array(readFileSync('e2e/streams/film.mpegts'));

async function open() {
  const openFrom = async (byte: number): Promise<Line> => ({
    body: (async function* () {
      // The size is no multiple of 188, so pieces end in the middle of transport packets.
      for (let at = byte; at < film.length; at += 10_007) yield film.subarray(at, at + 10_007);
    })(),
    close() {},
  });
  return openRecording({ ...(await openFrom(0)), size: film.length }, openFrom);
}

test('a film without an index tells its length, and begins anywhere, forth and back', async () => {
  const { durationSec, tracks, packets } = await open();
  // Accepts what rounds to 60 in steps of two: from 59 s up to, but not including, 61 s.
  expect(Math.round(durationSec! / 2) * 2).toBe(60);
  const [video, sound] = tracks;
  for (const sec of [0, 59, 17, 44, 2]) {
    // Both are asked before either is awaited, so the request for sound comes while the one for
    // the picture is still opening its part.
    const [picture, frame] = [packets(video!, sec), packets(sound!, sec)].map((found) =>
      found[Symbol.asyncIterator]().next(),
    );
    const { value: first } = await picture!;
    expect(first).toMatchObject({ isKey: true, isAfterGap: true });
    // For 59 s this is 56 s, as 59 % 4 is 3.
    expect(first.timeSec, `the last picture before ${sec} s that stands alone`).toBeCloseTo(
      sec - (sec % 4),
      0,
    );
    expect((await frame!).value.timeSec).toBeCloseTo(sec, 0);
  }
});

test.each(['at', 'past'])('who goes to a place %s its end gets its last pictures', async (place) => {
  const { durationSec, tracks, packets } = await open();
  const sec = place === 'at' ? durationSec! : 9999;
  const { value: first } = await packets(tracks[0]!, sec)[Symbol.asyncIterator]().next();
  expect(first.timeSec).toBeCloseTo(56, 0);
});
