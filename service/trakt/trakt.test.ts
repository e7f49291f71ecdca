import { readdirSync, readFileSync } from 'node:fs';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { join } from 'node:path';
import { text } from 'node:stream/consumers';
import { beforeEach, expect, test, vi } from 'vitest';
import { HomeRes } from '../../src/api/contracts/home';
import {
  TraktDeviceCodeDto,
  TraktPollDto,
  TraktStatusDto,
  TraktWatchlistDto,
} from '../../src/api/contracts/integrations';
import { HistoryListRes } from '../../src/api/contracts/userData';
import { newSubscriber, testProvider } from '../library/testProvider';
import { type TestDevice, testService } from '../testService';
import { testStandIn } from '../testStandIn';
import { askAs } from './account';
import { tryKey } from './askTrakt';
import { historyOf } from './names';
import { syncWhatWaits } from './sync';
import { listedOf } from './watchlist';

type Heard = { path: string; body: Record<string, unknown> };

/** What Trakt has been told or asked, in order. */
let heard: Heard[] = [];
/**
 * The one token that `signedIn` accepts at the moment. Setting it to something else ends the
 * link's token early.
 */
let accessToken = 'access-1';
let refreshToken = 'refresh-1';
let changes = 0;

/**
 * Notes the request before answering, with `{}` for one without a body. A string goes out as it
 * is, so that a test can send something that isn't JSON.
 */
const answer =
  (status: number, body: unknown = {}) =>
  async (response: ServerResponse, request: IncomingMessage) => {
    const sent = await text(request);
    heard.push({ path: request.url!, body: sent ? JSON.parse(sent) : {} });
    response.statusCode = status;
    response.end(typeof body === 'string' ? body : JSON.stringify(body));
  };

/** For those who are signed in there. */
const signedIn =
  (body: unknown, status = 200) =>
  (response: ServerResponse, request: IncomingMessage) =>
    request.headers.authorization === `Bearer ${accessToken}`
      ? answer(status, body)(response, request)
      : answer(401)(response, request);

/**
 * Tokens last seven days, which the test of renewal relies on when it moves the clock by six and a
 * half.
 */
const tokens = () => ({ access_token: accessToken, refresh_token: refreshToken, expires_in: 7 * 86_400 });

/**
 * Has the same TMDB id as the film in the provider's list below, so it can be played here once
 * that list is added.
 */
const LOW_TIDE = { title: 'Low Tide', year: 2024, ids: { trakt: 12, imdb: 'tt0000012', tmdb: 7012 } };
const LOST_FILM = { title: 'Lost Film', year: null, ids: { trakt: 13, tmdb: 7099 } };
const HARBOUR = { title: 'Harbour Lights', year: 2021, ids: { trakt: 11, tmdb: 7001 } };

/**
 * Answers are found by the path without its query, so one entry serves a list whatever page or
 * limit is asked for. They carry no page count, and reading stops after the first page.
 */
