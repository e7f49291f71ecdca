/*
 * Starts the whole service on a fresh temporary folder for each test, then stops it, changes what
 * lies in the folder and starts it again to see what survives. The folder and the running server
 * are shared through two variables, which start, stop and the hooks read and set. A test must stop
 * the service before it touches the database files, because a running service holds the folder.
 * Work that goes on after an answer is awaited by polling.
 */
import fs, {
  chmodSync,
  existsSync,
  mkdtempSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs';
import { syncBuiltinESMExports } from 'node:module';
import { createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import Database from 'better-sqlite3';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { HomeRes } from '../src/api/contracts/home';
import { clearRemoved } from './library/refresh';
import { librarySchema } from './library/schema';
import { newSubscriber, testProvider } from './library/testProvider';
import { startServer } from './server';
import { startProblem } from './startProblem';

const provider = testProvider();

let dataDir: string;
let server: Awaited<ReturnType<typeof startServer>> | undefined;
beforeEach(() => {
  dataDir = mkdtempSync(join(tmpdir(), 'folder-'));
});
afterEach(async () => {
  await stop();
  rmSync(dataDir, { recursive: true, force: true });
});

/**
 * Forgets the server it closed, so the hook after a test does nothing more when the test has
 * stopped it itself.
 */
async function stop() {
  await server?.close();
  server = undefined;
}

/**
 * The device key is the same at each call, so a second start in one test is the same device coming
 * back. The given options come last and win over the defaults.
 */
const start = async (options: { host?: string; port?: number; sample?: 'small' } = {}) => {
  server = await startServer({ dataDir, port: 0, appDir: 'none', sample: 'off', ...options });
  return newSubscriber(server.url, provider.url(), 'folder-tv');
};

/** The tables as they were at first, with what they held of today's. */
function makeFirstVersion(file: string) {
  // Today's file becomes the source under another name, and the first schema is put into an empty
  // file in its place.
  renameSync(file, `${file}.now`);
  const library = new Database(file);
  library.exec(librarySchema);
  library.exec(`attach '${file}.now' as now`);
  const tables = library.prepare<[], string>(`select name from main.sqlite_master where type = 'table'`);
  for (const table of tables.pluck().all()) {
    // Columns are those of the first schema and are copied by name, so columns that came later are
    // left behind.
    const info = library.pragma(`main.table_info(${table})`) as { name: string }[];
    const columns = info.map(({ name }) => name).join();
    library.exec(`insert into main.${table} (${columns}) select ${columns} from now.${table}`);
  }
  library.close();
}

test('a folder of the first version goes on: favourites are there, and lists refresh', async () => {
  const before = await start();
  const id = await before.addAccount();
  await before.channels(id);
  await before.call('POST', '/follows', { entityType: 'channel', entityRef: `${id}:7` });
  await stop();
  makeFirstVersion(join(dataDir, 'library.db'));
  const people = join(dataDir, 'people.db');
  // Readable to others, as closeToOthers is to find it: 0644 masked with 0700 leaves 0600, and so
  // no bits under 077.
  chmodSync(people, 0o644);

  const tv = await start();
  expect(statSync(people).mode & 0o077).toBe(0);
  expect((await tv.call('GET', '/follows')).body).toMatchObject({
    items: [{ card: { data: { name: 'One' } } }],
  });
  // Changed only once the service runs again, so the new name can come from no earlier fetch than
  // this start's.
  provider.answers.get_live_streams = [{ stream_id: 7, name: 'Renamed', category_id: 1 }];
  const refreshed = async () => {
    await tv.refresh('ready'); // the start may be at it, with the names of before
    return tv.channels(id);
  };
  await expect.poll(refreshed).toEqual(['Renamed']);
  await tv.call('DELETE', `/playlists/${id}`);
  // An auto_vacuum of 2 is the incremental mode. The rebuilt file began without it, and SQLite
  // changes that in a file with tables only by a full VACUUM. A freelist of 0 means that the room
  // of the deleted rows was given back.
  const left = () => {
    const { library } = server!.service;
    const rows = library.prepare('select count(*) from items').pluck().get();
    return [rows, ...['auto_vacuum', 'freelist_count'].map((name) => library.pragma(name, { simple: true }))];
  };
  await expect.poll(left).toEqual([0, 2, 0]);
});

test('a guest’s list is taken in anew after months away, with all that was saved of it, and goes after a year', async () => {
  const tv = await start();
  const unlucky = await newSubscriber(server!.url, provider.url(), 'unlucky-guest');
  const guest = await newSubscriber(server!.url, provider.url(), 'away-guest');
  const lost = await newSubscriber(server!.url, provider.url(), 'lost-guest');
  for (const device of [unlucky, tv, guest, lost]) await device.channels(await device.addAccount());
  for (const device of [unlucky, guest, lost])
    await expect.poll(async () => (await device.firstPlaylist()).status).toBe('ready');
  const ofGuest = await guest.firstPlaylist();
  await guest.call('POST', '/follows', { entityType: 'channel', entityRef: `${ofGuest.id}:7` });
  const { db, library } = server!.service;
  const withGuide = library.prepare('select playlistId from catalogs where hasGuide = 1');
  await expect.poll(() => withGuide.all().length).toBe(4);
  // One millisecond after the start of 1970: a mark that stays on each list until it is fetched
  // again.
  db.exec('update playlists set lastSyncAt = 1');
  // Nobody else's lists may suffer from it.
  db.exec(`insert into preferences (owner, json)
    select 'device:' || id, '{' from devices where deviceKey = 'unlucky-guest'`);
  const sendAway = db.prepare(
    'update devices set lastSeenAt = lastSeenAt - ? * 86400000 where deviceKey = ?',
  );
  // 100 days is months away but less than a year; 366 is just past one.
  sendAway.run(100, 'away-guest');
  sendAway.run(366, 'lost-guest');
  await stop();
  // Stream 7 was One and is now New, while One has moved to 8. A favourite that held on to the
  // bare number would show the wrong channel.
  provider.answers.get_live_streams = ['New', 'One'].map((name, i) => ({
    stream_id: i + 7,
    name,
    epg_channel_id: name,
  }));
  // Never ends its answer, so the guide must still be pending when it is asked for below.
  provider.answers['/xmltv.php'] = () => {}; // takes its time
  const back = await start();
  // A date of this century has replaced the mark of 1970, so this device's list was fetched.
  await expect.poll(async () => (await back.firstPlaylist()).lastSyncAt).toMatch('20');
  const left = server!.service.db.prepare('select status from playlists where lastSyncAt = 1').all();
  expect(left).toEqual([{ status: 'ready' }, { status: 'ready' }]);
  const storedIds = server!.service.library.prepare('select playlistId from catalogs');
  await expect.poll(() => storedIds.all().length).toBe(3);
  const returned = await newSubscriber(server!.url, provider.url(), 'away-guest');
  // The copy on the device isn't the current one, whatever it is.
  expect(await returned.firstPlaylist()).toMatchObject({ id: ofGuest.id, contentHash: null });
  // Asked after the check for a null hash, since this brings the new names and the hash that
  // follows.
  expect(await returned.channels(ofGuest.id)).toEqual(['New', 'One']);
  expect((await returned.firstPlaylist()).contentHash).toBeTruthy();
  const guide = await returned.call('GET', `/catalog/${ofGuest.id}/epg/table?channelExtId=8`);
  expect(guide.body).toMatchObject({ pending: true });
  // Saved as stream 7, the favourite must still show One.
  expect((await returned.call('GET', '/follows')).body).toMatchObject({
    items: [{ card: { data: { name: 'One' } } }],
  });
});

test('the sample comes after the own lists, and a start without it takes away no other', async () => {
  const before = await start({ sample: 'small' });
  await before.channels((await before.firstPlaylist()).id);
  await before.channels(await before.addAccount());
  const { body } = await before.call('GET', '/playlists');
  expect(body).toMatchObject([
    { name: 'Mine', isSample: false },
    { name: 'Sample TV', isSample: true },
  ]);
  const { shelves } = await before.get(HomeRes, '/home');
  const series = shelves.flatMap(({ items }) => items).filter(({ type }) => type === 'series');
  expect(series[0]).toMatchObject({ data: { name: 'Harbour' } });
  const { db, library } = server!.service;
  db.exec('update devices set lastSeenAt = lastSeenAt - 100 * 86400000');
  await clearRemoved(server!.service);
  // The provider's list has two channels, One and 24, so the 2 is that of the device's own list.
  const stored = library.prepare('select channels from catalogs').pluck().all();
  expect(stored).toEqual([2]); // anybody can have the sample again
  await stop();
  const tv = await start();
  expect((await tv.call('GET', '/playlists')).body).toMatchObject([{ name: 'Mine' }]);
});

test('a list can be deleted from a full disk, by the room that is held for it', async () => {
  const tv = await start();
  const id = await tv.addAccount();
  const { db } = server!.service;
  // No free blocks, whatever the real disk has.
  vi.spyOn(fs, 'statfsSync').mockReturnValue({ bavail: 0, bsize: 4096 } as fs.StatsFs);
  // Carries the changed function over to named imports of node:fs, which would otherwise keep the
  // real one. It is needed again after the restore.
  syncBuiltinESMExports();
  const isReserveHeld = () => existsSync(join(dataDir, 'reserve'));
  // The disk counts as full while the reserve file exists, so the trigger lets the deletion
  // through only once the reserve has been given up. Afterwards it has to be there again.
  db.function('isFull', () => Number(isReserveHeld()));
  db.exec(
    `create temp trigger full before delete on playlists when isFull() begin select raise(abort, 'full'); end`,
  );
  expect(isReserveHeld()).toBe(true);
  expect((await tv.call('DELETE', `/playlists/${id}`)).status).toBe(204);
  expect(isReserveHeld()).toBe(true);
  vi.restoreAllMocks();
  syncBuiltinESMExports();
});

test('once there is room again, a first start is made up for that found the disk full', async () => {
  const host = '127.0.0.1';
  const startThere = () => startServer({ dataDir, port: 0, host, appDir: 'none', sample: 'off' });
  const { writeFileSync: write } = fs;
  // Leaves an empty file and then fails, as a full disk does when the name still fits but the
  // content doesn't.
  vi.spyOn(fs, 'writeFileSync').mockImplementation((file) => {
    write(file, '');
    throw Object.assign(new Error(), { code: 'ENOSPC' });
  });
  syncBuiltinESMExports();
  await expect(startThere()).rejects.toMatchObject({ code: 'ENOSPC' });
  vi.restoreAllMocks();
  syncBuiltinESMExports();
  server = await startThere();
});

test('a damaged library fills up again, and so do damaged and lost answers', async () => {
  const before = await start();
  const id = await before.addAccount();
  await before.channels(id);
  await stop();
  for (const [name, from] of [
    ['library', 3],
    ['answers', 0],
  ] as const) {
    // Five pages of 4096 bytes are overwritten. In the library they begin at byte 12288, so its
    // header stays readable; in the answers they begin at 0, so SQLite no longer takes the file
    // for a database.
    const file = join(dataDir, `${name}.db`);
    writeFileSync(file, readFileSync(file).fill(0x55, from * 4096, (from + 5) * 4096));
  }
  const tv = await start();
  expect(await tv.channels(id)).toEqual(['One', '24']);
  // The packed answers are gone while the library still knows the list.
  rmSync(join(dataDir, 'catalogs'), { recursive: true });
  expect(await tv.channels(id)).toEqual(['One', '24']);
});

test('what keeps the service from starting is said in a sentence', async () => {
  // Gives a sentence in either case, so a start that wrongly succeeds fails the match instead of
  // passing unseen.
  const why = (options: Parameters<typeof start>[0] & { dataDir?: string } = {}) => {
    const { port = 0, host, dataDir: folder = dataDir } = options;
    return startServer({ dataDir: folder, port, host, appDir: 'none', sample: 'off' }).then(
      () => 'It started',
      (error) => startProblem(error, { dataDir: folder, host, port: `${port}` }),
    );
  };
  const port = createServer();
  await new Promise<void>((resolve) => port.listen(0, 'localhost', resolve));
  const taken = (port.address() as { port: number }).port;
  expect(await why({ port: taken })).toMatch(`Port ${taken} is taken`);
  port.close();
  // Ports end at 65535.
  expect(await why({ port: 70_000 })).toMatch('PORT has to be');
  // This address is reserved for documentation and the name below can't resolve, so neither
  // depends on the machine's network.
  expect(await why({ host: '192.0.2.1' })).toMatch('HOST has to be');
  expect(await why({ host: 'nowhere.invalid' })).toMatch('HOST has to be');
  expect(await why({ host: 'http://192.0.2.1' })).toMatch('HOST has to be');
  await start();
  expect(await why()).toMatch('Another Quenvix');
  await stop();
  const people = join(dataDir, 'people.db');
  // A file stands where the folder should be.
  expect(await why({ dataDir: people })).toMatch("can't be kept");
  const damaged = readFileSync(people).fill(0x55, 0, 4096);
  writeFileSync(people, damaged);
  expect(await why()).toMatch('people.db is damaged');
  // Unlike the library and the answers, this file can't fill up again, so it must be left as it
  // was, byte for byte.
  expect(readFileSync(people).equals(damaged)).toBe(true);
  // The people file is still damaged, but holdFolder opens this one first, so this is the one
  // named.
  writeFileSync(join(dataDir, 'in-use.db'), damaged);
  expect(await why()).toMatch('in-use.db is damaged');
});
