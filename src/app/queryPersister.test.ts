/*
 * Saves and restores whole caches through the persister and watches which keys of the store are
 * written, since unchanged pieces are meant to stay untouched. Saving is throttled, so the tests
 * move faked time forward before they look. A second tab is played by loading the modules afresh
 * over the same store. The stored text carries over from test to test, so each one first saves
 * what it relies on.
 */
import { QueryClient } from '@tanstack/react-query';
import { persistQueryClientRestore, persistQueryClientSave } from '@tanstack/react-query-persist-client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { keyValueStore } from '@/native/keyValueStore';
import { CHUNK_LENGTH } from './chunkedValue';
import { queryPersister } from './queryPersister';

// Date is faked too, because queries take their time of update from it.
beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] }));
afterEach(() => void vi.useRealTimers());

const options = { persister: queryPersister, buster: 'v1|me' };

/** Lets the throttle pass. Returns the keys that were written. */
async function save(queryClient: QueryClient, tab = { queryPersister, keyValueStore }) {
  await persistQueryClientSave({ ...options, persister: tab.queryPersister, queryClient });
  // Spied on the tab's own store object: a reloaded tab has another one, and its writes wouldn't
  // show up on the first.
  const multiSet = vi.spyOn(tab.keyValueStore, 'multiSet');
  vi.advanceTimersByTime(2000);
  const written = await vi.waitFor(() => {
    // A write of the cache has at least two entries, one piece and the count, so writes of a
    // single entry are passed over.
    const call = multiSet.mock.calls.findIndex(([entries]) => entries.length > 1);
    expect(call).toBeGreaterThanOrEqual(0);
    return call;
  });
  // The write has to be finished before the caller restores or saves again.
  await multiSet.mock.results[written]!.value;
  const keys = multiSet.mock.calls[written]![0].map(([key]) => key);
  multiSet.mockRestore();
  return keys;
}

async function restored(persister = queryPersister) {
  const queryClient = new QueryClient();
  await persistQueryClientRestore({ ...options, persister, queryClient });
  return queryClient;
}

/** It knows of the store what it reads there. */
async function openTab() {
  // Without the reset both imports would return the loaded modules, with all that this persister
  // remembers of its own writes. Both are loaded after one reset, so they belong together.
  vi.resetModules();
  return { ...(await import('./queryPersister')), ...(await import('@/native/keyValueStore')) };
}

test('a small change writes only the end of the stored text, and everything comes back', async () => {
  const client = new QueryClient();
  client.setQueryData(['small'], 1);
  client.setQueryData(['channels'], 'x'.repeat(3 * CHUNK_LENGTH));
  client.setQueryData(['home'], { shelves: ['a'] });
  await save(client);

  client.setQueryData(['small'], 2);
  await save(client); // moves behind the channels, once
  client.setQueryData(['small'], 3);
  // The channels alone fill three chunks, so with the text around them they end in piece 3. The
  // small entry now lies behind them, and pieces 0 to 2 stay as they are.
  expect(await save(client)).toEqual(['tesk.rq.cache:3', 'tesk.rq.cache:count']);
  client.removeQueries({ queryKey: ['home'] });
  await save(client);

  const stored = await restored();
  expect(stored.getQueryData(['small'])).toBe(3);
  expect(stored.getQueryData<string>(['channels'])?.length).toBe(3 * CHUNK_LENGTH);
  expect(stored.getQueryData(['home'])).toBeUndefined();
});

test('an empty cache is stored as one', async () => {
  await save(new QueryClient());
  // The save before it waits for a real write, so an empty cache must reach the store and not be
  // skipped.
  expect((await restored()).getQueryCache().getAll()).toEqual([]);
});

test('what was fetched again and is the same is not written again', async () => {
  const client = new QueryClient();
  const channels = 'x'.repeat(3 * CHUNK_LENGTH);
  client.setQueryData(['channels'], channels);
  client.setQueryData(['home'], 1);
  await save(client);
  vi.advanceTimersByTime(60_000);
  // Same data a minute later: only the time of update differs, and that must not cost a rewrite of
  // the long pieces.
  client.setQueryData(['channels'], channels);
  expect(await save(client)).toEqual(['tesk.rq.cache:3', 'tesk.rq.cache:count']);

  const tab = await openTab();
  const nextStart = await restored(tab.queryPersister);
  // Marks every query as invalidated without fetching, as nothing observes them. That changes
  // their state but not their data, so the channels must still not be written.
  await nextStart.invalidateQueries();
  nextStart.setQueryData(['home'], 2);
  expect(await save(nextStart, tab)).toEqual(['tesk.rq.cache:3', 'tesk.rq.cache:count']);
  // Read through the first persister, which didn't make the last write itself.
  const afterThat = await restored();
  expect(afterThat.getQueryData(['channels'])).toBe(channels);
  expect(afterThat.getQueryData(['home'])).toBe(2);
});

test('two tabs that store by turns leave the whole cache of one of them', async () => {
  const mine = new QueryClient();
  mine.setQueryData(['channels'], 'm'.repeat(2 * CHUNK_LENGTH));
  await save(mine);

  const otherTab = await openTab();
  const theirs = new QueryClient();
  theirs.setQueryData(['channels'], 't'.repeat(2 * CHUNK_LENGTH));
  await save(theirs, otherTab);

  mine.setQueryData(['home'], 1);
  // Since this tab's last save, the other one has replaced the pieces. Writing only the end, as
  // after a small change, would join this tab's end to the other's channels, so the whole text is
  // needed.
  await save(mine);
  const stored = await restored();
  expect(stored.getQueryData(['home'])).toBe(1);
  expect(stored.getQueryData(['channels'])).toBe(mine.getQueryData(['channels']));
});

test('what a former owner had left to store is dropped when the next one’s cache is read', async () => {
  const client = new QueryClient();
  client.setQueryData(['home'], 'of the former');
  // No time passes after this, so the write is still held by the throttle when the restore comes.
  await persistQueryClientSave({ ...options, queryClient: client });
  await restored();
  const multiSet = vi.spyOn(keyValueStore, 'multiSet');
  vi.advanceTimersByTime(2000);
  await queryPersister.removeClient(); // after all that was to be written
  // The two seconds would have let the held write through, had the restore not dropped it.
  expect(multiSet).not.toHaveBeenCalled();
});

test('answers from a time when the clock ran ahead are old', async () => {
  const now = Date.now();
  const client = new QueryClient();
  vi.setSystemTime(now + 3_600_000);
  client.setQueryData(['home'], 'shelves');
  await save(client);
  vi.setSystemTime(now);
  const query = (await restored()).getQueryCache().find({ queryKey: ['home'] });
  // By its own date the answer would stay fresh for 61 more minutes: the hour ahead plus the
  // minute allowed. A query that wasn't restored would give undefined, so this also shows that it
  // was kept.
  expect(query?.isStaleByTime(60_000)).toBe(true);
});