const standIn = testStandIn(
  ({ pathname }) => pathname,
  () => ({
    '/oauth/device/code': answer(200, {
      device_code: 'device-secret',
      user_code: '5055CC52',
      verification_url: 'https://auth.trakt.tv/activate',
      expires_in: 600,
      interval: 5,
    }),
    '/oauth/device/token': (response: ServerResponse, request: IncomingMessage) =>
      answer(200, tokens())(response, request),
    '/oauth/token': async (response: ServerResponse, request: IncomingMessage) => {
      // A request's body can be read only once, so this answer reads and notes it by itself
      // instead of going through `answer`.
      const { refresh_token, redirect_uri } = JSON.parse(await text(request));
      heard.push({ path: request.url!, body: { refresh_token, redirect_uri } });
      // A refresh token works once: after the first use another one is expected, and a second
      // renewal with the old one would fail.
      if (refresh_token !== refreshToken) {
        response.statusCode = 400;
        return response.end('{"error":"invalid_grant"}');
      }
      // Each renewal adds a `+` to both, so `refresh-1+` in a request shows that it is the second
      // one.
      [accessToken, refreshToken] = [`${accessToken}+`, `${refreshToken}+`];
      response.end(JSON.stringify(tokens()));
    },
    '/oauth/revoke': answer(200),
    '/users/settings': signedIn({ user: { username: 'ada' } }),
    '/sync/last_activities': (response: ServerResponse, request: IncomingMessage) => {
      // With no changes the day is 2026-09-01, after one change 2026-09-02. The day keeps its two
      // digits for up to eight changes.
      const at = `2026-09-0${changes + 1}T10:00:00.000Z`;
      const times = { watched_at: at, paused_at: at };
      // All the names share one time, so a single change makes a sync read every list again.
      signedIn({ all: at, movies: times, episodes: times, watchlist: { updated_at: at } })(response, request);
    },
    '/sync/watchlist/movies/rank/asc': signedIn([]),
    '/sync/watchlist/shows/rank/asc': signedIn([]),
    '/sync/watched/movies': signedIn([]),
    '/sync/watched/shows': signedIn([]),
    '/sync/playback/movies': signedIn([]),
    '/sync/playback/episodes': signedIn([]),
    '/sync/history': signedIn({ added: {} }, 201),
    '/sync/history/remove': signedIn({ deleted: {} }),
    '/scrobble/start': signedIn({ action: 'start' }, 201),
    '/scrobble/stop': signedIn({ action: 'scrobble' }, 201),
    // TMDB's, which knows what the lists don't have.
    '/tv/7001': { id: 7001, name: 'Harbour Lights', poster_path: '/harbour.jpg' },
  }),
);

const provider = testProvider();
const { url, dataDir, inside, moveClock, now, signUp } = testService('off', () => ({
  trakt: {
    ...{ url: standIn.url(), signInUrl: standIn.url(), redirectUri: 'https://home.example/trakt' },
    ...{ clientId: 'app-id', clientSecret: 'app-secret' },
  },
  titles: { url: standIn.url(), key: 'titles-key' },
}));

// Tests change the tokens, the activity times and what was heard, so each begins with fresh ones.
beforeEach(() => {
  heard = [];
  [accessToken, refreshToken, changes] = ['access-1', 'refresh-1', 0];
  provider.answers.get_vod_streams = [
    { stream_id: 15, name: 'Low Tide', tmdb: 7012, container_extension: 'mkv' },
  ];
});

/**
 * Compares the whole address with its query, so it finds requests that have none, such as those
 * that send something.
 */
const told = (path: string) => heard.filter((entry) => entry.path === path).map(({ body }) => body);
const status = (tv: TestDevice) => tv.get(TraktStatusDto, '/integrations/trakt/status');
/**
 * One ref is asked for, so one in the answer means that it is watched.
 */
const isWatched = async (tv: TestDevice, ref: string) => {
  const { body } = await tv.call('POST', '/watched/status', { refs: [ref] });
  return (body as { watchedRefs: string[] }).watchedRefs.length === 1;
};
const mark = (tv: TestDevice, canonicalRef: string, watched = true) =>
  tv.call('PUT', '/watched', { kind: 'movie', canonicalRef, watched });
const sync = (tv: TestDevice) => tv.call('POST', '/integrations/trakt/sync');
/**
 * The film lasts 6000 seconds, here and in `scrobble`, so 60 seconds are one percent.
 */
const report = (tv: TestDevice, positionSec: number, updatedAt: string) =>
  tv.call('POST', '/progress', {
    items: [{ kind: 'movie', canonicalRef: 'tmdb:7012', positionSec, durationSec: 6000, updatedAt }],
  });
const scrobble = (tv: TestDevice, action: string, positionSec: number) =>
  tv.call('POST', '/integrations/trakt/scrobble', {
    action,
    kind: 'movie',
    canonicalRef: 'tmdb:7012',
    positionSec,
    durationSec: 6000,
  });

/**
 * Each caller gives a name of its own, because it becomes the address of a new account.
 */
async function viewer(name: string) {
  const tv = await newSubscriber(url(), provider.url(), `trakt-${name}`);
  const { userId } = await signUp(tv, `${name}@example.com`);
  /** One that TMDB knows, in a list of their own. */
  const addFilm = async () => tv.channels(await tv.addAccount()); // answered once it is taken in
  return { ...tv, owner: `user:${userId}` as const, addFilm };
}

