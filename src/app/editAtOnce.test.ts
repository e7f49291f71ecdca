/*
 * Plays the service by hand: each send parks its promise in a shared list, and the test accepts or
 * refuses it later. That makes visible what the cache shows while edits wait, what data each send
 * gets, and what is left after a refusal. The cache, the session and the waiting edits are shared
 * by the module, so a test has to settle its edits before the next one begins.
 */
import { persistQueryClientSubscribe } from '@tanstack/react-query-persist-client';
import { afterEach, expect, test, vi } from 'vitest';
import { keyValueStore } from '@/native/keyValueStore';
import { editAtOnce } from './editAtOnce';
import { queryClient } from './queryClient';
import { queryPersister } from './queryPersister';
import { useAuthStore } from './session';

const KEY = ['rows'];
const rows = () => queryClient.getQueryData<string[]>(KEY);
const signIn = (userId: string) =>
  useAuthStore.setState({ session: { token: 't', deviceId: 'd', userId, email: null }, status: 'ready' });

/** What the service was sent and hasn't answered. */
let asked: { sent: string[]; accept: () => void; refuse: (error: Error) => void }[] = [];

function add(row: string): Promise<string> {
  const done = editAtOnce<string[]>(KEY, {
    empty: [],
    change: (all) => [...all, row],
    send: (sent) => new Promise<void>((accept, refuse) => asked.push({ sent, accept, refuse })),
  });
  // Turns a rejection into a word, so a refused edit can be compared and never counts as
  // unhandled.
  return done.then(
    () => 'accepted',
    () => 'failed',
  );
}

/** Answers what has been waiting longest. */
async function answer(how: 'accept' | 'refuse'): Promise<string[]> {
  // Exactly one may be waiting: a second send before the first answer would make this fail. The
  // wait is needed because sending starts in a promise callback, not within the call to add.
  await vi.waitFor(() => expect(asked.length).toBe(1));
  const { sent, accept, refuse } = asked.shift()!;
  if (how === 'accept') accept();
  else refuse(new Error('refused'));
  return sent;
}

// Clearing the cache doesn't empty the queue of edits inside editAtOnce; only settled edits leave
// it.
afterEach(() => {
  queryClient.clear();
  asked = [];
});

test('edits show at once and are sent in turn; one that fails is taken back alone', async () => {
  signIn('me');
  queryClient.setQueryData(KEY, ['old']);
  const edits = [add('1'), add('2'), add('3')];
  expect(rows()).toEqual(['old', '1', '2', '3']);
  expect(await answer('accept')).toEqual(['old', '1']);
  // Sent on top of the accepted ['old', '1'], without the 3 that is already on the screen. Once
  // refused, the 2 is left out and the 3 is applied to that same base.
  expect(await answer('refuse')).toEqual(['old', '1', '2']);
  expect(await answer('accept')).toEqual(['old', '1', '3']);
  expect(await Promise.all(edits)).toEqual(['accepted', 'failed', 'accepted']);
  expect(rows()).toEqual(['old', '1', '3']);
});

test('an edit is stored without a wait: the app can be closed right behind it', async () => {
  // Given no dehydrateOptions, the library stores every successful query, so the rows need no
  // isStored mark here.
  const unsubscribe = persistQueryClientSubscribe({ queryClient, persister: queryPersister });
  const multiSet = vi.spyOn(keyValueStore, 'multiSet');
  const edit = add('a favorite');
  await queryPersister.removeClient(); // after all that was to be written
  unsubscribe();
  expect(JSON.stringify(multiSet.mock.calls)).toContain('a favorite');
  // Left unanswered, this edit would hold up those that later tests make for the same key and
  // owner.
  await answer('accept');
  await edit;
});

test('without a list to go back to, a failed edit leaves none', async () => {
  signIn('me');
  const edit = add('1');
  expect(rows()).toEqual(['1']);
  await answer('refuse');
  await edit;
  // Nothing was cached before the edit, so the query is reset to no data rather than set to the
  // empty list.
  expect(rows()).toBeUndefined();
});

test('after a change of owner nothing of the former one comes back, and nothing more is sent', async () => {
  signIn('me');
  queryClient.setQueryData(KEY, ['mine']);
  const edits = [add('also mine'), add('mine too')];
  await vi.waitFor(() => expect(asked.length).toBe(1));
  queryClient.clear();
  signIn('you');
  queryClient.setQueryData(KEY, ['yours']);
  // The refused edit finds another owner and leaves the cache alone. The second one fails at the
  // owner check before it is sent, so nothing new is waiting.
  await answer('refuse');
  expect(await Promise.all(edits)).toEqual(['failed', 'failed']);
  expect(rows()).toEqual(['yours']);
  expect(asked).toEqual([]);
});
