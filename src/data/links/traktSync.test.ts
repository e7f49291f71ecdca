/*
 * Drives the timed check with fake timers and a stubbed status call, against the real query
 * client, and checks how the code is put into the verification address. The timers also move the
 * clock that the five-minute limit reads, so each step below is exact to the millisecond.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { beginPlaybackActivity } from '@/app/playbackActivity';

/**
 * Mock factories are lifted above ordinary declarations, so the stub they use has to be hoisted
 * with them.
 */
const status = vi.hoisted(() => vi.fn(() => Promise.resolve({ connected: true })));
vi.mock('@/api/api', () => ({ api: { integrations: { trakt: { status } } } }));
const { queryClient } = await import('@/app/queryClient');
const { createTraktSync } = await import('./traktSync');
const { traktPrefilledVerificationUrl } = await import('./trakt');

beforeEach(() => vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  status.mockClear();
  // The client is shared by the tests, so cached statuses and snapshots must not reach the next
  // one.
  queryClient.clear();
});

test('the link is checked a little after the start, then every five minutes at most, and its lists follow', async () => {
  // Stubbed, so that a refresh can be seen without any refetch.
  const refresh = vi.spyOn(queryClient, 'invalidateQueries').mockResolvedValue();
  const sync = createTraktSync('u');
  sync.checkSoon();
  await vi.advanceTimersByTimeAsync(3999);
  expect(status).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(status).toHaveBeenCalledTimes(1);
  await vi.advanceTimersByTimeAsync(5000);
  expect(refresh).toHaveBeenCalled();
  // This timer fires at 13 s, only 9 s after the check at 4 s, so it ends without a request.
  sync.checkSoon();
  await vi.advanceTimersByTimeAsync(10_000);
  expect(status).toHaveBeenCalledTimes(1);
  await vi.advanceTimersByTimeAsync(300_000);
  sync.checkSoon();
  await vi.advanceTimersByTimeAsync(4000);
  expect(status).toHaveBeenCalledTimes(2);
  sync.stop();
});

test('nothing runs beside a film', async () => {
  const endFilm = beginPlaybackActivity();
  const sync = createTraktSync('u');
  sync.checkSoon();
  // The check is put off at 4, 34, 64 and 94 s; the next try is due at 124 s, soon after the film
  // ends.
  await vi.advanceTimersByTimeAsync(120_000);
  expect(status).not.toHaveBeenCalled();
  endFilm();
  await vi.advanceTimersByTimeAsync(30_000);
  expect(status).toHaveBeenCalledTimes(1);
  sync.stop();
});

test.each([
  ['https://trakt.example/activate/', 'https://trakt.example/activate/A%2F1'],
  ['https://trakt.example/activate?lang=de#top', 'https://trakt.example/activate/A%2F1?lang=de#top'],
  [' ', ''],
])('the code stands in the address: %s', (url, filled) =>
  expect(traktPrefilledVerificationUrl(url, 'A/1')).toBe(filled),
);
