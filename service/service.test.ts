import { mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import { afterAll, beforeAll, expect, test } from 'vitest';
import WebSocket from 'ws';
import type { z } from 'zod';
import { AuthSession, LinkCodeRes, LinkedDevicesRes, RegisterStartRes } from '../src/api/contracts/auth';
import { CatalogSnapshotRes, CatalogSyncRes, EpisodesRes, MoviePage } from '../src/api/contracts/catalog';
import { EpgNowRes, EpgTableRes } from '../src/api/contracts/guide';
import { ContinueWatchingRes, HomeRes } from '../src/api/contracts/home';
import { PlaylistDto, StreamAccess } from '../src/api/contracts/playlists';
import { PersonDetailDto, SearchRes } from '../src/api/contracts/search';
import { FixtureCardDto, FixtureDetailDto, StandingRowDto } from '../src/api/contracts/sports';
import { TitleDetailDto } from '../src/api/contracts/titles';
import { HistoryListRes, PreferencesDto } from '../src/api/contracts/userData';
import { startServer } from './server';

let dataDir: string;
let server: Awaited<ReturnType<typeof startServer>>;

beforeAll(async () => {
  dataDir = mkdtempSync(join(tmpdir(), 'service-'));
  server = await startServer({ dataDir, port: 0, appDir: 'none', sample: 'small', forTests: true });
});
afterAll(async () => {
  await server.close();
  rmSync(dataDir, { recursive: true, force: true });
});

type Answer = { status: number; code?: string; body: unknown };

/** Talks to the service as one device. */
function device(deviceKey: string) {
  let token: string | undefined;
  const call = async (method: string, path: string, body?: object): Promise<Answer> => {
    const response = await fetch(`${server.url}/api/v1${path}`, {
      method,
      headers: {
        ...(token && { Authorization: `Bearer ${token}` }),
        ...(body && { 'Content-Type': 'application/json' }),
      },
      body: body && JSON.stringify(body),
    });
    const text = await response.text();
    const answer = text && JSON.parse(text);
    return { status: response.status, code: answer?.error?.code, body: answer };
  };
  /** The answer, which has to be what its contract says. */
  const get = async <Contract extends z.ZodType>(
    contract: Contract,
    path: string,
  ): Promise<z.infer<Contract>> => contract.parse((await call('GET', path)).body);
  const session = async (answer: Promise<Answer>) => {
    const parsed = AuthSession.parse((await answer).body);
    token = parsed.token;
    return parsed;
  };
  const register = () => session(call('POST', '/auth/device', { deviceKey, platform: 'androidtv' }));
  const forget = () => {
    token = undefined;
  };
  return { call, get, session, register, token: () => token, forget };
}

const newDevice = async (deviceKey: string) => {
  const made = device(deviceKey);
  await made.register();
  return made;
};

const playlistOf = async ({ get }: ReturnType<typeof device>) =>
  (await get(PlaylistDto.array(), '/playlists'))[0]!;

const lastLetter = () => {
  const outbox = join(dataDir, 'outbox');
  const text = readFileSync(join(outbox, readdirSync(outbox).sort().at(-1)!), 'utf8');
  return /code is (\d+)/.exec(text)![1]!;
};

async function signUp(from: ReturnType<typeof device>, email: string) {
  RegisterStartRes.parse(
    (await from.call('POST', '/auth/register/start', { email, password: 'long enough' })).body,
  );
  return from.session(from.call('POST', '/auth/register/verify', { email, code: lastLetter() }));
}

test('a session lasts, a lost one starts anew on the same device, a revoked one is told', async () => {
  const tv = device('sessions-tv');
  const first = await tv.register();
  expect(await tv.register()).toEqual(first);
  tv.forget();
  const second = await tv.register();
  expect(second.deviceId).toBe(first.deviceId);
  expect(second.token).not.toBe(first.token);

  const phone = await newDevice('sessions-phone');
  await signUp(phone, 'a@example.com');
  const { code } = LinkCodeRes.parse((await tv.call('POST', '/auth/link-code')).body);
  expect((await phone.call('POST', '/auth/link/claim', { code: 'WRONG1' })).code).toBe('link_code_invalid');
  expect((await phone.call('POST', '/auth/link/claim', { code })).status).toBe(204);
  expect((await tv.get(AuthSession, '/auth/session')).email).toBe('a@example.com');

  const { devices } = await phone.get(LinkedDevicesRes, '/auth/devices');
  expect(devices.map(({ current }) => current).sort()).toEqual([false, true]);
  await phone.call('POST', `/auth/devices/${second.deviceId}/unlink`);
  expect((await tv.call('GET', '/playlists')).code).toBe('session_revoked');
  expect(
    (await tv.call('POST', '/auth/device', { deviceKey: 'sessions-tv', platform: 'androidtv' })).code,
  ).toBe('session_revoked');
  tv.forget();
  expect((await tv.register()).userId).toBeNull();
});

test('signing in takes along what the device had, and wrong passwords are counted', async () => {
  const tv = await newDevice('guest-tv');
  await tv.call('POST', '/follows', { entityType: 'team', entityRef: 'f1.x', label: 'Harrow Bay' });
  await signUp(tv, 'b@example.com');
  expect((await tv.call('GET', '/follows')).body).toMatchObject({ items: [{ label: 'Harrow Bay' }] });
  expect((await tv.get(PlaylistDto.array(), '/playlists')).length).toBe(1);

  const other = await newDevice('other-tv');
  const codes: (string | undefined)[] = [];
  for (let i = 0; i < 11; i++)
    codes.push((await other.call('POST', '/auth/login', { email: 'b@example.com', password: 'guess' })).code);
  expect(codes[0]).toBe('invalid_credentials');
  expect(codes[10]).toBe('rate_limited');
});

test('nobody reads or changes what belongs to another', async () => {
  const [owner, stranger] = [await newDevice('owner-tv'), await newDevice('stranger-tv')];
  const { id } = await playlistOf(owner);
  await owner.call('POST', '/reminders', { title: 'News', fireAt: '2099-01-01T00:00:00Z' });
  const { items } = (await owner.call('GET', '/reminders')).body as { items: { id: string }[] };
  for (const [method, path] of [
    ['GET', `/playlists/${id}/stream-access`],
    ['GET', `/catalog/${id}/snapshot`],
    ['DELETE', `/playlists/${id}`],
    ['DELETE', `/reminders/${items[0]!.id}`],
  ] as const) {
    expect([path, (await stranger.call(method, path)).status]).toEqual([path, 404]);
  }
  expect((await device('nobody').call('GET', '/playlists')).code).toBe('unauthorized');
});

test('a new device gets the sample playlist, with everything that its screens ask for', async () => {
  const tv = await newDevice('catalog-tv');
  const { id } = await playlistOf(tv);
  const snapshot = await tv.get(CatalogSnapshotRes, `/catalog/${id}/snapshot`);
  if (snapshot.current) throw new Error('nothing was known before');
  const { channels, movies, series, categories, version } = snapshot;
  expect([channels.length, movies.length, series.length]).toEqual([300, 500, 60]);
  expect(new Set(categories.map((category) => category.id)).size).toBe(categories.length);
  expect(await tv.get(CatalogSnapshotRes, `/catalog/${id}/snapshot?since=${version}`)).toEqual({
    current: true,
    version,
  });
  expect((await playlistOf(tv)).contentHash).toBe(version);

  const sync = await tv.get(CatalogSyncRes, `/catalog/${id}/sync`);
  const next = await tv.get(
    MoviePage,
    `/catalog/${id}/movies?cursor=${sync.moviesPage.nextCursor}&limit=400`,
  );
  expect([...sync.moviesPage.items, ...next.items].map((movie) => movie.id)).toEqual(
    movies.map((movie) => movie.id),
  );

  const access = await tv.get(StreamAccess, `/playlists/${id}/stream-access`);
  expect(access).toMatchObject({ kind: 'xtream', username: 'sample', timeshiftUtcOffsetMinutes: 120 });
  const withGuide = channels.find(({ epgChannelId }) => epgChannelId)!;
  await expect
    .poll(async () => (await tv.get(EpgNowRes, `/catalog/${id}/epg/now?channels=${withGuide.extId}`)).missing)
    .toEqual([]);
  expect(
    (await tv.get(EpgTableRes, `/catalog/${id}/epg/table?channelExtId=${withGuide.extId}`)).entries.length,
  ).toBeGreaterThan(100);

  const movie = movies.find(({ tmdbId }) => tmdbId)!;
  const title = await tv.get(TitleDetailDto, `/title/movie/${movie.tmdbId}`);
  expect(title.availability.sources[0]?.itemId).toBe(movie.id);
  await tv.get(PersonDetailDto, `/person/${title.cast[0]!.tmdbId}`);
  await tv.get(EpisodesRes, `/catalog/${id}/series/${series[0]!.id}/episodes`);
  const found = await tv.get(
    SearchRes,
    `/search?q=${encodeURIComponent(movie.name.slice(0, 8).toUpperCase())}`,
  );
  expect(found.movies.map(({ name }) => name)).toContain(movie.name);
  await tv.get(HomeRes, '/home');
});

test('what is watched goes on later, and ends in the history under any of its names', async () => {
  const tv = await newDevice('progress-tv');
  const { id } = await playlistOf(tv);
  const { items } = await tv.get(MoviePage, `/catalog/${id}/movies?limit=50`);
  const movie = items.find(({ tmdbId }) => tmdbId)!;
  const report = (canonicalRef: string, positionSec: number, kind = 'movie') =>
    tv.call('POST', '/progress', {
      items: [{ kind, canonicalRef, positionSec, durationSec: 600, updatedAt: new Date().toISOString() }],
    });
  await report(`item:${movie.id}`, 120);
  await report(`channel:${id}:7`, 0, 'live');
  await report(`movie:${id}:${movie.extId}`, 300);
  const resumed = (await tv.get(ContinueWatchingRes, '/continue-watching')).items;
  expect(
    resumed.map(({ data }) => 'percent' in data && [data.kind, data.percent, data.playRef?.extId]),
  ).toEqual([
    ['movie', 50, movie.extId],
    ['live', 0, '7'],
  ]);

  await report(`tmdb:${movie.tmdbId}`, 545);
  expect((await tv.get(ContinueWatchingRes, '/continue-watching')).items.length).toBe(1);
  expect((await tv.get(HistoryListRes, '/history')).items.map(({ itemId }) => itemId)).toEqual([movie.id]);
  const asked = [`item:${id}:${movie.extId}`, `tmdb:${movie.tmdbId}`, 'tmdb:5'];
  expect((await tv.call('POST', '/watched/status', { refs: asked })).body).toEqual({
    watchedRefs: asked.slice(0, 2),
  });
});

test('without a PIN none is right; one that is set has to be known to be changed', async () => {
  const tv = await newDevice('pin-device');
  const preferences = await tv.get(PreferencesDto, '/preferences');
  const verify = async (pin: string) => (await tv.call('POST', '/preferences/verify-pin', { pin })).status;
  const change = async (currentPin: string, newPin: string) =>
    (await tv.call('PUT', '/preferences', { ...preferences, currentPin, newPin })).status;
  expect([await verify('0000'), await verify('')]).toEqual([403, 403]);
  expect(await change('', '1234')).toBe(204);
  expect([await verify('1234'), await verify('4321')]).toEqual([204, 403]);
  expect([await change('', '5555'), await change('1234', '5555'), await verify('5555')]).toEqual([
    403, 204, 204,
  ]);
});

test('a reminder fires over the socket and in the list', async () => {
  const tv = await newDevice('reminder-tv');
  const socket = new WebSocket(`${server.url.replace('http', 'ws')}/ws`);
  const frames: { t: string; titleKey?: string }[] = [];
  socket.on('message', (data) => {
    frames.push(JSON.parse(String(data)));
    if (frames.length === 1) socket.send(JSON.stringify({ t: 'sub', topic: 'user' }));
  });
  await new Promise((resolve) => socket.on('open', resolve));
  socket.send(JSON.stringify({ t: 'auth', token: tv.token() }));
  await tv.call('POST', '/reminders', { title: 'News', fireAt: new Date().toISOString() });
  await expect
    .poll(() => frames.map(({ t, titleKey }) => titleKey ?? t), { timeout: 3000 })
    .toEqual(['authok', 'sync:reminder.generic']);
  expect((await tv.call('GET', '/reminders')).body).toMatchObject({ items: [{ status: 'fired' }] });
  socket.close();
});

test('a match runs through all its states, and tables add up', async () => {
  const tv = await newDevice('sports-tv');
  const move = (moveMs: number) =>
    fetch(`${server.url}/test/clock`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify({ moveMs }),
    });
  const cycleMs = 12 * 60_000;
  await move(cycleMs - ((Date.now() + 0) % cycleMs)); // the quick match is about to begin
  const id = `q1.${Math.floor(server.service.now() / cycleMs)}.0`;
  const states: string[] = [];
  for (let minute = 0; minute < 10; minute++) {
    const { state } = await tv.get(FixtureDetailDto, `/sports/fixtures/${id}`);
    const isListed = (await tv.get(FixtureCardDto.array(), '/sports/live')).some(
      (fixture) => fixture.id === id,
    );
    expect(isListed).toBe(state === 'LIVE' || state === 'HT');
    if (states.at(-1) !== state) states.push(state);
    await move(60_000);
  }
  expect(states).toEqual(['NS', 'LIVE', 'HT', 'LIVE', 'FT']);
  const table = await tv.get(StandingRowDto.array(), '/sports/leagues/f1/standings');
  expect(table.reduce((sum, { gd }) => sum + gd, 0)).toBe(0);
  expect(
    table.every(
      ({ played, win, draw, loss, points }) => played === win + draw + loss && points === 3 * win + draw,
    ),
  ).toBe(true);
});

