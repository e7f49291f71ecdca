/*
 * Runs a whole server on a temporary folder and talks to it over HTTP as a device would, with a
 * made-up provider on the other side. What the provider says is held in answers, by path or
 * action, and a test changes it before it adds or refreshes a playlist; a function there writes
 * the response itself. All tests share one server and its databases, so each takes a device key of
 * its own, and work that goes on after a response is polled for.
 */
import { mkdtempSync, readdirSync, rmSync, truncateSync } from 'node:fs';
import type { ServerResponse } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import sharp from 'sharp';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { EpisodesRes } from '../../src/api/contracts/catalog';
import { EpgNowAllRes, EpgNowRes, EpgWindowRes } from '../../src/api/contracts/guide';
import { ContinueWatchingRes, HomeRes } from '../../src/api/contracts/home';
import { type PlaylistDto, StreamAccess } from '../../src/api/contracts/playlists';
import { SearchRes } from '../../src/api/contracts/search';
import { PreferencesDto } from '../../src/api/contracts/userData';
import { startServer } from '../server';
import { whenFree } from './library';
import { newSubscriber, testProvider } from './testProvider';

const provider = testProvider();
const { answers } = provider;

let dataDir: string;
let server: Awaited<ReturnType<typeof startServer>>;
beforeAll(async () => {
  dataDir = mkdtempSync(join(tmpdir(), 'library-'));
  server = await startServer({ dataDir, port: 0, appDir: 'none', sample: 'off' });
});
afterAll(async () => {
  // This may be the server that the last test started, and it has to let go of its files before
  // the folder is removed.
  await server.close();
  rmSync(dataDir, { recursive: true, force: true });
});
const newDevice = (deviceKey: string) => newSubscriber(server.url, provider.url(), deviceKey);

test('what a provider refuses is told while the playlist is added', async () => {
  const tv = await newDevice('adding-tv');
  answers['/player_api.php'] = { user_info: { auth: 0 } };
  expect(await tv.addAccount()).toBe('errors.playlist_auth_failed');
  // Where an account is expected, a web page counts as unreachable. The same kind of page in place
  // of a plain list, below, makes the address itself invalid.
  answers['/player_api.php'] = '<html>Welcome</html>';
  expect(await tv.addAccount()).toBe('errors.playlist_unreachable');
  expect(await tv.add({ type: 'm3u', url: `${provider.url()}/nothing` })).toBe('errors.playlist_unreachable');
  answers['/welcome'] = '<!doctype html><title>Welcome</title>';
  expect(await tv.add({ type: 'm3u', url: `${provider.url()}/welcome` })).toBe('errors.invalid_endpoint');
  // The second one parses as a URL too, with tv.example: as its scheme, so being parsable isn't
  // enough.
  for (const url of ['file:///etc/passwd', 'tv.example:8080']) {
    expect(await tv.add({ type: 'm3u', url })).toBe('errors.invalid_endpoint');
  }
  expect((await tv.call('GET', '/playlists')).body).toEqual([]);
});

test('the address of a plain list stands for the account that it names', async () => {
  const tv = await newDevice('mailed-address-tv');
  const url = `${provider.url()}/get.php?username=me&password=secret&type=m3u_plus`;
  // Name and password are left empty here and have to come from the query of the address, whose
  // path is dropped from the base.
  const id = await tv.add({ type: 'xtream', url, username: '', password: '' });
  expect(await tv.channels(id)).toEqual(['One', '24']);
  expect(await tv.get(StreamAccess, `/playlists/${id}/stream-access`)).toMatchObject({
    base: provider.url(),
    username: 'me',
    password: 'secret',
  });
});

test('an account with untidy answers is taken in, and a later empty one loses nothing', async () => {
  const tv = await newDevice('untidy-tv');
  const id = await tv.addAccount();
  expect(await tv.channels(id)).toEqual(['One', '24']);
  // Empty lists where there were entries end the refresh with an error, and the stored channels
  // stay.
  answers.get_live_streams = answers.get_series = [];
  await tv.refresh('error');
  expect(await tv.channels(id)).toEqual(['One', '24']);
});

test('an account whose provider fails for a moment is taken in all the same', async () => {
  const { get_live_streams } = answers;
  answers.get_live_streams = (response: ServerResponse) => {
    // Puts the list back at the first request, so exactly one fails with 503 and the next gets the
    // channels.
    answers.get_live_streams = get_live_streams;
    response.writeHead(503).end();
  };
  const tv = await newDevice('busy-provider');
  expect(await tv.channels(await tv.addAccount())).toEqual(['One', '24']);
});

