/*
 * Checks which episode a series goes on with, how far playback steps back, and how aired episodes
 * are merged with the playlist's own.
 */
import { expect, test } from 'vitest';
import type { EpisodeDto } from '@/api/contracts/catalog';
import { episodeUniverse } from './episodeUniverse';
import { nextUp, resumeFrom } from './nextUp';

// The columns are the percents reached, the ids marked as watched, and the episode and percent
// expected. A percent of null means that the episode starts without a resume entry.
test.each<[string, Record<string, number>, string, string, number | null]>([
  ['the latest that was begun', { e1: 95, e2: 40, e3: 20 }, '', 'e3', 20],
  ['after a finished one, the next', { e1: 95 }, '', 'e2', null],
  ['marked as watched, a begun one doesn’t count', { e2: 40 }, 'e2', 'e1', null],
  ['specials come last', { e1: 90, e2: 90 }, 'e3', 'e0', null],
  ['all seen, it starts over', { e0: 90, e1: 90, e2: 90 }, 'e3', 'e1', null],
  ['89.9 % is not the end', { e1: 89.9 }, '', 'e1', 89.9],
])('next up: %s', (_name, percents, watched, episode, percent) => {
  const resumes = new Map(Object.entries(percents).map(([id, value]) => [id, { percent: value }]));
  // `e0` gets season 0 and so is a special; the other three are in season 1.
  const episodes = ['e0', 'e1', 'e2', 'e3'].map((extId, i) => ({ extId, season: Math.min(i, 1) }));
  // An empty text splits into one empty id, which matches no episode.
  const next = nextUp(episodes, resumes, new Set(watched.split(' ')));
  expect([next?.episode.extId, next?.resume?.percent ?? null]).toEqual([episode, percent]);
});

test('a series without episodes has none to go on with', () => expect(nextUp([], new Map())).toBeNull());

// 100.5 rounds to 101, and 8 seconds less is 93; 5 would go below zero and stops at 0.
test('it goes on a little before the place', () => expect([100.5, 5].map(resumeFrom)).toEqual([93, 0]));

const episode = (season: number, number: number) =>
  ({ id: `own${season}.${number}`, season, episode: number }) as EpisodeDto;

test('what has aired counts, with the list’s own episodes in their places', () => {
  // A count of 3.7 is cut to 3; a negative or absent one adds no placeholders.
  const seasons = [
    { season: 1, airedEpisodeCount: 3.7 },
    { season: 2, airedEpisodeCount: -2 },
    { season: 3 },
  ];
  // Own 1.2 replaces the placeholder in its place, while 0.1 and 4.1 stay though no season
  // announces them. The result is sorted by season, whatever order the input had.
  const all = episodeUniverse([episode(1, 2), episode(0, 1), episode(4, 1)], seasons, 603);
  expect(all.map(({ id }) => id)).toEqual(['own0.1', 'tmdb:603:1:1', 'own1.2', 'tmdb:603:1:3', 'own4.1']);
});
