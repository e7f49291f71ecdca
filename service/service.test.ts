/*
 * Exercises the service over real HTTP and sockets, mostly against one shared instance with the
 * small sample. Requests go out through fetch, node:http or a device helper, and most answers are
 * read through the contract schemas. The test about being killed starts servers of its own on
 * temporary folders, and the one about plain lists runs a small provider on localhost whose answer
 * it changes between refreshes. Where the service may still be at work in the background, the
 * tests poll until the expected state is there.
 */
import { cpSync, mkdtempSync, rmSync } from 'node:fs';
import { createServer, get, type IncomingMessage } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import { expect, onTestFinished, test, vi } from 'vitest';
import WebSocket from 'ws';
import { CatalogSnapshotRes, CatalogSyncRes, EpisodesRes, MoviePage } from '../src/api/contracts/catalog';
import { ApiError } from '../src/api/contracts/common';
import { EpgNowRes, EpgTableRes } from '../src/api/contracts/guide';
import { HomeRes } from '../src/api/contracts/home';
import { PlaylistDto, StreamAccess } from '../src/api/contracts/playlists';
import { PersonDetailDto, SearchRes } from '../src/api/contracts/search';
import { TitleDetailDto } from '../src/api/contracts/titles';
import { PreferencesDto } from '../src/api/contracts/userData';
import { startServer } from './server';
import { createDevice, testService } from './testService';

/**
 * Shared by most tests here. Those that need a device ask for one under their own key, except the
 * two that use 'catalog-tv' through sampleViewer.
 */
const { url, newDevice } = testService('small');

// The cases fail at different stages: the broken percent code before routing, the 300,000 blanks
// at the body limit of 200,000 bytes, the 1,000 brackets at the depth check. All have to end in
// the same JSON form.
test.each([
  { what: 'an address that is none', path: '/%E0%A4%A', status: 400 },
  { what: 'an operation that is none', path: '/nothing', status: 404 },
  { what: 'a name beyond all length', path: `/playlists/${'x'.repeat(200)}/refresh`, status: 414 },
  { what: 'broken JSON', path: '/auth/device', body: '{"deviceKey":', status: 400 },
  {
    what: 'JSON of nothing but brackets',
    path: '/auth/device',
    body: `{"deviceKey":"long-enough","platform":"androidtv","x":${'['.repeat(1000)}${']'.repeat(1000)}}`,
    status: 400,
  },
  { what: 'more than there is to say', path: '/auth/device', body: ' '.repeat(300_000), status: 413 },
  { what: 'a missing field', path: '/auth/device', body: '{"deviceKey":"long-enough"}', status: 400 },
  { what: 'no session', path: '/follows', body: '{}', status: 401 },
])('$what is refused in the form that the app reads', async ({ path, body = '{}', status }) => {
  const headers = { 'Content-Type': 'application/json' };
  const response = await fetch(`${url()}/api/v1${path}`, { method: 'POST', headers, body });
  expect(response.status).toBe(status);
  expect(ApiError.parse(await response.json()).error.message).toMatch(/^errors\./);
});

test('preferences may name all groups of a large library, and too many of anything are one mistake', async () => {
  const tv = await newDevice('many-groups');
  const preferences = await tv.get(PreferencesDto, '/preferences');
  const hide = (hiddenGroups: unknown[]) => tv.call('PUT', '/preferences', { ...preferences, hiddenGroups });
  // With quotes and commas these names come to about 349,000 bytes, more than the general limit of
  // 200,000, so the 204 also shows that this route takes larger bodies.
  const groups = Array.from({ length: 10_000 }, (_, i) => `playlist-of-mine:live:group-${i}`);
  expect((await hide(groups)).status).toBe(204);
  // Each of the 100,000 zeros is of the wrong type, yet the answer may list one mistake only, not
  // one per entry.
  const { error } = ApiError.parse((await hide(Array(100_000).fill(0))).body);
  expect(error.details).toHaveLength(1);
});

test('no other site can lay its own buttons over a page', async () => {
  const { headers } = await fetch(`${url()}/privacy`);
  expect(headers.get('content-security-policy')).toBe("frame-ancestors 'self'");
});