test('a list of thousands comes whole, and its guide tells what is on now and next', async () => {
  const tv = await newDevice('many-channels');
  answers.get_live_streams = Array.from({ length: 5001 }, (_, i) => ({
    stream_id: i + 1,
    name: `Channel ${i + 1}`,
    category_id: 1,
    epg_channel_id: i === 0 ? 'one' : null,
  }));
  const now = Date.now();
  // Gives the form that XMLTV uses: 2026-01-02T03:04:05.678Z becomes 20260102030405.
  const at = (minutes: number) => new Date(now + minutes * 60_000).toISOString().replace(/[-:T]|\..*/g, '');
  const programme = (title: string, from: number, to: number) =>
    `<programme channel="one" start="${at(from)} +0000" stop="${at(to)} +0000"><title>${title}</title></programme>`;
  answers['/xmltv.php'] =
    `<tv>${programme('Before', -60, -30)}${programme('Now', -30, 30)}${programme('Next', 30, 60)}${programme('In two days', 2900, 2930)}</tv>`;
  const id = await tv.addAccount();
  expect(await tv.channels(id)).toHaveLength(5001);
  const onAir = async () => {
    const { entries } = await tv.get(EpgNowRes, `/catalog/${id}/epg/now?channels=1`);
    return [entries['1']?.now?.title, entries['1']?.next?.title];
  };
  await expect.poll(onAir).toEqual(['Now', 'Next']);
  // The programme 2900 minutes ahead, a little over 48 hours, lies within these five days, yet the
  // answer is expected to end before it.
  const [from, to] = [0, 5].map((days) => new Date(now + days * 86_400_000).toISOString());
  const days = await tv.get(EpgWindowRes, `/catalog/${id}/epg/window?channels=1&from=${from}&to=${to}`);
  expect(days.entries['1']?.map(({ title }) => title)).toEqual(['Now', 'Next']);
  const everything = Array.from({ length: 1000 }, (_, i) => i + 1).join();
  expect((await tv.call('GET', `/catalog/${id}/epg/now?channels=${everything}`)).status).toBe(400);
  // Corrected begins when Now did and takes its place. Next isn't in this guide, and since the
  // document has no end, the stored one has to stay.
  answers['/xmltv.php'] = `<tv>${programme('Corrected', -30, 30)}`; // and there it is cut off
  await tv.refresh('ready');
  await expect.poll(onAir).toEqual(['Corrected', 'Next']);
});

test('an account that has run out says since when, though it gets no lists any more', async () => {
  const tv = await newDevice('late-television');
  await tv.channels(await tv.addAccount()); // it has been taken in once
  const login = answers['/player_api.php'] as { user_info: object };
  // The seconds of exp_date are 2026-01-01 at midnight UTC. The login is still answered, so this
  // date can be stored although the refresh fails for want of lists.
  answers['/player_api.php'] = { ...login, user_info: { ...login.user_info, exp_date: '1767225600' } };
  answers.get_live_streams = answers.get_vod_streams = answers.get_series = '<html>Renew your plan</html>';
  await tv.refresh('error');
  const [playlist] = (await tv.call('GET', '/playlists')).body as PlaylistDto[];
  expect(playlist?.providerExpiresAt).toBe('2026-01-01T00:00:00.000Z');
});

test('times that no calendar has are unknown, and take no lists away', async () => {
  const tv = await newDevice('endless-tv');
  const login = answers['/player_api.php'] as { user_info: object };
  const id = await tv.addAccount();
  await tv.channels(id);
  const expiry = async () => (await tv.firstPlaylist()).providerExpiresAt;
  expect(await expiry()).toBe('2099-01-01T00:00:00.123Z');
  const server_info = { timestamp_now: 1e300, time_now: '2026-12-24 23:06:00' };
  // As seconds, the first is 99999999999999000 milliseconds, while a Date reaches only to
  // 8640000000000000. The others are too large as well, negative or no number, and each has to
  // give null with the refresh still ready.
  for (const exp_date of ['99999999999999', 1e18, '-1', 'Unlimited']) {
    answers['/player_api.php'] = { user_info: { ...login.user_info, exp_date }, server_info };
    await tv.refresh('ready');
    expect(await expiry()).toBe(null);
  }
  // As it was stored once.
  const { db } = server.service;
  // Written past the code that takes accounts in, so this tries the reading side alone:
  // toISOString throws for a date made of such a number.
  db.prepare('update playlists set providerExpiresAt = 99999999999999000 where id = ?').run(id);
  expect(await expiry()).toBe(null);
});

