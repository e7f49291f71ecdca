/*
 * Checks how track languages are named, how labels are put together and which track a preferred
 * language finds.
 */
import { expect, test } from 'vitest';
import { findTrackFor, languageName, trackLabel } from './trackLabels';

// A short code without a known name is shown in capitals, as "XYZ"; a longer word only gets a
// capital first letter.
test.each([
  ['en-US', 'English'],
  ['fr', 'Français'],
  ['und', null],
  ['  ', null],
  ['xyz', 'XYZ'],
  ['english', 'English'],
])('the language %s is called %s', (code, name) => expect(languageName(code)).toBe(name));

test.each([
  [{ language: 'en', title: 'English' }, 'English'],
  [{ language: 'de', title: 'Commentary' }, 'Deutsch · Commentary'],
  [{ language: 'und', title: 'Stereo' }, 'Stereo'],
  [{ language: '', title: '' }, 'Track 3'],
])('%o is labelled %s', (track, label) => expect(trackLabel(track, 'Track 3')).toBe(label));

test.each([
  {
    name: 'a language counts more than a title',
    tracks: [
      [null, 'English (SDH)'],
      ['eng', null],
    ],
    lang: 'en',
    found: 1,
  },
  { name: 'a word of the title', tracks: [[null, 'Commentary - de']], lang: 'de', found: 0 },
  { name: 'none', tracks: [['und', 'Main']], lang: 'fr', found: -1 },
] as const)('the preferred track: $name', ({ tracks, lang, found }) => {
  const list = tracks.map(([language, title]) => ({ language, title }));
  // When nothing is found, indexOf gets null and gives -1, which the last row expects.
  expect(list.indexOf(findTrackFor(list, lang)!)).toBe(found);
});