test('a socket that sends what it may not is closed, and the service goes on', async () => {
  // Too long, a subscription without signing in, and not JSON at all. Each gets a fresh socket, as
  // the one before is closed by then; if the service kept it open, the wait for 'close' would run
  // into the test's time limit.
  for (const sent of ['x'.repeat(20_000), '{"t":"sub","topic":"user"}', 'no JSON']) {
    const socket = new WebSocket(`${url().replace('http', 'ws')}/ws`);
    socket.on('open', () => socket.send(sent));
    await new Promise((resolve) => socket.on('close', resolve));
  }
  expect((await fetch(`${url()}/api/v1/health`)).status).toBe(200);
});

// The port doesn't count, as 4100 and 4101 both pass, and so do numeric addresses, which no
// website can take as its name. 'localhost.example' makes sure that the whole name is compared and
// not just its beginning.
test.each([
  { host: 'localhost:4101', status: 200 },
  { host: '192.168.1.5:4100', status: 200 },
  { host: '[::1]:4100', status: 200 },
  { host: 'rebound.example:4100', status: 421 },
  { host: 'localhost.example', status: 421 },
])('a browser that was told this is $host gets $status, on sockets as well', async ({ host, status }) => {
  const headers = { Host: host };
  // The get of node:http sends the Host header as given, so the request can claim a name other
  // than the address it goes to.
  const answer = await new Promise<IncomingMessage>((resolve) =>
    get(`${url()}/api/v1/health`, { headers }, resolve),
  );
  expect(answer.statusCode).toBe(status);
  const socket = new WebSocket(`${url().replace('http', 'ws')}/ws`, { headers });
  const isOpen = await new Promise((resolve) =>
    socket.on('open', () => resolve(true)).on('error', () => resolve(false)),
  );
  expect(isOpen).toBe(status === 200);
  socket.terminate();
});

test('a socket that never signs in is closed', async () => {
  // Faked before the silent socket is made, so a timeout that starts on connecting runs on the
  // fake clock and 10 seconds pass at once. Only these two functions are replaced; network and
  // dates go on as usual.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const [silent, known] = [new WebSocket(`${url().replace('http', 'ws')}/ws`), await newDevice('known-tv')];
  const { closed } = await known.listen('user');
  const isClosed = new Promise((resolve) => silent.on('close', () => resolve('closed')));
  await vi.advanceTimersByTimeAsync(10_000);
  vi.useRealTimers();
  expect(await isClosed).toBe('closed');
  expect(await Promise.race([closed.then(() => 'closed'), Promise.resolve('open')])).toBe('open');
});

test('killed at any moment, the service has kept all that it had answered', async () => {
  const [dataDir, leftBehind] = ['running-', 'killed-'].map((name) => mkdtempSync(join(tmpdir(), name)));
  const start = async (folder: string) => {
    const server = await startServer({ dataDir: folder, port: 0, appDir: 'none', sample: 'off' });
    onTestFinished(async () => {
      await server.close();
      rmSync(folder, { recursive: true, force: true });
    });
    return server.url;
  };
  const tv = createDevice(await start(dataDir!), 'killed-tv');
  const { token } = await tv.register();
  const answered: string[] = [];
  let kept: string[] | undefined;
  const follow = async (entityRef: string) => {
    const { status } = await tv.call('POST', '/follows', { entityType: 'team', entityRef });
    if (status === 204) answered.push(entityRef);
    // Goes on just once, when twenty follows have been answered with 204; after that kept is
    // filled and later answers leave the copy alone.
    if (answered.length < 20 || kept) return;
    // What lies on the disk now is all that a killed service leaves. Other requests are still on their way.
    kept = [...answered];
    // The copy is synchronous, so no other code on this thread runs between two files.
    cpSync(dataDir!, leftBehind!, { recursive: true });
  };
  await Promise.all(Array.from({ length: 40 }, (_, i) => follow(`${i}`)));

  const response = await fetch(`${await start(leftBehind!)}/api/v1/follows`, {
    headers: { Authorization: `Bearer ${token}` },
  });
  const { items } = (await response.json()) as { items: { entityRef: string }[] };
  // More than was kept may turn up, as a follow can be on the disk before its answer is out. None
  // of the kept ones may be missing.
  expect(items.map(({ entityRef }) => entityRef)).toEqual(expect.arrayContaining(kept!));
});

/** Two tests look at one: the second needn't wait until all is taken in again. */
async function sampleViewer() {
  const tv = await newDevice('catalog-tv');
  const { id } = await tv.firstPlaylist();
  const snapshot = await tv.get(CatalogSnapshotRes, `/catalog/${id}/snapshot`);
  // Without 'since' a full snapshot is due. The check also narrows the type, so the lists can be
  // spread into the result.
  if (snapshot.current) throw new Error('nothing was known before');
  return { tv, id, ...snapshot };
}

