/*
 * Checks which references become a watch target, and with which series, season and episode.
 */
import { expect, test } from 'vitest';
import { watchTargetOf } from './watchReports';

// An episode gets a series reference only from a TMDB id, so "item:s:2:4" has none.
test.each([
  ['movie:p:9', { kind: 'movie', seriesRef: null, episodeNum: null }],
  ['item:p~m~9', { kind: 'movie', seriesRef: null, episodeNum: null }],
  ['tmdbep:7:2:4', { kind: 'episode', seriesRef: 'tmdb:7', seasonNum: 2, episodeNum: 4 }],
  ['item:s:2:4', { kind: 'episode', seriesRef: null, seasonNum: 2, episodeNum: 4 }],
])('%s is reported under its own name, whichever catalog is loaded', (ref, target) => {
  expect(watchTargetOf(ref)).toMatchObject({ canonicalRef: ref, ...target });
});

test('a channel has no place to save', () => expect(watchTargetOf('channel:p:9')).toBeNull());
