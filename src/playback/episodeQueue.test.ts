/*
 * Checks both ways between a series and its episodes: the queue that is built around a wanted
 * episode, and the episode that a resume entry points to. The episodes carry their own addresses,
 * so the queue is built without any stream access.
 */
import { expect, test } from 'vitest';
import type { EpisodeDto } from '@/api/contracts/catalog';
import type { ResumeEntry } from '@/api/contracts/home';
import { inPlayOrder } from '@/data/titles/episodes';
import { episodeQueue } from './episodeQueue';
import { episodePlaceOf } from './resumePlayback';

const episode = (season: number, number: number, streamUrl: string | null = 'http://tv/e.mp4') =>
  ({ extId: `${season}-${number}`, season, episode: number, title: null, streamUrl }) as EpisodeDto;
const series = { playlistId: 'p', seriesId: 's', tmdbId: 7, name: 'Harbour' };

test('a series plays season 10 after season 2, and leaves out what has no address', () => {
  const episodes = inPlayOrder({
    seasons: { 10: [episode(10, 1)], 2: [episode(2, 2), episode(2, 1, null)], 1: [episode(1, 1)] },
  });
  const found = episodeQueue(series, episodes, null, ({ season }) => season === 10);
  expect(found?.queue.map(({ canonicalRef }) => canonicalRef)).toEqual([
    'tmdbep:7:1:1',
    'tmdbep:7:2:2',
    'tmdbep:7:10:1',
  ]);
  // The index counts within the queue: season 10 is fourth of all episodes, but third once 2-1 has
  // dropped out.
  expect(found?.queueIndex).toBe(2);
  // A wanted episode without an address gives no queue at all, rather than one that begins at a
  // neighbour.
  expect(episodeQueue(series, episodes, null, ({ extId }) => extId === '2-1')).toBeNull();
});

const entry = (canonicalRef: string, playRef: object) =>
  ({ canonicalRef, title: 'Harbour', playRef: { playlistId: 'p', ...playRef } }) as ResumeEntry;

// A seasonNum beside the ref wins over the season inside it, so 4 replaces 1. A tmdbep ref doesn't
// name the series item, so without seriesItemId there is no place.
test.each([
  ['tmdbep:7:2:5', { seriesItemId: 's' }, { seriesId: 's', tmdbId: 7, season: 2, episode: 5 }],
  ['item:s:1:3', {}, { seriesId: 's', tmdbId: null, season: 1, episode: 3 }],
  ['item:s:1:3', { seasonNum: 4 }, { seriesId: 's', tmdbId: null, season: 4, episode: 3 }],
  ['tmdbep:7:2:5', {}, null],
])('the place of %s with %o', (ref, playRef, expected) => {
  const place = episodePlaceOf(entry(ref, playRef));
  const { season, episode, series } = place ?? {};
  expect(place && { seriesId: series?.seriesId, tmdbId: series?.tmdbId, season, episode }).toEqual(expected);
});