async function startLinking(tv: TestDevice) {
  const code = TraktDeviceCodeDto.parse((await tv.call('POST', '/integrations/trakt/device-code')).body);
  const poll = async () =>
    TraktPollDto.parse(
      (await tv.call('POST', `/integrations/trakt/device-code/${code.attemptId}/poll`)).body,
    );
  return { code, poll };
}

async function linked(name: string) {
  const tv = await viewer(name);
  const { poll } = await startLinking(tv);
  expect(await poll()).toEqual({ status: 'connected', username: 'ada' });
  // The first sync runs behind the answer to the poll. Waiting for it keeps its requests from
  // mixing with those that a test is about.
  await expect.poll(async () => (await status(tv)).initialSyncComplete).toBe(true);
  return tv;
}

test('an account is linked by a code, and brings its marks, places and watchlist', async () => {
  const tv = await viewer('linking');
  await tv.addFilm();
  // Older than the pause that Trakt reports below, so the place there is taken: 50 percent of 6000
  // seconds is the 3000 expected further down.
  await report(tv, 600, '2026-01-01T00:00:00Z');
  standIn.answers['/sync/watchlist/movies/rank/asc'] = signedIn([
    { rank: 1, id: 88, listed_at: '2026-09-01T10:00:00.000Z', type: 'movie', movie: LOW_TIDE },
    { rank: 1, id: 87, listed_at: '2026-09-01T10:00:00.000Z', type: 'movie', movie: LOST_FILM },
  ]);
  // TMDB fails for this film, which must stay in the watchlist all the same, only without a card.
  standIn.answers['/movie/7099'] = answer(500);
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  standIn.answers['/sync/watchlist/shows/rank/asc'] = signedIn([
    { rank: 1, id: 89, listed_at: '2026-09-01T10:00:00.000Z', type: 'show', show: HARBOUR },
  ]);
  standIn.answers['/sync/watched/shows'] = signedIn([
    {
      show: HARBOUR,
      seasons: [
        { number: 1, episodes: [{ number: 3, plays: 2, last_watched_at: '2026-08-01T20:00:00.000Z' }] },
      ],
    },
  ]);
  standIn.answers['/sync/playback/movies'] = signedIn([
    { id: 1, progress: 50, paused_at: '2026-09-01T10:00:00.000Z', type: 'movie', movie: LOW_TIDE },
  ]);

  const { code, poll } = await startLinking(tv);
  // The app gets the code to be typed in, not the one that is exchanged for a token.
  expect(JSON.stringify(code)).not.toContain('device-secret');
  standIn.answers['/oauth/device/token'] = answer(400);
  expect(await poll()).toEqual({ status: 'pending' });
  // This poll comes before the five seconds are over, so it is answered without asking Trakt, and
  // just one request has arrived.
  expect(await poll()).toMatchObject({ status: 'pending', retryAfterSec: 5 });
  expect(told('/oauth/device/token')).toHaveLength(1);
  // Exactly the interval is enough, since only an earlier poll is turned away.
  await moveClock(5000);
  standIn.answers['/oauth/device/token'] = answer(200, tokens());
  expect(await poll()).toEqual({ status: 'connected', username: 'ada' });
  await expect.poll(async () => (await status(tv)).initialSyncComplete).toBe(true);

  const wanted = async () => (await tv.get(TraktWatchlistDto, '/integrations/trakt/watchlist')).items;
  const posterUrl = 'https://image.tmdb.org/t/p/w500/harbour.jpg';
  // Ranks are counted anew across both lists: the films come first, though all three had rank 1 in
  // their own list.
  await expect.poll(wanted).toMatchObject([
    { rank: 1, kind: 'movie', playable: true, card: { type: 'movie' } },
    { rank: 2, kind: 'movie', playable: false, card: null },
    { rank: 3, kind: 'series', playable: false, card: { type: 'tmdbSeries', data: { posterUrl } } },
  ]);
  warn.mockRestore();
  const shelf = (await tv.get(HomeRes, '/home')).shelves.find(({ id }) => id === 'trakt_watchlist');
  // The shelf shows just the film that can be played here.
  expect(shelf?.items).toMatchObject([{ type: 'movie', data: { tmdbId: 7012 } }]);
  expect(await isWatched(tv, 'tmdbep:7001:1:3')).toBe(true);
  expect((await tv.get(HistoryListRes, '/history')).items).toMatchObject([
    { title: 'Harbour Lights', source: 'trakt', watchedAt: '2026-08-01T20:00:00.000Z', tmdbId: 7001 },
  ]);
  expect((await tv.call('GET', '/continue-watching')).body).toMatchObject({
    items: [{ data: { positionSec: 3000 } }],
  });
  expect(told('/sync/history')).toEqual([]); // none of it goes back
});

