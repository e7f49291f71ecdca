// @vitest-environment node
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import type { Cue } from '../cueLists';
import { createMatroskaTexts } from './matroskaTexts';
import { plainText } from './plainText';

const film = new Uint8Array(readFileSync('e2e/streams/film.mkv'));

/**
 * Feeds the beginning, which holds the track list, and then goes on from `byte`. Steps of 7001
 * bytes let elements fall across two feeds.
 */
function readFrom(byte: number) {
  const cues: Record<number, Cue[]> = { 0: [], 1: [] };
  const texts = createMatroskaTexts((track, cue) => cues[track]!.push(cue));
  texts.feed(0, film.subarray(0, 10_000));
  for (let at = byte; at < film.length; at += 7001) texts.feed(at, film.subarray(at, at + 7001));
  return { texts, cues };
}

// Unpacking is asynchronous, so cues may arrive after the last feed has returned; hence the
// polling.
test('a film’s texts are read as its bytes pass', async () => {
  const { texts, cues } = readFrom(10_000);
  expect(texts.tracks.map(({ language }) => language)).toEqual(['deu', 'eng']);
  await expect.poll(() => cues[1]!.length).toBe(6);
  expect(cues[0]![5]).toEqual({ startSec: 50.021, endSec: 58.021, text: 'Die Flut kommt.\n5' });
});

// The cut leaves reading at byte 20,001, and the third feed has to resume exactly there. The last
// 5000 bytes pass twice, yet each line may come only once.
test('nothing is missed when the end of the film is looked at in between', async () => {
  const cues: Cue[] = [];
  const texts = createMatroskaTexts((track, cue) => track === 0 && cues.push(cue));
  const cut = 20_001;
  texts.feed(0, film.subarray(0, cut));
  texts.feed(film.length - 5000, film.subarray(-5000));
  texts.feed(cut, film.subarray(cut));
  await expect.poll(() => cues.map(({ startSec }) => Math.round(startSec))).toEqual([0, 10, 20, 30, 40, 50]);
});

// The line at 0 comes from the first 10,000 bytes; those at 10, 20 and 30 lie in the part jumped
// over.
test('after a jump they go on', async () => {
  const { cues } = readFrom(Math.round(film.length * 0.6));
  await expect.poll(() => cues[1]!.map(({ startSec }) => startSec)).toEqual([0.021, 40.021, 50.021]);
});

// Only real tags go: the lone `<` stays, and so does the comma after the eight leading ASS fields.
test.each([
  { codec: 'S_TEXT/UTF8', line: '<font color="#fff">5 < 6</font>\r\n', text: '5 < 6' },
  { codec: 'S_TEXT/ASS', line: '1,0,Default,,0,0,0,,{\\i1}Yes,{\\i0}\\Nno', text: 'Yes,\nno' },
])('a line in $codec is read as text', ({ codec, line, text }) => expect(plainText(codec, line)).toBe(text));
