/*
 * Runs the session module against a faked fetch and a secret store in memory, and compares the
 * requests made and the state left. A request is noted as method, path and bearer, such as "POST
 * /auth/device ann"; the same text is the key under which a test lays down its answer. The tests
 * share one auth store and one storage object, so both are set anew before each. The tables cover
 * starts, an answer that comes late, and changes of a session already held.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { AuthSession } from '@/api/contracts/auth';
import { setSessionRevokedHandler, setToken } from '@/api/http';
import { getActivePlaylistId, setActivePlaylistId } from './activePlaylist';
import { unlockAdultGate, useAdultGateStore } from './adultGate';
import { queryClient } from './queryClient';
import {
  applySession,
  deleteAccount,
  dropRevokedSession,
  ensureSession,
  signOut,
  useAuthStore,
} from './session';

/**
 * Hoisted because the mock below is moved above the imports and its functions need this object.
 * While isFull is set, writes throw but reads go on.
 */
const storage = vi.hoisted(() => ({ isFull: false, secrets: {} as Record<string, string | null> }));
vi.mock('@/native/protectedStore', () => ({
  getSecret: async (name: string) => storage.secrets[name] ?? null,
  setSecret: async (name: string, value: string | null) => {
    if (storage.isFull) throw new Error('no room');
    storage.secrets[name] = value;
  },
}));

const guest: AuthSession = { token: 'guest', deviceId: 'd', userId: null, email: null };
const ann: AuthSession = { token: 'ann', deviceId: 'd', userId: 'ann', email: 'ann@example.com' };
const refusal = (code: string) => ({
  status: 401,
  body: { error: { code, message: 'errors.unauthorized' } },
});

type Answer = { status: number; body: object } | 'no answer';
type Answers = Record<string, Answer | Promise<Answer> | undefined>;
let answers: Answers;
let calls: string[];

beforeEach(async () => {
  answers = {};
  calls = [];
  vi.stubGlobal('fetch', async (url: string, { method, headers }: { method: string; headers: Headers }) => {
    const bearer = new Headers(headers).get('Authorization')?.replace('Bearer ', '') ?? 'nobody';
    const call = `${method} ${url.split('/api/v1')[1]} ${bearer}`;
    calls.push(call);
    // Awaited, so an entry can also be a promise that a test resolves later. Without an entry the
    // bearer ann gets ann's session, and any other, or none, gets the guest's.
    const answer = (await answers[call]) ?? { status: 200, body: bearer === 'ann' ? ann : guest };
    if (answer === 'no answer') throw new TypeError('no connection');
    return new Response(JSON.stringify(answer.body), { status: answer.status });
  });
  storage.isFull = false;
  storage.secrets = {};
  await setToken(null);
  // Back to idle, because ensureSession does nothing while the status is ready or loading.
  useAuthStore.setState({ session: null, status: 'idle', errorKey: null, isRemoved: false });
});
// signOut itself stops when unlinking is refused. In the case of a session ended elsewhere, this
// handler is what starts over.
setSessionRevokedHandler(() => void dropRevokedSession());
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const REGISTER = 'POST /auth/device';
const UNLINK = 'POST /auth/devices/d/unlink';

/** A device on which something of the session's owner lies about. */
async function hold(session: AuthSession) {
  await setToken(session.token);
  // Set directly, not through applySession, so that no queued change precedes the one under test.
  useAuthStore.setState({ session, status: 'ready', errorKey: null });
  queryClient.setQueryData(['home'], 'shelves');
  setActivePlaylistId('list');
  unlockAdultGate();
}

const left = () => ({
  home: queryClient.getQueryData(['home']),
  playlist: getActivePlaylistId(),
  unlocked: useAdultGateStore.getState().unlocked,
});
const everything = { home: 'shelves', playlist: 'list', unlocked: true };
const nothing = { home: undefined, playlist: null, unlocked: false };

