/*
 * Checks how resume entries are matched to films and episodes, and where Play then starts. Films
 * go through `filmProgress`; series go through `seriesProgress`, whose result `seriesTarget` turns
 * into an episode and a second.
 */
import { expect, test } from 'vitest';
import type { EpisodeDto } from '@/api/contracts/catalog';
import type { ResumeEntry } from '@/api/contracts/home';
import { filmProgress, seriesProgress, seriesTarget, startOf } from './progress';

/**
 * The position is 100.5 in every entry, so whatever goes on does so from 93: rounded to 101, less
 * 8 seconds.
 */
const entry = (canonicalRef: string, percent: number, playRef: object | null = null, kind = 'episode') =>
  ({ canonicalRef, kind, percent, positionSec: 100.5, durationSec: 1000, playRef }) as ResumeEntry;

const copies = [
  { playlistId: 'p', extId: '9' },
  { playlistId: 'q', extId: '4' },
];

// An entry counts by its name or by a copy's number together with its playlist. The last two have
// number 9 like a copy, but one is from playlist `x` and the other is an episode.
test.each<[string, ResumeEntry, boolean]>([
  ['by its name', entry('tmdb:7', 30, null, 'movie'), true],
  ['by another copy', entry('movie:q:4', 30, { playlistId: 'q', extId: '4' }, 'movie'), true],
  [
    'not by a number of another playlist',
    entry('tmdb:8', 30, { playlistId: 'x', extId: '9' }, 'movie'),
    false,
  ],
  ['not by an episode', entry('tmdbep:7:1:1', 30, { playlistId: 'p', extId: '9' }), false],
])('a film that was begun is found %s', (_name, begun, isFound) => {
  expect(filmProgress([begun], ['tmdb:7'], copies)).toBe(isFound ? begun : null);
});

/**
 * The id is the season followed by the episode: "23" is the third episode of season 2.
 */
const episodes = [1, 2].flatMap((season) =>
  [1, 2, 3, 4, 5].map((episode) => ({ extId: `${season}${episode}`, season, episode }) as EpisodeDto),
);
const series = { playlistId: 'p', seriesId: 's', tmdbId: 7 };

// Entries come newest first, so of 2.4 and 2.5, both begun, the first in the list wins, not the
// later episode. At 93 percent 1.1 is over, so 1.2 is next and starts from 0. The mark on "11"
// outweighs its 40 percent in the same way.
test.each<[string, ResumeEntry[], string, string]>([
  ['nothing begun', [], '', '1.1 from 0'],
  ['the one watched last goes on', [entry('tmdbep:7:2:4', 40), entry('tmdbep:7:2:5', 40)], '', '2.4 from 93'],
  ['found by its number', [entry('x', 40, { playlistId: 'p', extId: '23' })], '', '2.3 from 93'],
  [
    'another playlist’s number is another film',
    [entry('x', 40, { playlistId: 'q', extId: '23' })],
    '',
    '1.1 from 0',
  ],
  ['finished: the next up', [entry('tmdbep:7:1:1', 93)], '', '1.2 from 0'],
  ['marked as watched since', [entry('item:s:1:1', 40)], '11', '1.2 from 0'],
  ['another series', [entry('tmdbep:8:2:4', 40)], '', '1.1 from 0'],
])('Play starts: %s', (_name, entries, watched, expected) => {
  const progress = seriesProgress(entries, series, episodes);
  const target = seriesTarget(episodes, progress, ({ extId }) => watched === extId)!;
  expect(`${target.episode.season}.${target.episode.episode} from ${target.startSec}`).toBe(expected);
});

// 90 is the limit itself and already counts as watched; below it the start would be 93.
test('what is nearly over starts anew', () => expect(startOf(entry('', 90))).toBe(0));
