/*
 * Checks that parseRef reads back what the builders write, and gives null for anything malformed.
 */
import { expect, test } from 'vitest';
import { channelWatchRef, episodeRef, filmRef, type ParsedRef, parseRef } from './refs';

const film = { playlistId: 'p', extId: '9' };

/**
 * Names come from the builders where there is one, so changing the format on one side alone fails
 * here. Episode 0 must survive as a number.
 */
const NAMES: [string, ParsedRef | null][] = [
  [filmRef({ ...film, tmdbId: 7 }), { type: 'title', title: { tmdbId: 7 } }],
  [filmRef({ ...film, tmdbId: null }), { type: 'title', title: film }],
  ['item:p~m~9', { type: 'title', title: { itemId: 'p~m~9' } }],
  ['item:p:9', { type: 'title', title: film }],
  [
    episodeRef({ tmdbId: 7, itemId: 's' }, { season: 2, episode: 0 }),
    { type: 'episode', series: { tmdbId: 7 }, season: 2, episode: 0 },
  ],
  [
    episodeRef({ tmdbId: null, itemId: 's' }, { season: 2, episode: 4 }),
    { type: 'episode', series: { itemId: 's' }, season: 2, episode: 4 },
  ],
  [channelWatchRef(film), { type: 'channel', ...film }],
];

/**
 * Empty parts, wrong part counts, text for numbers and unknown schemes.
 */
const NO_NAMES = [
  '',
  'tmdb',
  'tmdb:',
  'tmdb:x',
  'tmdb:7:1',
  'tmdbep:7:1',
  'item:s:1:x',
  'movie:9',
  'league:7',
];

test.each([...NAMES, ...NO_NAMES.map((ref) => [ref, null] as const)])('%s', (ref, parsed) => {
  expect(parseRef(ref)).toEqual(parsed);
});
