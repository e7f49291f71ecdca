/*
 * Feeds a whole MP4 piece by piece and checks the languages and lines that come out.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import type { Cue } from '../cueLists';
import { createMp4Texts } from './mp4Texts';

test('a film’s texts are read as its bytes pass, also when its index came before them', () => {
  const film = new Uint8Array(readFileSync('e2e/streams/texts.mp4'));
  const cues: Record<number, Cue[]> = { 0: [], 1: [] };
  const texts = createMp4Texts((track, cue) => cues[track]!.push(cue));
  // Boxes and lines may straddle these small pieces.
  for (let at = 0; at < film.length; at += 1001) texts.feed(at, film.subarray(at, at + 1001));
  expect(texts.tracks.map(({ language }) => language)).toEqual(['deu', 'eng']);
  const rounded = cues[1]!.map(({ startSec, endSec, text }) => [
    Math.round(startSec),
    Math.round(endSec),
    text,
  ]);
  // Cues arrive during `feed`, so no polling is needed; a line read twice would show up as an
  // extra row.
  expect(rounded).toEqual([
    [0, 8, 'The tide is turning.\n0'],
    [10, 18, 'The tide is turning.\n1'],
  ]);
});
