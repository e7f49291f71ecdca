/*
 * Checks what `resumePlayback` makes of an entry: the ring around a channel, the second at which
 * an episode starts, and the queue that may come late. Two mocks answer for the server, while the
 * stream access is put into the query cache by hand. The tests share that cache, and those that
 * wait for a time limit use fake timers.
 */
import { expect, test, vi } from 'vitest';
import type { ChannelDto } from '@/api/contracts/catalog';
import type { ResumeEntry } from '@/api/contracts/home';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { EMPTY_INDEXES } from '@/data/catalog/catalogIndexes';
import type { VodPlayback } from './request';

/**
 * `vi.mock` is lifted above the imports, so its factory can only use mocks that are hoisted as
 * well.
 */
const { continueWatching, episodes } = vi.hoisted(() => ({ continueWatching: vi.fn(), episodes: vi.fn() }));
vi.mock('@/api/api', () => ({ api: { userSync: { continueWatching }, catalog: { episodes } } }));
const { resumePlayback } = await import('./resumePlayback');

test('a channel goes on among those of the list at hand, without the locked ones, or alone', async () => {
  const channels = ['news', 'late', 'sport'].map(
    (id) => ({ id, playlistId: 'p', extId: id, categoryExtId: id }) as ChannelDto,
  );
  const indexes = {
    ...EMPTY_INDEXES,
    adultCategoryIds: new Set(['late']),
    sortedChannels: channels,
  };
  queryClient.setQueryData(keys.streamAccess('p'), { playlistId: 'p', kind: 'direct' });
  const playRef = { playlistId: 'p', itemId: 'sport', extId: 'sport', streamUrl: 'http://tv/sport' };
  const entry = { kind: 'live', title: 'Sport', playRef } as ResumeEntry;
  const playback = await resumePlayback(entry, { playlistId: 'p', indexes }, false);
  // Without the locked "late", "sport" moves from place 2 to place 1.
  expect(playback).toMatchObject({ index: 1, channels: [{ id: 'news' }, { id: 'sport' }] });
  // With no list at hand the channel is made from the entry: its title becomes the name, and the
  // address comes from `playRef`.
  const alone = await resumePlayback(entry, { playlistId: null, indexes: EMPTY_INDEXES }, false);
  expect(alone).toMatchObject({ index: 0, channels: [{ name: 'Sport', streamUrl: 'http://tv/sport' }] });
});

test('an episode goes on a little before the place where it was left, also on another device since', async () => {
  const playRef = {
    playlistId: null,
    itemId: null,
    extId: null,
    containerExt: null,
    streamUrl: 'http://tv/2.mp4',
  };
  const entry = {
    kind: 'episode',
    canonicalRef: 'tmdbep:7:1:2',
    title: 'Harbour',
    positionSec: 300.9,
    playRef,
  };
  const resumed = () =>
    resumePlayback(entry as ResumeEntry, { playlistId: 'p', indexes: EMPTY_INDEXES }, false);
  continueWatching.mockResolvedValueOnce({ items: [] });
  // It starts 8 s earlier, in whole seconds: 300.9 gives 292.
  expect(await resumed()).toMatchObject({ url: 'http://tv/2.mp4', startPositionSec: 292 });
  // The server knows a later place of the same episode, and that one wins over the entry's: 500
  // gives 492.
  continueWatching.mockResolvedValueOnce({
    items: [{ type: 'resume', data: { ...entry, positionSec: 500 } }],
  });
  expect(await resumed()).toMatchObject({ startPositionSec: 492 });
  // An answer that never comes. After 2 s it goes on without one, at 492 and not at 292: the place
  // from the answer before still counts.
  continueWatching.mockReturnValueOnce(new Promise(() => {}));
  vi.useFakeTimers();
  const impatient = resumed();
  await vi.advanceTimersByTimeAsync(2000);
  vi.useRealTimers();
  expect(await impatient).toMatchObject({ startPositionSec: 492 });
});

test('an episode waits 4 s for its series, then plays alone, and hears of it later', async () => {
  // Drops what the tests above left in the shared cache, so the stream access has to be put in
  // again.
  queryClient.clear();
  queryClient.setQueryData(keys.streamAccess('p'), { playlistId: 'p', kind: 'direct' });
  continueWatching.mockResolvedValueOnce({ items: [] });
  vi.useFakeTimers();
  const episode = { season: 1, episode: 2, extId: 'e2', streamUrl: 'http://tv/2.mp4' };
  let answer = (_: object) => {};
  // The promise hands over its `resolve` at once, so the test decides when the episodes arrive.
  episodes.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  const entry = {
    kind: 'episode',
    canonicalRef: 'tmdbep:7:1:2',
    title: 'Harbour',
    positionSec: 300,
    playRef: { ...episode, playlistId: 'p', seriesItemId: 's' },
  } as unknown as ResumeEntry;
  const resumed = resumePlayback(entry, { playlistId: 'p', indexes: EMPTY_INDEXES }, false);
  // The episodes are still unanswered when the 4 s are over, so the entry's own address is what
  // plays.
  await vi.advanceTimersByTimeAsync(4000);
  const playback = (await resumed) as VodPlayback;
  expect(playback).toMatchObject({ url: 'http://tv/2.mp4', canonicalRef: 'tmdbep:7:1:2' });
  answer({ seasons: { 1: [episode, { ...episode, episode: 3 }] } });
  // The episode is the first of the two in the answer, hence index 0. The empty objects fit any
  // item, so of the queue only its length is checked.
  expect(await playback.inSeries).toMatchObject({ queue: [{}, {}], queueIndex: 0 });
  vi.useRealTimers();
});