test('channels are asked for over HLS only where the account allows nothing else', async () => {
  const tv = await newDevice('only-hls-tv');
  const login = answers['/player_api.php'] as { user_info: object };
  const id = await tv.addAccount();
  await tv.channels(id);
  // The formats may come as a list, a bare string in capitals, an object with numbered keys or
  // nonsense. Only m3u8 without ts gives HLS; where nothing is known, ts is assumed.
  for (const [allowed_output_formats, ext] of [
    [['m3u8'], 'm3u8'],
    [['m3u8', 'ts'], 'ts'],
    ['M3U8', 'm3u8'],
    [undefined, 'ts'],
    [{ 1: 'm3u8', 2: 'rtmp' }, 'm3u8'],
    [7, 'ts'],
  ]) {
    answers['/player_api.php'] = { ...login, user_info: { ...login.user_info, allowed_output_formats } };
    await tv.refresh('ready');
    expect((await tv.get(StreamAccess, `/playlists/${id}/stream-access`)).containerExtLive).toBe(ext);
  }
});

test('an episode that somebody is half-way through outlives a refresh, with its picture', async () => {
  const tv = await newDevice('episode-tv');
  const id = await tv.addAccount();
  await tv.channels(id);
  const itemId = `${id}~s~5`;
  const { seasons } = await tv.get(EpisodesRes, `/catalog/${id}/series/${itemId}/episodes`);
  expect(seasons[1]?.map(({ episode }) => episode)).toEqual([1, 2]);
  const watched = { kind: 'episode', canonicalRef: `item:${itemId}:1:1`, positionSec: 60, durationSec: 600 };
  await tv.call('POST', '/progress', { items: [{ ...watched, updatedAt: new Date().toISOString() }] });
  await tv.refresh('ready');
  const { items } = await tv.get(ContinueWatchingRes, '/continue-watching');
  expect(items.length).toBe(1);

  answers['/still.png'] = (response: ServerResponse) => {
    const still = sharp({ create: { width: 400, height: 200, channels: 3, background: 'teal' } }).png();
    response.setHeader('Content-Type', 'image/png');
    void still.toBuffer().then((bytes) => response.end(bytes));
  };
  const image = (path: string) =>
    fetch(`${server.url}/api/v1/img?w=92&u=${encodeURIComponent(`${provider.url()}${path}`)}`);
  const folder = join(dataDir, 'images');
  // Leaves the files in place with a length of zero, which the image route takes for not kept.
  const emptyAll = () => {
    for (const name of readdirSync(folder)) truncateSync(join(folder, name));
  };
  // Kept for the first time, after a power cut, and where nothing can be kept.
  for (const happens of [() => {}, emptyAll, () => rmSync(folder, { recursive: true })]) {
    // In the last round both reading and writing fail, as the folder is gone, and the picture is
    // still sent because keep returns it either way.
    happens();
    const shrunk = await sharp(await (await image('/still.png')).arrayBuffer()).metadata();
    expect([shrunk.format, shrunk.width]).toEqual(['webp', 92]);
  }
  // The same picture under an address that no catalog names: what counts is the address, so it
  // isn't served.
  answers['/other.png'] = answers['/still.png'];
  expect((await image('/other.png')).status).toBe(404);
});

test('the list that a provider mails has the guide of its account', async () => {
  // The list names no guide itself, so the one of the account at the same host has to be found.
  // Its programme of 2099 lies far ahead and comes as next.
  answers['/get.php'] = '#EXTM3U\n#EXTINF:-1 tvg-id="one",One\nhttp://tv.example/1\n';
  answers['/xmltv.php'] =
    '<tv><programme channel="one" start="20990101100000" stop="20990101110000"><title>One</title></programme></tv>';
  const tv = await newDevice('mailed-list-tv');
  const id = await tv.add({ type: 'm3u', url: `${provider.url()}/get.php?username=me&password=secret` });
  const coming = async () =>
    (await tv.get(EpgNowAllRes, `/catalog/${id}/epg/now-all`)).rows.map(({ next }) => next?.title);
  await expect.poll(coming).toEqual(['One']);
});

test("a guide that takes its time keeps nobody else's list waiting", async () => {
  // Resolves when the guide is asked for. The response is begun and never ended, so that download
  // hangs for the rest of the test.
  const asked = new Promise<void>((resolve) => {
    answers['/guide'] = (response: ServerResponse) => {
      response.write(
        '<tv><programme channel="one" start="20990101100000" stop="20990101110000"><title>One</title></programme>',
      );
      resolve();
    };
  });
  answers['/list'] =
    `#EXTM3U x-tvg-url="${provider.url()}/guide"\n#EXTINF:-1 tvg-id="one",One\nhttp://tv.example/1\n`;
  const first = await newDevice('patient-tv');
  await first.add({ type: 'm3u', url: `${provider.url()}/list` });
  // Without this wait the second list might be through before the guide is even asked for, and the
  // test would show nothing.
  await asked;
  const second = await newDevice('eager-tv');
  expect(await second.channels(await second.addAccount())).toEqual(['One', '24']);
});