test('what is watched or marked here arrives there once, and goes when it is unmarked', async () => {
  const tv = await viewer('sending');
  // Nothing is noted for Trakt without an account. The first sync finds this mark by comparing
  // what is watched with what has been noted.
  await mark(tv, 'tmdb:5'); // before there was a link
  const { poll } = await startLinking(tv);
  await poll();
  await expect.poll(() => told('/sync/history')).toMatchObject([{ movies: [{ ids: { tmdb: 5 } }] }]);

  // 5900 of 6000 seconds is 98.33 percent, far enough for the stop below to count as watched.
  await report(tv, 5900, new Date(now()).toISOString());
  // A film whose progress changed within the last three hours isn't noted as a missing mark, so
  // this sync leaves it to the stop that is still to come.
  await sync(tv); // by another device, before the end
  await scrobble(tv, 'stop', 5900);
  await expect
    .poll(() => told('/scrobble/stop'))
    .toEqual([{ movie: { ids: { tmdb: 7012 } }, progress: 98.33 }]);
  // A day later those three hours no longer hold anything back. The stop has noted the film as
  // `both`, and that alone keeps it from being sent as another play.
  await moveClock(86_400_000);
  await sync(tv);
  expect(told('/sync/history')).toHaveLength(1);

  await mark(tv, 'tmdb:6');
  await expect.poll(() => told('/sync/history')).toHaveLength(2);
  // The mark has arrived there, so taking it away turns its note into `remove`, which is sent
  // without waiting for a sync.
  await mark(tv, 'tmdb:6', false);
  await expect.poll(() => told('/sync/history/remove')).toMatchObject([{ movies: [{ ids: { tmdb: 6 } }] }]);
});

test('a mark taken away here stays away, whatever Trakt still lists', async () => {
  const tv = await linked('unmarking');
  standIn.answers['/sync/watched/movies'] = signedIn([
    { plays: 1, last_watched_at: '2026-09-01T10:00:00.000Z', movie: LOW_TIDE },
    {
      plays: 1,
      last_watched_at: '2026-09-01T10:00:00.000Z',
      movie: { title: 'Unknown', ids: { trakt: 9, tmdb: null } },
    },
  ]);
  // One entry can be imported; the other has no TMDB id and is dropped.
  changes += 1;
  expect((await sync(tv)).body).toMatchObject({ watchedImported: 1, progressImported: 0 });
  expect(await isWatched(tv, 'tmdb:7012')).toBe(true);
  // The connection breaks, so the removal stays noted as still to be told.
  standIn.answers['/sync/history/remove'] = (response: ServerResponse) => response.destroy();
  vi.spyOn(console, 'warn').mockImplementationOnce(() => {});
  await mark(tv, 'tmdb:7012', false);
  changes += 1;
  // Removals are sent before anything is read. As that fails again, the sync ends before the list
  // that still has the film could bring it back.
  expect(await sync(tv)).toMatchObject({ status: 502 });
  expect(await isWatched(tv, 'tmdb:7012')).toBe(false);
});

