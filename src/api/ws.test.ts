/*
 * Plays the life of the shared event socket with a fake WebSocket, fake timers and a faked page
 * visibility. Most scenarios are tables of steps: each step names an event and lists exactly what
 * the client does in response, so a step without entries demands silence. The fake socket and the
 * client's handlers write to one log, which is emptied before each step and compared at the end.
 * The remaining tests measure the waits between attempts, the report of an ended session and the
 * derivation of the socket's address. After each test all clients are released, and no socket or
 * timer may be left.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { brandInfo } from '@/brand';
import { SESSION_ENDED } from './contracts/socket';

const stored = vi.hoisted(() => ({ base: '' }));
// Storing does nothing here, so a token that a step sets lives only in the http module's memory.
vi.mock('@/native/protectedStore', () => ({ getSecret: async () => 'first', setSecret: async () => {} }));
vi.mock('@/native/keyValueStore', () => ({ keyValueStore: { get: async () => stored.base } }));

/** All that the client does with its sockets, and what its callers hear. */
let log: string[];
/**
 * In the order they were made; a refused one isn't among them.
 */
let sockets: FakeSocket[];
let isRefused: boolean;

/**
 * Does nothing by itself: opening, messages and failures come from the tests, which call the
 * handlers that the client has assigned.
 */
class FakeSocket {
  /**
   * The client compares readyState with WebSocket.OPEN, which is this class while the global is
   * stubbed.
   */
  static OPEN = 1;
  readyState = 0;
  onopen = () => {};
  onclose = (_event: Pick<CloseEvent, 'code'>) => {};
  onmessage = (_event: { data: string }) => {};
  constructor(url: string) {
    // Logged before the refusal, so that an attempt that fails shows up as well.
    log.push(`connects to ${url}`);
    if (isRefused) throw new Error('not from this page');
    sockets.push(this);
  }
  send(text: string) {
    log.push(text);
  }
  /**
   * Doesn't call onclose. A late report from a closed socket is a step of its own, which the
   * client has to ignore.
   */
  close() {
    this.readyState = 3;
    log.push('closes');
  }
}

let visibility: DocumentVisibilityState;
function show(state: DocumentVisibilityState) {
  visibility = state;
  document.dispatchEvent(new Event('visibilitychange'));
}

let http: typeof import('./http');
let ws: typeof import('./ws');
let releases: (() => void)[];

beforeEach(async () => {
  vi.useFakeTimers();
  vi.stubGlobal('WebSocket', FakeSocket);
  // The jitter is 0.2 * delay * (2 * random - 1), so 0.5 makes it 0 and the first retry comes
  // after exactly 1000 ms.
  vi.spyOn(Math, 'random').mockReturnValue(0.5); // no jitter
  vi.spyOn(document, 'visibilityState', 'get').mockImplementation(() => visibility);
  visibility = 'visible';
  stored.base = 'http://tv:4100/api/v1';
  [log, sockets, releases, isRefused] = [[], [], [], false];
  vi.resetModules();
  // Both are loaded after the same reset, so ws listens to the very http module whose setToken the
  // steps call.
  http = await import('./http');
  ws = await import('./ws');
});
afterEach(() => {
  // A step may have released a client already; a second release finds nothing to delete and does
  // nothing.
  for (const release of releases) release();
  // Has to come before the real timers return, as it counts the fake ones: a retry that outlives
  // the last client would show here.
  expect([ws.isWsLinked(), vi.getTimerCount()]).toEqual([false, 0]);
  vi.useRealTimers();
});

const last = () => sockets.at(-1)!;
const say = (frame: object) => last().onmessage({ data: JSON.stringify(frame) });
/**
 * Complete, because a frame that doesn't fit the schema is dropped whole, as the half score with
 * only an id shows.
 */
const fixture = {
  id: 'f1',
  sport: 'soccer',
  leagueName: null,
  homeTeam: 'A',
  awayTeam: 'B',
  homeLogo: null,
  awayLogo: null,
  startUtc: '2026-01-01T20:00:00Z',
  state: 'LIVE',
  minute: 7,
  scoreHome: 1,
  scoreAway: 0,
};

/**
 * Some of these return a promise, which the runner awaits before it looks at the log.
 */
const EVENTS = {
  'a client comes': () =>
    releases.push(
      ws.startWsClient({
        onReady: () => log.push('heard: ready'),
        onScore: ({ fixture }) => log.push(`heard: score of ${fixture.id}`),
      }),
    ),
  'the first client goes': () => releases[0]!(),
  'the second client goes': () => releases[1]!(),
  'scores are wanted': () => ws.setSportsLiveWanted(true),
  'scores are no longer wanted': () => ws.setSportsLiveWanted(false),
  'it opens': () => {
    // Set before onopen, since the client sends nothing on a socket that isn't open and the auth
    // message would be lost.
    last().readyState = 1;
    last().onopen();
  },
  'it is accepted': () => say({ t: 'authok' }),
  'it fails': () => last().onclose({ code: 1006 }),
  'the first one fails': () => sockets[0]!.onclose({ code: 1006 }),
  'the first one opens': () => sockets[0]!.onopen(),
  'a score comes': () => say({ t: 'score', fixture }),
  'half a score comes': () => say({ t: 'score', fixture: { id: 'f1' } }),
  'noise comes': () => last().onmessage({ data: '<html>' }),
  'sockets are refused': () => {
    isRefused = true;
  },
  'sockets are allowed': () => {
    isRefused = false;
  },
  'the app goes back': () => show('hidden'),
  'the app comes to the front': () => show('visible'),
  'the token is set again': () => http.setToken('first'),
  'another token comes': () => http.setToken('second'),
  'the token goes': () => http.setToken(null),
  'a second passes': () => vi.advanceTimersByTimeAsync(1000),
  'an hour passes': () => vi.advanceTimersByTimeAsync(3_600_000),
};
type Step = [event: keyof typeof EVENTS, ...calls: string[]];