test.each([
  {
    name: 'a stored session comes back',
    token: 'ann',
    calls: [`${REGISTER} ann`],
    state: { status: 'ready', session: ann },
  },
  {
    name: 'one that has run out is given up for a new one',
    token: 'old',
    answers: { [`${REGISTER} old`]: refusal('unauthorized') },
    calls: [`${REGISTER} old`, `${REGISTER} nobody`],
    state: { status: 'ready', session: guest, isRemoved: false },
  },
  {
    name: 'so is one that was ended elsewhere',
    token: 'old',
    answers: { [`${REGISTER} old`]: refusal('session_revoked') },
    calls: [`${REGISTER} old`, `${REGISTER} nobody`],
    state: { status: 'ready', session: guest, isRemoved: true },
  },
  {
    name: 'without a connection there is a message, and the stored session is kept',
    token: 'ann',
    answers: { [`${REGISTER} ann`]: 'no answer' },
    calls: [`${REGISTER} ann`],
    state: { status: 'error', session: null, errorKey: 'errors.network' },
  },
  {
    name: 'without a connection the session of the last start serves',
    token: 'ann',
    last: ann,
    answers: { [`${REGISTER} ann`]: 'no answer' },
    calls: [`${REGISTER} ann`],
    state: { status: 'error', session: ann, errorKey: 'errors.network' },
  },
  {
    name: 'without a connection one that was ended since doesn’t',
    token: 'guest',
    last: ann,
    answers: { [`${REGISTER} guest`]: 'no answer' },
    calls: [`${REGISTER} guest`],
    state: { status: 'error', session: null },
  },
  {
    name: 'a token that can’t be stored ends in a message too',
    token: null,
    isFull: true,
    calls: [`${REGISTER} nobody`],
    state: { status: 'error', errorKey: 'errors.network' },
  },
])('at the start $name', async ({ token, state, ...given }) => {
  await setToken(token);
  // lastSession takes this only when its token equals the current one, so ann's session doesn't
  // serve the token guest.
  storage.secrets['tesk.auth.session'] = given.last ? JSON.stringify(given.last) : null;
  answers = (given.answers as Answers) ?? {};
  storage.isFull = given.isFull ?? false;
  // The first call sets loading before it awaits anything, so the second returns at once and adds
  // no request.
  await Promise.all([ensureSession(), ensureSession()]);
  expect(calls).toEqual(given.calls);
  expect(useAuthStore.getState()).toMatchObject(state);

  // What stood in the way is gone.
  answers = {};
  storage.isFull = false;
  // After an error this registers again; after ready it returns without a request.
  await ensureSession();
  expect(useAuthStore.getState()).toMatchObject({ status: 'ready', errorKey: null });
});

test.each([
  { name: 'counts when it comes', meanwhile: async () => {}, next: { ...ann, email: 'new@example.com' } },
  { name: 'brings nobody back who has signed out', meanwhile: signOut, next: guest },
])('a start goes on without an answer that keeps one waiting, which $name', async ({ meanwhile, next }) => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  let arrive = (_: Answer) => {};
  answers[`${REGISTER} ann`] = new Promise((resolve) => (arrive = resolve));
  await setToken('ann');
  storage.secrets['tesk.auth.session'] = JSON.stringify(ann);
  const started = ensureSession();
  // The request goes out after several awaits. Advancing the clock sooner would find no timer to
  // run out.
  await vi.waitFor(() => expect(calls).toEqual([`${REGISTER} ann`]));
  // With a stored token the wait is 1500 ms, not the 5000 of a device without one.
  vi.advanceTimersByTime(1500);
  await started;
  expect(useAuthStore.getState()).toMatchObject({ status: 'error', session: ann });
  // signOut registers anew, which aborts the signal of the first question, so its late answer is
  // dropped. Without that, the answer still replaces the session of the last start.
  await meanwhile();
  arrive({ status: 200, body: { ...ann, email: 'new@example.com' } });
  // No time passes; the async form lets waiting promises run, so that a late answer can take
  // effect.
  await vi.advanceTimersByTimeAsync(0);
  expect(useAuthStore.getState()).toMatchObject({ status: 'ready', session: next });
});