test('only a place that was reached elsewhere, and later, is taken over', async () => {
  const tv = await linked('places');
  await tv.addFilm();
  // Puts a single place at Trakt, as many milliseconds from now as given, and syncs. The step in
  // `changes` is needed for the place to be read at all.
  const pausedThere = async (progress: number, ms: number) => {
    const paused_at = new Date(now() + ms).toISOString();
    standIn.answers['/sync/playback/movies'] = signedIn([{ id: 1, progress, paused_at, movie: LOW_TIDE }]);
    changes += 1;
    return (await sync(tv)).body;
  };
  const stopHere = (positionSec: number) => report(tv, positionSec, new Date(now()).toISOString());
  await stopHere(3000);
  // 50.4 percent is 3024 seconds, only 24 away from 3000 and within the 60 that pass for rounding.
  expect(await pausedThere(50.4, 1000)).toMatchObject({ progressImported: 0 }); // told from here
  // Far enough away, at 1200 seconds, but paused a minute before the place known here.
  expect(await pausedThere(20, -60_000)).toMatchObject({ progressImported: 0 });
  // 3600 seconds is 600 away, and the pause is later than the stop here, so both conditions are
  // met.
  expect(await pausedThere(60, 2000)).toMatchObject({ progressImported: 1 });
  expect((await tv.call('GET', '/continue-watching')).body).toMatchObject({
    items: [{ data: { positionSec: 3600 } }],
  });
});

test('what is played while Trakt is away arrives later', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const tv = await linked('queue');
  // The start can't be delivered and stays the oldest in the queue. The stop has to wait behind
  // it, or Trakt would hear of the two in the wrong order.
  standIn.answers['/scrobble/start'] = answer(503);
  for (const [action, at] of [
    ['start', 0],
    ['stop', 3000],
  ] as const)
    expect(await scrobble(tv, action, at)).toMatchObject({ status: 204 });
  // Each scrobble sets off a try of its own, and both begin with the same start.
  await expect.poll(() => told('/scrobble/start')).toHaveLength(2); // tried for each of them
  expect(told('/scrobble/stop')).toEqual([]);
  // A conflict means that there is nothing more to tell, so the start leaves the queue and the
  // stop follows.
  standIn.answers['/scrobble/start'] = answer(409); // heard it already
  await sync(tv);
  expect(told('/scrobble/stop')).toMatchObject([{ progress: 50 }]);
  warn.mockRestore();
});

test('a mark whose arrival is unknown is looked for there before it is sent again', async () => {
  vi.spyOn(console, 'warn').mockImplementationOnce(() => {});
  const tv = await linked('unsure');
  // Trakt takes the mark and lists it from now on, but the connection breaks before it can say so.
  // Here the mark is still noted as `add`.
  standIn.answers['/sync/history'] = (response: ServerResponse, request: IncomingMessage) => {
    heard.push({ path: request.url!, body: {} });
    const last_watched_at = new Date(now()).toISOString();
    standIn.answers['/sync/watched/movies'] = signedIn([{ plays: 1, last_watched_at, movie: LOW_TIDE }]);
    changes += 1;
    response.destroy();
  };
  await mark(tv, 'tmdb:7012');
  await expect.poll(() => told('/sync/history')).toHaveLength(1);
  const { lastSyncedAt } = await status(tv);
  await moveClock(60_000);
  // Called directly instead of waiting for the timer. The sync reads the list first, finds the
  // film there and notes it as `both`, so nothing is left to be sent.
  syncWhatWaits(inside());
  await expect.poll(async () => (await status(tv)).lastSyncedAt).not.toBe(lastSyncedAt);
  expect(told('/sync/history')).toHaveLength(1);
});

test('a token that ends is renewed once, however many ask at the same time', async () => {
  const tv = await linked('renewal');
  // Forgets what linking has sent, so that only the requests from here on are counted.
  heard = [];
  await moveClock(6.5 * 86_400_000);
  const ask = () => askAs(inside(), tv.owner, '/users/settings');
  // Five callers need a token at once. A second renewal with `refresh-1` would be refused, so they
  // have to share one.
  await Promise.all([ask(), ask(), status(tv), sync(tv), mark(tv, 'tmdb:8')]);
  await expect.poll(() => told('/sync/history')).toHaveLength(1);
  const redirect_uri = 'https://home.example/trakt';
  expect(told('/oauth/token')).toEqual([{ refresh_token: 'refresh-1', redirect_uri }]);
  // The token held here is now `access-1+`, which gets a 401 long before its time. All four must
  // still end well, after one more renewal.
  accessToken = 'another'; // this one ended early
  const answers = await Promise.all([ask(), ask(), ask(), sync(tv)]);
  expect(answers.map(({ status: code }) => code)).toEqual([200, 200, 200, 200]);
  expect(told('/oauth/token')).toMatchObject([
    { refresh_token: 'refresh-1' },
    { refresh_token: 'refresh-1+' },
  ]);
});