const CONNECTS = 'connects to ws://tv:4100/ws';
const AUTH = '{"t":"auth","token":"first"}';
const USER = '{"t":"sub","topic":"user"}';
const SCORES = '{"t":"sub","topic":"sports:live"}';
const NO_SCORES = '{"t":"unsub","topic":"sports:live"}';

// Some silent steps are there to catch late effects. After another token has replaced the first
// socket, that one fails and a second passes: had its failure counted, a retry would connect again
// after 1000 ms. In the background an hour passes for the same reason.
test.each<{ name: string; steps: Step[] }>([
  {
    name: 'it says who it is, then what it wants, and passes on what is whole',
    steps: [
      ['scores are wanted'],
      ['a client comes', CONNECTS],
      ['it opens', AUTH],
      ['it is accepted', USER, SCORES, 'heard: ready'],
      ['a score comes', 'heard: score of f1'],
      ['half a score comes'],
      ['noise comes'],
      ['scores are no longer wanted', NO_SCORES],
      ['scores are wanted', SCORES],
      ['scores are wanted'],
    ],
  },
  {
    name: 'all clients share one socket, which goes with the last of them',
    steps: [
      ['a client comes', CONNECTS],
      ['a client comes'],
      ['the first client goes'],
      ['the first client goes'],
      ['it opens', AUTH],
      ['it is accepted', USER, 'heard: ready'],
      ['the second client goes', 'closes'],
      ['the app comes to the front'],
      ['another token comes'],
    ],
  },
  {
    name: 'in the background there is no socket, and none is tried for',
    steps: [
      ['a client comes', CONNECTS],
      ['the app goes back', 'closes'],
      ['the first one opens'],
      ['the first one fails'],
      ['an hour passes'],
      ['the app comes to the front', CONNECTS],
      ['it fails'],
      ['the app goes back'],
      ['an hour passes'],
      ['the app comes to the front', CONNECTS],
    ],
  },
  {
    name: 'another session gets another socket, the same one keeps its own',
    steps: [
      ['a client comes', CONNECTS],
      ['it opens', AUTH],
      ['the token is set again'],
      ['another token comes', 'closes', CONNECTS],
      ['the first one fails'],
      ['a second passes'],
      ['it opens', '{"t":"auth","token":"second"}'],
      ['the token goes', 'closes'],
      ['an hour passes'],
      ['another token comes', CONNECTS],
    ],
  },
  {
    name: 'a socket that may not even be made is tried again',
    steps: [
      ['sockets are refused'],
      ['a client comes', CONNECTS],
      ['sockets are allowed'],
      ['a second passes', CONNECTS],
      ['it opens', AUTH],
    ],
  },
])('$name', async ({ steps }) => {
  const seen: string[][] = [];
  for (const [event] of steps) {
    log = [];
    await EVENTS[event]();
    // Lets the pending reads of token and address finish, after which the socket is made. Moving
    // the clock by 0 doesn't bring on a retry, which waits at least 250 ms.
    await vi.advanceTimersByTimeAsync(0);
    seen.push([event, ...log]);
  }
  expect(seen).toEqual(steps);
});

test('each failure waits longer, until the service accepts the session again', async () => {
  releases.push(ws.startWsClient({}));
  await vi.advanceTimersByTimeAsync(0);
  const waited = async () => {
    const [count, failedAt] = [sockets.length, Date.now()];
    last().onclose({ code: 1006 });
    // Runs timer after timer until a new socket exists. Date.now is faked too, so the difference
    // is the wait that the client chose.
    while (sockets.length === count) await vi.advanceTimersToNextTimerAsync();
    return Date.now() - failedAt;
  };
  const delays: number[] = [];
  for (let i = 0; i < 8; i++) delays.push(await waited());
  // 1000 * 2 ** attempts: the seventh would be 64,000 and is cut to 60,000, as are those after it.
  expect(delays).toEqual([1000, 2000, 4000, 8000, 16_000, 32_000, 60_000, 60_000]);
  say({ t: 'authok' });
  // The lowest jitter: 1000 + 0.2 * 1000 * -1 = 800. It also shows that the acceptance has set the
  // count of failures back to 0.
  vi.mocked(Math.random).mockReturnValue(0);
  expect(await waited()).toBe(800);
});

test('a socket that the service refuses tells that the session has ended, one that breaks off does not', async () => {
  const onSessionEnded = vi.fn();
  releases.push(ws.startWsClient({ onSessionEnded }));
  await vi.advanceTimersByTimeAsync(0);
  last().onclose({ code: 1006 });
  // The retry after the first failure makes a second socket, and that is the one closed next.
  await vi.advanceTimersByTimeAsync(1000);
  expect(onSessionEnded).not.toHaveBeenCalled();
  last().onclose({ code: SESSION_ENDED });
  expect(onSessionEnded).toHaveBeenCalledOnce();
});

// The scheme is matched in either case, and its "s" decides between ws and wss. An address without
// a scheme doesn't match, so the brand's own domain is used over wss.
test.each([
  ['HTTP://tv:4100/api/v1', 'ws://tv:4100/ws'],
  ['HTTPS://tv.example/api/v1', 'wss://tv.example/ws'],
  ['tv.example', `wss://${brandInfo.domain}/ws`],
])('the socket of %s is at %s', async (base, url) => {
  // Set before the client starts, because http reads the address once and keeps it.
  stored.base = base;
  releases.push(ws.startWsClient({}));
  await vi.advanceTimersByTimeAsync(0);
  expect(log).toEqual([`connects to ${url}`]);
});