test.each([
  { name: 'signing in', held: guest, change: () => applySession(ann), calls: [], next: ann, left: nothing },
  {
    name: 'a new token for the same user',
    held: ann,
    // The user is the same, so the owner's scope doesn't change and nothing is forgotten.
    change: () => applySession({ ...ann, token: 'ann2' }),
    calls: [],
    next: { ...ann, token: 'ann2' },
    left: everything,
  },
  {
    name: 'signing out',
    held: ann,
    change: signOut,
    calls: [`${UNLINK} ann`, `${REGISTER} nobody`],
    next: guest,
    left: nothing,
  },
  {
    name: 'signing out of a device that nobody signed in on',
    held: guest,
    change: signOut,
    calls: [`${REGISTER} nobody`],
    next: guest,
    left: nothing,
  },
  {
    name: 'signing out when the session was ended elsewhere',
    held: ann,
    answers: { [`${UNLINK} ann`]: refusal('session_revoked') },
    change: signOut,
    fails: true,
    isRemoved: true,
    calls: [`${UNLINK} ann`, `${REGISTER} nobody`],
    next: guest,
    left: nothing,
  },
  {
    name: 'signing out without a connection',
    held: ann,
    answers: { [`${UNLINK} ann`]: 'no answer' },
    change: signOut,
    fails: true,
    calls: [`${UNLINK} ann`],
    next: ann,
    left: everything,
  },
  {
    name: 'deleting the account',
    held: ann,
    answers: { 'POST /auth/account/delete ann': { status: 200, body: guest } },
    // The answer carries the guest session itself, so neither unlinking nor registering follows.
    change: () => deleteAccount('secret'),
    calls: ['POST /auth/account/delete ann'],
    next: guest,
    left: nothing,
  },
  {
    name: 'deleting it with a wrong password',
    held: ann,
    answers: { 'POST /auth/account/delete ann': refusal('wrong_password') },
    // This is a 401 too, but its code isn't session_revoked, so the session must survive it.
    change: () => deleteAccount('guess'),
    fails: true,
    calls: ['POST /auth/account/delete ann'],
    next: ann,
    left: everything,
  },
  {
    name: 'a session that several answers call ended',
    held: ann,
    // All three note ann's session before the first change runs. The first replaces it with the
    // guest's; the others then find another session and do nothing.
    change: () => Promise.all([dropRevokedSession(), dropRevokedSession(), dropRevokedSession()]),
    isRemoved: true,
    calls: [`${REGISTER} nobody`],
    next: guest,
    left: nothing,
  },
  {
    name: 'a session that another tab has replaced',
    held: guest,
    // Written past setToken, as another tab would do it: this tab still holds guest until
    // rereadToken finds ann. Then the session is asked for, and no device is registered.
    change: () => {
      storage.secrets['tesk.auth.token'] = 'ann';
      return dropRevokedSession();
    },
    calls: ['GET /auth/session ann'],
    next: ann,
    left: nothing,
  },
  {
    name: 'a session that is called ended while the next one comes',
    held: guest,
    // The drop notes the guest session, but its turn comes after applySession, when ann's has
    // taken its place.
    change: () => Promise.all([applySession(ann), dropRevokedSession()]),
    calls: [],
    next: ann,
    left: nothing,
  },
])('$name', async ({ held, change, next, ...given }) => {
  answers = (given.answers as Answers) ?? {};
  await hold(held);
  const failed = await change().then(
    () => false,
    () => true,
  );
  expect(failed).toBe(given.fails ?? false);
  // Waits, because a refused signOut rejects before the queued drop has registered the guest. The
  // comparison is exact, so isRemoved must be false wherever a case doesn't name it.
  await vi.waitFor(() =>
    expect(useAuthStore.getState()).toEqual({
      ...{ session: next, status: 'ready', errorKey: null },
      isRemoved: given.isRemoved ?? false,
    }),
  );
  expect(calls).toEqual(given.calls);
  expect(left()).toEqual(given.left);
});
