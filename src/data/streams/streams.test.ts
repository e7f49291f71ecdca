/*
 * Checks the addresses composed for live channels, films, episodes and replays, and when there is
 * none. The table cases vary one sample Xtream account by spreading it, so each shows just the
 * field that matters to it. The expected addresses are written out in full, including the order of
 * fallbacks.
 */
import { expect, test } from 'vitest';
import type { StreamAccess } from '@/api/contracts/playlists';
import { composeCatchup, composeStream } from './streams';

/**
 * Awkward on purpose: end slashes that must go, and a `/` and a `?` that would cut the path short
 * if they weren't encoded.
 */
const xtream: StreamAccess = {
  playlistId: 'p',
  kind: 'xtream',
  base: 'http://tv.example:8080///',
  username: 'a/b',
  password: 'p?',
  containerExtLive: 'ts',
};
const ACCOUNT = 'a%2Fb/p%3F';

// Live falls back to the other one of `ts` and `m3u8`; films and episodes have no fallback. The
// extension ".M3U8 " has to lose its dot, its space and its capitals first.
test.each<[string, Parameters<typeof composeStream>, string | undefined, string[], string | null]>([
  ['live', [xtream, 'live', { extId: '7' }], `live/${ACCOUNT}/7.ts`, [`live/${ACCOUNT}/7.m3u8`], 'ts'],
  [
    'live, extension written carelessly',
    [{ ...xtream, containerExtLive: '.M3U8 ' }, 'live', { extId: '7' }],
    `live/${ACCOUNT}/7.m3u8`,
    [`live/${ACCOUNT}/7.ts`],
    'm3u8',
  ],
  ['film without extension', [xtream, 'movie', { extId: '7' }], `movie/${ACCOUNT}/7.mp4`, [], 'mp4'],
  ['episode', [xtream, 'series', { extId: '7', containerExt: 'mkv' }], `series/${ACCOUNT}/7.mkv`, [], 'mkv'],
])('an Xtream account plays %s', (_name, args, url, fallbackUrls, containerExt) => {
  const full = (path: string) => `http://tv.example:8080/${path}`;
  expect(composeStream(...args)).toEqual({
    url: full(url!),
    fallbackUrls: fallbackUrls.map(full),
    containerExt,
  });
});

test('an address of the item itself wins, whatever the playlist', () => {
  // The dot in `1.2` is a trap: the extension must come from the path, before the `?`. In the
  // second call it also beats the given `mp4`.
  const url = 'https://cdn.example/x/stream.M3U8?token=1.2';
  const target = { url, fallbackUrls: [], containerExt: 'm3u8' };
  expect(composeStream(xtream, 'live', { extId: '7', streamUrl: url })).toEqual(target);
  expect(composeStream(null, 'movie', { extId: '7', containerExt: 'mp4', streamUrl: url })).toEqual(target);
});

test.each<[string, StreamAccess | null, string | undefined]>([
  [
    'a direct list plays its one address',
    { ...xtream, kind: 'direct', directUrl: 'http://d/a' },
    'http://d/a',
  ],
  ['a portal has no addresses to compose', { ...xtream, kind: 'stalker' }, undefined],
  ['an account without a server has none', { ...xtream, base: undefined }, undefined],
  ['no access, no address', null, undefined],
])('%s', (_name, access, url) => expect(composeStream(access, 'movie', { extId: '7' })?.url).toBe(url));

test('a replay is asked for in the provider’s own time, which can be another day', () => {
  // 23:30 UTC plus 60 minutes is 00:30 on the first of February, so the date moves as well. The
  // 59.2 minutes are rounded up to 60.
  const access = { ...xtream, username: 'u', password: 'p', timeshiftUtcOffsetMinutes: 60 };
  expect(composeCatchup(access, '7', '2026-01-31T23:30:00Z', 59.2)).toEqual({
    url: 'http://tv.example:8080/streaming/timeshift.php?username=u&password=p&stream=7&start=2026-02-01%3A00-30&duration=60',
    fallbackUrls: ['http://tv.example:8080/timeshift/u/p/60/2026-02-01:00-30/7.m3u8'],
    containerExt: null,
  });
  // A start that can't be read and a length of zero give no address, rather than an exception or
  // an empty replay.
  expect(composeCatchup(access, '7', 'soon', 60)).toBeNull();
  expect(composeCatchup(access, '7', '2026-01-31T23:30:00Z', 0)).toBeNull();
});