test.each([400, 401])('who was shut out there, by a %i, is linked no more', async (refusal) => {
  const tv = await linked(`shut-out-${refusal}`);
  // The token is refused, and so is the attempt to renew it, which leaves no way back but linking
  // again.
  accessToken = 'gone';
  standIn.answers['/oauth/token'] = answer(refusal, { error: 'invalid_grant' });
  expect(await sync(tv)).toMatchObject({ status: 409, code: 'integration_not_connected' });
  expect(await status(tv)).toMatchObject({ available: true, connected: false });
});

test('a sync starts behind a question for the status, every five minutes', async () => {
  const tv = await linked('status');
  const { lastSyncedAt } = await status(tv);
  await moveClock(300_000);
  // The answer still has the old time, since the question doesn't wait for the sync that it
  // starts.
  expect((await status(tv)).lastSyncedAt).toBe(lastSyncedAt);
  await expect.poll(async () => (await status(tv)).lastSyncedAt).not.toBe(lastSyncedAt);
});

test('nothing is left of a link, here or there, when it or the account goes', async () => {
  // The link can be ended by itself, or go along with the account that it belongs to.
  const leavings: ((tv: TestDevice) => Promise<unknown>)[] = [
    (tv) => tv.call('DELETE', '/integrations/trakt'),
    (tv) => tv.session(tv.call('POST', '/auth/account/delete', { password: 'long enough' })),
  ];
  for (const [i, leave] of leavings.entries()) {
    const tv = await linked(`leaving-${i}`);
    await mark(tv, 'tmdb:9');
    heard = [];
    await leave(tv);
    // The token is given back behind the answer, so the request may arrive a little later.
    await expect
      .poll(() => told('/oauth/revoke'))
      .toMatchObject([{ token: 'access-1', client_secret: 'app-secret' }]);
    expect(await status(tv)).toMatchObject({ connected: false });
  }
  for (const table of ['traktMarks', 'traktWatchlists']) {
    const owners = inside().db.prepare(`select distinct owner from ${table}`).pluck().all();
    const links = inside().db.prepare('select owner from links').pluck().all();
    // Other tests leave links of their own, so the tables needn't be empty: it is enough that each
    // owner in them still has a link.
    expect(links).toEqual(expect.arrayContaining(owners));
  }
});

test('each end of a code has its name, and only an account can be linked', async () => {
  const guest = await newSubscriber(url(), provider.url(), 'trakt-guest');
  expect(await guest.call('POST', '/integrations/trakt/device-code')).toMatchObject({
    code: 'account_required',
  });
  const tv = await viewer('codes');
  for (const [there, ours] of [
    [418, 'denied'],
    [404, 'expired'],
    [409, 'expired'],
    [410, 'expired'],
    [429, 'pending'],
  ] as const) {
    // Apart from 429, these answers end the attempt, so each one gets a new code.
    const { poll } = await startLinking(tv);
    standIn.answers['/oauth/device/token'] = answer(there);
    const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
    expect(await poll()).toMatchObject({ status: ours });
    warn.mockRestore();
  }
  await moveClock(60_000);
  // A key of one's own serves only those whom its owner has invited.
  standIn.answers['/oauth/device/token'] = answer(200, tokens());
  // The code is exchanged and an account is linked for a moment. The refusal of the settings then
  // undoes it, hence the last look at the status.
  standIn.answers['/users/settings'] = answer(403);
  expect(await (await startLinking(tv)).poll()).toEqual({ status: 'denied' });
  expect(await status(tv)).toMatchObject({ connected: false });
});