test('a plain list is taken in, keeps its ids when it changes, and its old self when it breaks', async () => {
  const station = (name: string, extra = '') =>
    `#EXTINF:-1 group-title="Music"${extra},${name}\nhttp://tv.example/${encodeURIComponent(name)}.m3u8\n`;
  const guide = `<tv><programme channel="One.it" start="20990101100000 +0000" stop="20990101110000 +0000"><title lang="it">Domani</title></programme></tv>`;
  let list = `#EXTM3U x-tvg-url="GUIDE"\n${station('One', ' tvg-id="One.it"')}${station('Two')}`;
  const host = createServer((request, response) => {
    if (request.url === '/guide') return response.end(gzipSync(guide));
    response.end(list.replace('GUIDE', `http://localhost:${(host.address() as AddressInfo).port}/guide`));
  });
  await new Promise<void>((resolve) => host.listen(0, resolve));
  const tv = await newDevice('list-device');
  await tv.call('POST', '/playlists', {
    name: 'Mine',
    type: 'm3u',
    url: `http://localhost:${(host.address() as AddressInfo).port}/`,
  });
  const mine = async () =>
    (await tv.get(PlaylistDto.array(), '/playlists')).find(({ name }) => name === 'Mine')!;
  const { id } = await mine();
  const channels = async () => {
    const snapshot = await tv.get(CatalogSnapshotRes, `/catalog/${id}/snapshot`);
    return snapshot.current ? [] : snapshot.channels;
  };
  const refresh = async (status: string) => {
    await tv.call('POST', `/playlists/${id}/refresh`);
    await expect.poll(async () => (await mine()).status, { timeout: 10_000 }).toBe(status);
  };
  const [one, two] = await channels();
  expect([one!.name, two!.name]).toEqual(['One', 'Two']);
  await expect
    .poll(
      async () => (await tv.get(EpgTableRes, `/catalog/${id}/epg/table?channelExtId=${one!.extId}`)).pending,
    )
    .toBe(false);

  list = `#EXTM3U\n${station('New')}${station('Two')}${station('One')}`;
  await refresh('ready');
  expect((await channels()).map(({ name, id: itemId }) => [name, itemId])).toEqual([
    ['New', expect.not.stringMatching(`${one!.id}|${two!.id}`)],
    ['Two', two!.id],
    ['One', one!.id],
  ]);

  list = '<html>Service unavailable</html>';
  await refresh('error');
  expect((await mine()).syncError).toBe('errors.playlist_sync_failed');
  expect((await channels()).length).toBe(3);
  host.close();
});
