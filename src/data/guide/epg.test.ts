/*
 * Runs the guide's caches against a mocked catalogue API and a clock that stands at noon until a
 * test moves it. Tests put rows or let a mocked request answer, advance the time, and read back
 * what a screen would get. The caches live in their modules and outlast a test, so the cleanup
 * empties the rows, drops the repoll window and ends the table work. Loaded tables stay, which is
 * why each table test uses channel ids of its own.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { api } from '@/api/api';
import type { ChannelDto } from '@/api/contracts/catalog';
import type { EpgEntryDto } from '@/api/contracts/guide';
import { ApiRequestError } from '@/api/http';
import { ensureWindow, nowNextOf, setEpgRepollWindow } from './epgNow';
import { epgNowRows, putRow, putWarmRow } from './epgNowRows';
import { dayEntriesOf, deactivateTable, ensureDay, retryTable } from './epgTables';

const NOON = Date.parse('2026-03-01T12:00:00Z');
const MINUTE_MS = 60_000;

const channel = (extId: string) => ({ playlistId: 'p', extId }) as ChannelDto;
const programme = (title: string, fromMin: number, toMin: number): EpgEntryDto => ({
  channelExtId: '1',
  title,
  description: null,
  start: new Date(NOON + fromMin * MINUTE_MS).toISOString(),
  stop: new Date(NOON + toMin * MINUTE_MS).toISOString(),
});
/**
 * Now and next as one string, with '-' for a gap and 'pending' at the end while the guide is being
 * built; null stays null, so "nothing known" differs from '- -'.
 */
const titles = (extId: string) => {
  const found = nowNextOf(channel(extId));
  return (
    found &&
    [found.now?.title ?? '-', found.next?.title ?? '-', ...(found.pending ? ['pending'] : [])].join(' ')
  );
};

beforeEach(() => void vi.useFakeTimers({ now: NOON, toFake: ['setTimeout', 'clearTimeout', 'Date'] }));
afterEach(() => {
  setEpgRepollWindow('live', null);
  deactivateTable();
  epgNowRows.clear();
  vi.restoreAllMocks();
  vi.useRealTimers();
});

// The delays of 2, 4 and 8 seconds add up to 2, 6 and 14. No fourth delay exists, so the rest of
// the minute stays quiet.
test('a channel whose guide is still being built is asked for again 2, 6 and 14 seconds later', async () => {
  const asked: number[] = [];
  vi.spyOn(api.catalog, 'epgNow').mockImplementation(async (_playlist, extIds) => {
    asked.push((Date.now() - NOON) / 1000);
    return { entries: {}, missing: [...extIds] };
  });
  // Must be named before the answer comes: without a window no further question is scheduled.
  setEpgRepollWindow('live', () => [channel('1')]);
  ensureWindow([channel('1')]);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(asked).toEqual([0, 2, 6, 14]);
  expect(titles('1')).toBe('- - pending');
});

test('too many questions are followed by a pause', async () => {
  const epgNow = vi
    .spyOn(api.catalog, 'epgNow')
    .mockRejectedValue(new ApiRequestError(429, 'rate_limited', 'errors.rate_limited'));
  ensureWindow([channel('1')]);
  // The refusal at 0 pauses requests until 15 seconds, so the call at 14 is dropped and the one at
  // 15 goes out.
  await vi.advanceTimersByTimeAsync(14_000);
  ensureWindow([channel('1')]);
  expect(epgNow).toHaveBeenCalledTimes(1);
  await vi.advanceTimersByTimeAsync(1000);
  ensureWindow([channel('1')]);
  expect(epgNow).toHaveBeenCalledTimes(2);
});

test.each([
  { name: 'on air', afterMin: 5, shown: 'A B' },
  { name: 'the next has begun', afterMin: 35, shown: 'B -' },
  { name: 'both are over', afterMin: 65, shown: null },
])('what is on now: $name', ({ afterMin, shown }) => {
  putRow('p:1', { at: NOON, now: programme('A', 0, 30), next: programme('B', 30, 60) });
  // The row gets up to 65 minutes old, but the age of an answered row doesn't hide it; only the
  // times of its programmes count.
  vi.setSystemTime(NOON + afterMin * MINUTE_MS);
  expect(titles('1')).toBe(shown);
});