test('troubles there leave the link, and no secret in a log or in the data', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const tv = await linked('troubles');
  // Each of these answers the question that a sync reads first. The last two arrive as a success,
  // and fail only because of what is in them.
  for (const [there, code] of [
    [answer(403), 'integration_unavailable'],
    [answer(423), 'integration_upstream'],
    [answer(500), 'integration_upstream'],
    [answer(200, '<html>'), 'integration_upstream'],
    [answer(200, ''), 'integration_upstream'],
  ] as const) {
    standIn.answers['/sync/last_activities'] = there;
    expect(await sync(tv)).toMatchObject({ code });
  }
  expect(await status(tv)).toMatchObject({ connected: true, username: 'ada' });
  // One warning for each answer, in the order above, and none of them repeats what Trakt has sent.
  expect(warn.mock.calls.flat()).toEqual([
    'Trakt refuses its key',
    'Trakt answers 423',
    'Trakt answers 500',
    'Trakt answers with something else than data',
    'Trakt answers with nothing',
  ]);
  const secrets = ['access-1', 'refresh-1', 'app-secret', 'device-secret'];
  expect(secrets.filter((secret) => warn.mock.calls.flat().join().includes(secret))).toEqual([]);
  // Moves everything from the write-ahead log into the database file, so that the search below
  // sees what was written last.
  inside().db.pragma('wal_checkpoint(truncate)');
  for (const name of readdirSync(dataDir()).filter((file) => file.includes('.db'))) {
    // In latin1 every byte is one character, so the text can be searched though the file is
    // binary.
    const bytes = readFileSync(join(dataDir(), name), 'latin1');
    // The name is compared along with the result, so that a failure tells which file it was.
    expect([name, secrets.filter((secret) => bytes.includes(secret))]).toEqual([name, []]);
  }
  warn.mockRestore();
});

test('the key is known to work, or not', async () => {
  expect(await tryKey(inside())).toBe(true);
  // The answer is replaced for the same key, so the two results differ only by what Trakt says.
  standIn.answers['/oauth/device/code'] = answer(403);
  expect(await tryKey(inside())).toBe(false);
});

test('marks are told by season and show, and invented titles not at all', () => {
  const at = Date.parse('2026-09-01T10:00:00Z');
  // The first three belong to a film and to one season of a show, the fourth to the show's next
  // season. The last two are an episode without a TMDB id and an invented title, and both have to
  // vanish.
  const marks = [
    'tmdb:7012',
    'tmdbep:7001:1:3',
    'tmdbep:7001:1:4',
    'tmdbep:7001:2:1',
    'item:a:1:1',
    'tmdb:900000001',
  ];
  // Only the first mark has a time. For the others `watched_at` is left out rather than sent as
  // null.
  expect(historyOf(marks.map((ref, i) => ({ ref, watchedAt: i === 0 ? at : null })))).toEqual({
    movies: [{ ids: { tmdb: 7012 }, watched_at: '2026-09-01T10:00:00.000Z' }],
    shows: [
      {
        ids: { tmdb: 7001 },
        seasons: [
          { number: 1, episodes: [{ number: 3 }, { number: 4 }] },
          { number: 2, episodes: [{ number: 1 }] },
        ],
      },
    ],
  });
});

test('a watchlist keeps its order, and loses what is broken', () => {
  const entry = (id: number, rank: number, title: object) => ({
    id,
    rank,
    listed_at: '2026-09-01T10:00:00.000Z',
    ...title,
  });
  // Two entries claim rank 1 and keep the order in which they came. The film without a TMDB id
  // stays, with null for it, while the one without a title and the null entry are dropped.
  const listed = listedOf([
    entry(1, 2, { movie: LOW_TIDE }),
    entry(2, 1, { movie: { ...LOW_TIDE, ids: { trakt: 3, tmdb: null } } }),
    entry(3, 1, { show: HARBOUR }),
    entry(4, 3, { movie: { title: null } }),
    null,
  ]);
  // The ranks 1, 1 and 2 become 1, 2 and 3, so they are without doubles or gaps.
  expect(listed.map(({ id, rank, tmdbId }) => [id, rank, tmdbId])).toEqual([
    ['2', 1, null],
    ['3', 2, 7001],
    ['1', 3, 7012],
  ]);
});
