/*
 * Follows a day's programmes from `loadDays` through the batched request, and where that falls
 * short the single ones, into the query cache, from which `channelDayOf` reads them. Both service
 * calls are spied on and time is faked, so batching, timeouts, staleness and expiry can be stepped
 * through exactly. The cache is shared by the tests and emptied after each.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { api } from '@/api/api';
import type { ChannelDto } from '@/api/contracts/catalog';
import type { EpgEntryDto } from '@/api/contracts/guide';
import { queryClient } from '@/app/queryClient';
import { channelDayOf, loadDays } from './channelDay';
import { dayBounds } from './days';

/**
 * Each call makes new objects, yet they find the same cached days, since the query key is built
 * from the ids and the date.
 */
const channels = (count: number) =>
  Array.from({ length: count }, (_, i) => ({ playlistId: 'p', extId: `${i}` }) as ChannelDto);
const entry = { title: 'News' } as EpgEntryDto;
const today = dayBounds(0);

const epgWindow = vi.spyOn(api.catalog, 'epgWindow');
const epg = vi.spyOn(api.catalog, 'epg');

beforeEach(() => {
  // This fakes `Date` as well, which staleness and the pause after a failure are measured by.
  vi.useFakeTimers();
  epgWindow.mockReset();
  epg.mockReset();
});
afterEach(() => {
  queryClient.clear();
  vi.useRealTimers();
});

test('rows that ask together make one request, of sixty at most', async () => {
  epgWindow.mockImplementation(async (_playlist, extIds) => ({
    entries: Object.fromEntries(extIds.map((extId) => [extId, [entry]])),
    missing: [],
  }));
  // The sixtieth channel fills the batch, which is sent without waiting. The last one opens
  // another, which goes out when its 80 ms are over.
  loadDays(channels(61), today);
  await vi.advanceTimersByTimeAsync(80);
  expect(epgWindow.mock.calls.map(([, extIds]) => extIds.length)).toEqual([60, 1]);
  expect(channelDayOf(channels(61)[60]!, 0, today)).toEqual([entry]);
  // The answers are fresh for half an hour, so the count stays at two.
  loadDays(channels(61), today);
  await vi.advanceTimersByTimeAsync(80);
  expect(epgWindow).toHaveBeenCalledTimes(2);
});

test('those that are missing are asked for alone, four at a time, and one that hangs makes room', async () => {
  // Channel 0 has entries and 7 is in neither part, which counts as an empty day. The six that are
  // named missing go to the queue of single requests.
  epgWindow.mockResolvedValue({ entries: { 0: [entry] }, missing: ['1', '2', '3', '4', '5', '6'] });
  epg.mockImplementation(
    (_playlist, _wanted, { signal } = {}) =>
      new Promise((_resolve, reject) => signal!.addEventListener('abort', () => reject(new Error('late')))),
  );
  loadDays(channels(8), today);
  await vi.advanceTimersByTimeAsync(80);
  expect(epg).toHaveBeenCalledTimes(4);
  await vi.advanceTimersByTimeAsync(5999);
  expect(epg).toHaveBeenCalledTimes(4);
  // At 6000 ms the first four are aborted, which frees their places for the remaining two: 4 + 2 =
  // 6.
  await vi.advanceTimersByTimeAsync(1);
  expect(epg).toHaveBeenCalledTimes(6);
});

test.each([
  { name: 'empty', answer: () => Promise.resolve([]) },
  { name: 'not to be had', answer: () => Promise.reject(new Error('down')) },
])('a day that is $name is asked for again after a while', async ({ answer }) => {
  epgWindow.mockRejectedValue(new Error('down'));
  epg.mockImplementation(answer);
  loadDays(channels(1), today);
  await vi.advanceTimersByTimeAsync(5000);
  // Counted here instead of fixed, as retries may have added calls.
  const asked = epgWindow.mock.calls.length;
  // Two rules hold this back: an empty answer is fresh for 25 seconds, and a failure makes
  // `loadDays` skip the channel for as long. The 20 seconds further down bring the total to 30.
  loadDays(channels(1), today);
  await vi.advanceTimersByTimeAsync(5000);
  expect(epgWindow).toHaveBeenCalledTimes(asked);
  await vi.advanceTimersByTimeAsync(20_000);
  epgWindow.mockResolvedValue({ entries: { 0: [entry] }, missing: [] });
  loadDays(channels(1), today);
  await vi.advanceTimersByTimeAsync(80);
  expect(channelDayOf(channels(1)[0]!, 0, today)).toEqual([entry]);
});

test('a day leaves the memory half an hour after it was last shown', async () => {
  epgWindow.mockResolvedValue({ entries: { 0: [entry] }, missing: [] });
  loadDays(channels(1), today);
  // Reading through `channelDayOf` doesn't prolong the stay. At 29 minutes the day is there, at 31
  // it is gone and the shared empty list stands in.
  await vi.advanceTimersByTimeAsync(29 * 60_000);
  expect(channelDayOf(channels(1)[0]!, 0, today)).toEqual([entry]);
  await vi.advanceTimersByTimeAsync(2 * 60_000);
  expect(channelDayOf(channels(1)[0]!, 0, today)).toEqual([]);
});