test('an empty answer doesn’t take a running programme off the screen', () => {
  putRow('p:1', { at: NOON, now: programme('A', 0, 30), next: null });
  // The second row has no programme, so only its time and retryAt are taken over and A stays.
  putRow('p:1', { at: NOON, now: null, next: null, retryAt: NOON + 5000 });
  expect(titles('1')).toBe('A - pending');
});

test('the warm-up never pushes out what a screen has asked for', () => {
  const row = (title: string, at = NOON) => ({ at, now: programme(title, 0, 30), next: null });
  for (let i = 0; i < 7990; i++) putRow(`p:asked${i}`, row('asked'));
  // 7990 rows leave room for ten, so warm0 to warm9 get in. The others find no row of an earlier
  // run to replace.
  for (let i = 0; i < 50; i++) putWarmRow(`p:warm${i}`, row('warm'));
  expect([
    epgNowRows.size,
    epgNowRows.has('p:asked0'),
    epgNowRows.has('p:warm9'),
    epgNowRows.has('p:warm10'),
  ]).toEqual([8000, true, true, false]);
  // One millisecond later counts as a new run, whose ten rows replace the ten of the run before.
  for (let i = 0; i < 10; i++) putWarmRow(`p:later${i}`, row('warm', NOON + 1));
  expect([epgNowRows.has('p:warm0'), epgNowRows.has('p:later9'), epgNowRows.has('p:asked0')]).toEqual([
    false,
    true,
    true,
  ]);
  putWarmRow('p:asked0', row('fresher', NOON + 1)); // still one that a screen asked for
  // Only the ten "later" rows may go, so last10 finds no room.
  for (let i = 0; i < 20; i++) putWarmRow(`p:last${i}`, row('warm', NOON + 2));
  expect([titles('asked0'), epgNowRows.has('p:last9'), epgNowRows.has('p:last10')]).toEqual([
    'fresher -',
    true,
    false,
  ]);
});

test('the looked-at table is asked for again ever more slowly, then left alone for a while', async () => {
  const asked: number[] = [];
  vi.spyOn(api.catalog, 'epgTable').mockImplementation(async () => {
    asked.push(Date.now() - NOON);
    throw new ApiRequestError(500, 'HTTP_500', 'errors.network');
  });
  ensureDay(channel('table'));
  await vi.waitFor(() => expect(asked.length).toBe(1));
  await vi.advanceTimersByTimeAsync(400_000);
  // Nine requests make eight gaps. After the ninth failure the table rests for 15 minutes, longer
  // than the time that passes here.
  expect(asked.slice(1).map((at, i) => at - asked[i]!)).toEqual([
    1500, 3000, 6000, 12_000, 24_000, 48_000, 60_000, 60_000,
  ]);
  // An empty list, not null: the table no longer counts as loading once the retries are used up.
  expect(dayEntriesOf(channel('table'), 0)).toEqual([]);
});

test('a table that couldn’t be had comes at once when the user asks for it', async () => {
  const epgTable = vi.spyOn(api.catalog, 'epgTable').mockRejectedValue(new Error('offline'));
  ensureDay(channel('offline'));
  await vi.waitFor(() => expect(epgTable).toHaveBeenCalledTimes(1));
  await vi.advanceTimersByTimeAsync(20_000); // by itself it would now wait for 12 seconds
  expect(dayEntriesOf(channel('offline'), 0)).toBe(null);
  const entries = [programme('A', 0, 30)];
  epgTable.mockResolvedValue({ entries, refreshedAt: null, stale: false, pending: false });
  retryTable(channel('offline'));
  // The clock needn't move, since retryTable drops the running timer and the waiting time; this
  // only lets the promises settle.
  await vi.advanceTimersByTimeAsync(0);
  expect(dayEntriesOf(channel('offline'), 0)).toEqual(entries);
});

test('looking at another channel ends the work for the first', async () => {
  const aborted: string[] = [];
  vi.spyOn(api.catalog, 'epgTable').mockImplementation(
    (_playlist, extId, options) =>
      new Promise((_resolve, reject) => {
        options?.signal?.addEventListener('abort', () => {
          aborted.push(extId);
          reject(new Error('aborted'));
        });
      }),
  );
  const { epgTable } = api.catalog;
  ensureDay(channel('first'));
  // The request starts only after the stored copy was looked for, and there must be one under way
  // to abort.
  await vi.waitFor(() => expect(epgTable).toHaveBeenCalledTimes(1));
  ensureDay(channel('second'));
  // Nothing is awaited before this: the abort happens within the call of ensureDay.
  expect(aborted).toEqual(['first']);
});