test.each([
  { of: 'series alone', names: ['Harbour S01E01', 'Tide S01E01'], shown: ['Tide', 'Harbour'], ending: 'mp4' },
  { of: 'channels alone', names: ['One', 'Two'], shown: ['One', 'Two'], ending: 'ts' },
  { of: 'channels but one', names: ['One.mp4', 'Two', 'Three'], shown: ['Two', 'Three'], ending: 'ts' },
])('home has something to show of a list of $of', async ({ of, names, shown, ending }) => {
  // One.mp4 gets an address ending in 0.mp4, while Two has no ending of its own, takes that of the
  // case and gets 1.ts.
  answers['/list'] = names
    .map((name, i) => `#EXTINF:-1,${name}\nhttp://tv.example/${i}.${name.split('.')[1] ?? ending}\n`)
    .join('');
  const tv = await newDevice(`only-${of}`);
  await tv.add({ type: 'm3u', url: `${provider.url()}/list` });
  const home = async () =>
    (await tv.get(HomeRes, '/home')).shelves.flatMap(({ items }) =>
      items.map(({ data }) => 'name' in data && data.name),
    );
  await expect.poll(home).toEqual(shown);
});

test('adult films aren’t offered as new on home, and who hides them doesn’t find them either', async () => {
  const tv = await newDevice('hiding-tv');
  // Only Night 0 isn't adult: Night 1 is marked as such itself, and Night 2 to 39 are in the adult
  // category.
  answers.get_vod_categories = [{ category_id: 1, category_name: 'XXX' }];
  answers.get_vod_streams = Array.from({ length: 40 }, (_, i) => ({
    stream_id: i + 1,
    name: `Night ${i}`,
    category_id: i > 1 ? 1 : null,
    is_adult: i === 1 ? 1 : 0,
  }));
  await tv.channels(await tv.addAccount());
  const newest = async () =>
    (await tv.get(HomeRes, '/home')).shelves[0]?.items.map(({ data }) => 'name' in data && data.name);
  const preferences = await tv.get(PreferencesDto, '/preferences');
  expect(preferences.adultMode).toBe('pin');
  expect(await newest()).toEqual(['Night 0', 'Harbour']);
  await tv.call('PUT', '/preferences', { ...preferences, adultMode: 'hidden' });
  expect(await newest()).toEqual(['Night 0', 'Harbour']);
  const { movies } = await tv.get(SearchRes, '/search?q=night');
  expect(movies.map(({ name }) => name)).toEqual(['Night 0']);
});

test('nothing is left of a removed playlist, even when it was being taken in', async () => {
  const tv = await newDevice('removing-tv');
  const id = await tv.addAccount();
  // Removed at once, without waiting for its channels, so that its lists may still be coming in.
  await tv.call('DELETE', `/playlists/${id}`);
  const second = await tv.addAccount();
  await tv.channels(second);
  const { library } = server.service;
  // More than is removed in one turn.
  await whenFree(library, () =>
    library
      .prepare(
        `with recursive times (at) as (select 1 union all select at + 1 from times where at < 60000)
         insert into programmes select ?, 'one', at, at + 1, '', null from times`,
      )
      .run(second),
  );
  await tv.call('DELETE', `/playlists/${second}`);
  // The removal may go on after the response, hence the poll. Rows of the first playlist would
  // show here if its intake had written after the removal.
  const left = () =>
    ['catalogs', 'items', 'episodes', 'art', 'programmes'].flatMap((table) =>
      library.prepare(`select * from ${table} where playlistId in (?, ?)`).all(id, second),
    );
  await expect.poll(left).toEqual([]);
});

test('what was cut off when the service ended is taken in at the next start', async () => {
  const tv = await newDevice('restarted-tv');
  const id = await tv.addAccount();
  await tv.channels(id);
  // Sets the state that a service leaves when it ends in the midst of taking a playlist in.
  server.service.db.prepare(`update playlists set status = 'syncing' where id = ?`).run(id);
  // The device was made with the address of the old server, so the new one needs the same port.
  const port = Number(new URL(server.url).port);
  await server.close();
  server = await startServer({ dataDir, port, appDir: 'none', sample: 'off' });
  await expect.poll(async () => (await tv.firstPlaylist()).status).toBe('ready');
});