test('a new device gets the sample playlist, whole or page by page', async () => {
  const { tv, id, channels, movies, series, categories, version } = await sampleViewer();
  expect([channels.length, movies.length, series.length]).toEqual([300, 500, 60]);
  expect(new Set(categories.map((category) => category.id)).size).toBe(categories.length);
  // A device that names the version it already has gets only a note that it is current, and no
  // lists.
  expect(await tv.get(CatalogSnapshotRes, `/catalog/${id}/snapshot?since=${version}`)).toEqual({
    current: true,
    version,
  });
  expect((await tv.firstPlaylist()).contentHash).toBe(version);

  const sync = await tv.get(CatalogSyncRes, `/catalog/${id}/sync`);
  // A limit of 400 leaves at least 100 of the 500 movies for the first page; together the two must
  // give the snapshot's order without gaps.
  const next = await tv.get(
    MoviePage,
    `/catalog/${id}/movies?cursor=${sync.moviesPage.nextCursor}&limit=400`,
  );
  expect([...sync.moviesPage.items, ...next.items].map((movie) => movie.id)).toEqual(
    movies.map((movie) => movie.id),
  );
});

test('the sample playlist has everything that the screens ask for', async () => {
  const { tv, id, channels, movies, series } = await sampleViewer();
  const access = await tv.get(StreamAccess, `/playlists/${id}/stream-access`);
  expect(access).toMatchObject({ kind: 'xtream', username: 'sample', timeshiftUtcOffsetMinutes: 120 });
  const withGuide = channels.find(({ epgChannelId }) => epgChannelId)!;
  // The guide may still be on its way, so this asks until no channel is reported missing; only
  // then is the table below read.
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
  // The first eight characters in capitals: the search has to find a movie by part of its name,
  // whatever the case.
  const found = await tv.get(
    SearchRes,
    `/search?q=${encodeURIComponent(movie.name.slice(0, 8).toUpperCase())}`,
  );
  expect(found.movies.map(({ name }) => name)).toContain(movie.name);
  await tv.get(HomeRes, '/home');
});

test('a plain list is taken in, keeps its ids when it changes, and its old self when it breaks', async () => {
  let token = 'monday';
  const station = (name: string, extra = '') =>
    `#EXTINF:-1 group-title="Music"${extra},${name}\nhttp://tv.example/${encodeURIComponent(name)}.m3u8?token=${token}\n`;
  // Lies in 2099, so it is still to come on whatever day the test runs. Its channel 'One.it' is
  // the tvg-id that the first station carries.
  const guide = `<tv><programme channel="One.it" start="20990101100000 +0000" stop="20990101110000 +0000"><title lang="it">Domani</title></programme></tv>`;
  let list = `#EXTM3U x-tvg-url="GUIDE"\n${station('One', ' tvg-id="One.it"')}${station('Two')}`;
  const host = createServer((request, response) => {
    // Packed, though neither address nor header says so: only the bytes tell.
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
    await expect.poll(async () => (await mine()).status).toBe(status);
  };
  const [one, two] = await channels();
  expect([one!.name, two!.name]).toEqual(['One', 'Two']);
  await expect
    .poll(
      async () => (await tv.get(EpgTableRes, `/catalog/${id}/epg/table?channelExtId=${one!.extId}`)).pending,
    )
    .toBe(false);

  token = 'tuesday'; // many providers change their addresses every day
  // One and Two swap places behind a new station, all addresses carry the new token, and One loses
  // its tvg-id. Their ids must survive all of that, while New may take neither.
  list = `#EXTM3U\n${station('New')}${station('Two')}${station('One')}`;
  await refresh('ready');
  expect((await channels()).map(({ name, id: itemId }) => [name, itemId])).toEqual([
    ['New', expect.not.stringMatching(`${one!.id}|${two!.id}`)],
    ['Two', two!.id],
    ['One', one!.id],
  ]);

  // An answer with status 200 that isn't a playlist. The refresh has to end in 'error' and leave
  // the three channels of the last good one in place.
  list = '<html>Service unavailable</html>';
  await refresh('error');
  expect((await mine()).syncError).toBe('errors.playlist_sync_failed');
  expect((await channels()).length).toBe(3);
  host.close();
});
