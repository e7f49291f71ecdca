/*
 * Checks the relay end to end: a local HTTP server plays the provider, and devices of a test
 * service open streams and fetch them over real connections. A test sets what the provider
 * answers, gets a ticket and fetches its path. Provider, service and the first viewer are shared,
 * so tickets and ended connections of one test are still there in the next; some tests move the
 * service's clock on until those no longer count. Moving it doesn't shorten the relay's pauses,
 * which take real time except where a test replaces them.
 */
import { subscribe, unsubscribe } from 'node:diagnostics_channel';
import { createServer, type RequestListener, type ServerResponse } from 'node:http';
import { syncBuiltinESMExports } from 'node:module';
import type { AddressInfo } from 'node:net';
import timers from 'node:timers/promises';
import { gzipSync } from 'node:zlib';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { z } from 'zod';
import { type TestDevice, testService } from '../testService';

const service = testService('off');

let answer: RequestListener;
const provider = createServer((request, response) => {
  // Answered here whatever the test has set, so that a viewer can be added in the middle of a
  // test.
  if (request.url?.startsWith('/player_api.php')) return response.end('{"user_info":{"auth":1}}');
  answer(request, response);
});
/**
 * The port is known only once the server listens, so this can't be called earlier. The word secret
 * in the path lets a test see whether an address shows in a manifest.
 */
const address = (path: string) =>
  `http://localhost:${(provider.address() as AddressInfo).port}/secret${path}`;

let tv: TestDevice;
beforeAll(async () => {
  await new Promise<void>((resolve) => provider.listen(0, 'localhost', resolve));
  tv = await newViewer('relay-tv');
});
beforeEach(() => {
  answer = (_request, response) => response.end('x'.repeat(5000));
});
afterAll(() => {
  // Some answers are never ended, and close alone would wait for their connections.
  provider.closeAllConnections();
  provider.close();
});

async function newViewer(name: string) {
  const device = await service.newDevice(name);
  // Without the path, this covers whatever the server has: a stream belongs to an Xtream playlist
  // as soon as its address begins with that of the playlist.
  const url = new URL(address('')).origin;
  const account = { name: 'TV', type: 'xtream', url, username: 'me', password: 'secret' };
  expect((await device.call('POST', '/playlists', account)).status).toBe(200);
  return device;
}

/**
 * Gets a ticket and gives the full address to fetch. The relay ends the device's ticket before
 * this one, so two streams side by side need two devices.
 */
async function open(device: TestDevice, path: string) {
  const { body } = await device.call('POST', '/streams', { url: address(path) });
  return service.url() + z.object({ path: z.string() }).parse(body).path;
}

test('only the owner of a playlist gets to its streams', async () => {
  const stranger = await service.newDevice('strange-tv');
  expect((await stranger.call('POST', '/streams', { url: address('/1') })).status).toBe(404);
  expect((await tv.call('POST', '/streams', { url: 'http://localhost:1/secret/1' })).status).toBe(404);
  // Begins with the letters of the playlist's address, yet what stands before the @ is a user name
  // and password, and the host is other.example. The relay compares with a slash after the
  // playlist's address, so this doesn't match.
  const beginsAlike = `${new URL(address('')).origin}@other.example/secret/1`;
  expect((await tv.call('POST', '/streams', { url: beginsAlike })).status).toBe(404);
});

test('of a plain list, its episodes can be played and nothing else', async () => {
  answer = (_request, response) => response.end(`#EXTM3U\n#EXTINF:-1,Harbour S01E01\n${address('/1.mkv')}\n`);
  const viewer = await service.newDevice('episodes-tv');
  await viewer.call('POST', '/playlists', { name: 'TV', type: 'm3u', url: address('/list') });
  await expect.poll(async () => (await viewer.firstPlaylist()).status).toBe('ready');
  const statusOf = async (path: string) =>
    (await viewer.call('POST', '/streams', { url: address(path) })).status;
  // In a plain list a stream is looked up by its exact address, so /2.mkv isn't found although it
  // is on the same server.
  expect([await statusOf('/1.mkv'), await statusOf('/2.mkv')]).toEqual([200, 404]);
});

test('all that a manifest names comes through here, whatever its name and type, and no address shows', async () => {
  answer = ({ url }, response) => {
    // Names in the manifest count from where this redirect leads: a b.ts?t=1 becomes
    // /secret/cdn/a%20b.ts?t=1.
    if (url === '/secret/live/1') return response.writeHead(302, { Location: '/secret/cdn/index' }).end();
    if (url !== '/secret/cdn/index') return response.end(url);
    response.setHeader('Content-Type', 'text/plain');
    response.end(
      '#EXTM3U\r\n#EXT-X-KEY:METHOD=AES-128,URI="data:text/plain,key"\r\n#EXT-X-MAP:URI="/init"\r\na b.ts?t=1\r\nhttp://[\r\n',
    );
  };
  const manifest = await (await fetch(await open(tv, '/live/1'))).text();
  expect(manifest).not.toContain('secret');
  const [, key, map, segment, odd] = manifest.split('\n');
  // Neither can be fetched over HTTP, one being the key itself and the other no valid address, so
  // both stay as they are, but for the carriage return.
  expect([key, odd]).toEqual(['#EXT-X-KEY:METHOD=AES-128,URI="data:text/plain,key"', 'http://[']);
  const read = async (path: string) => (await fetch(service.url() + path)).text();
  expect(await read(/URI="(.*)"/.exec(map!)![1]!)).toBe('/init');
  expect(await read(segment!)).toBe('/secret/cdn/a%20b.ts?t=1');
});

test.each([
  { name: 'their token is new in each list', lists: ['/live', '/live'], piece: 'a/1.ts?token=' },
  { name: 'each list comes from elsewhere', lists: ['/one/live', '/two/live'], piece: '1.ts?token=' },
])('players know pieces again though $name', async ({ lists, piece }) => {
  let asked = 0;
  answer = ({ url }, response) => {
    // Here asked is still the number of lists sent so far: 0 leads the first fetch to lists[0], 1
    // the second to lists[1].
    if (url === '/secret/1') return response.writeHead(302, { Location: `/secret${lists[asked]}` }).end();
    if (!url!.endsWith('/live')) return response.end(url);
    asked += 1;
    response.end(`#EXTM3U\n${piece}${asked}\n`);
  };
  const stream = await open(tv, '/1');
  const pieces = [await (await fetch(stream)).text(), await (await fetch(stream)).text()].map(
    (manifest) => manifest.split('\n')[1]!,
  );
  // Before the ? stands a hash of the piece's last name, 1.ts in both cases, so it stays the same.
  // The part behind it differs, as it stands for the whole address with its token.
  const [first, second] = pieces.map((path) => path.split('?')[0]);
  expect(first).toBe(second);
  const sent = await Promise.all(pieces.map(async (path) => (await fetch(service.url() + path)).text()));
  const [one, two] = lists.map((list) => new URL(piece, address(list)).pathname);
  expect(sent).toEqual([`${one}?token=1`, `${two}?token=2`]);
});

test('what was packed on the way has neither the length nor the range of that', async () => {
  answer = (_request, response) => {
    const packed = gzipSync('film'.repeat(1000));
    // Length and range count packed bytes, while the relay's own fetch unpacks the body to 4000
    // letters. Passed on, they would cut the film short.
    const range = `bytes 0-${packed.length - 1}/${packed.length}`;
    response.writeHead(206, {
      'Content-Encoding': 'gzip',
      'Content-Length': packed.length,
      'Content-Range': range,
    });
    response.end(packed);
  };
  const { status, headers } = await fetch(await open(tv, '/1'));
  expect([status, headers.get('content-length'), headers.get('content-range')]).toEqual([200, null, null]);
});

test('a jump in a film loads it from there on', async () => {
  answer = ({ headers }, response) => {
    const from = Number(/^bytes=(\d+)-$/.exec(headers.range ?? '')?.[1] ?? 0);
    response.writeHead(206, { 'Content-Range': `bytes ${from}-3/4` }).end('film'.slice(from));
  };
  const jump = await fetch(await open(tv, '/1'), { headers: { Range: 'bytes=2-' } });
  const range = jump.headers.get('content-range');
  expect([jump.status, range, await jump.text()]).toEqual([206, 'bytes 2-3/4', 'lm']);
});

test("a provider's refusal is passed on without its page, and its stream without being packed", async () => {
  answer = (_request, response) =>
    response.writeHead(403, { 'Content-Type': 'text/html' }).end('<script>1</script>');
  // Leaves behind the five seconds after an ended stream in which the relay takes a refusal for a
  // connection that is still counted, and asks again.
  await service.moveClock(60_000);
  const refused = await fetch(await open(tv, '/1'));
  expect([refused.status, await refused.text()]).toEqual([403, '']);
  answer = (_request, response) => response.writeHead(999).end();
  expect((await fetch(await open(tv, '/1'))).status).toBe(502);
  answer = (_request, response) =>
    response.setHeader('Content-Type', 'application/octet-stream').end('x'.repeat(5000));
  const { headers } = await fetch(await open(tv, '/1'));
  expect([headers.get('content-encoding'), headers.get('content-length')]).toEqual([null, '5000']);
});

test('a long evening with one channel outlives what others start, and ends with its viewer', async () => {
  let isOpen = false;
  answer = (request, response) => {
    isOpen = true;
    request.on('close', () => {
      isOpen = false;
    });
    response.write('live');
  };
  const viewer = new AbortController();
  const { body } = await fetch(await open(tv, '/1'), { signal: viewer.signal });
  // Twenty hours are past the twelve after which an unused ticket ends. The next opening clears
  // such tickets away, but one with an open connection stays.
  await service.moveClock(20 * 3_600_000);
  await open(await newViewer('other-tv'), '/2');
  const reader = body!.getReader();
  expect(new TextDecoder().decode((await reader.read()).value)).toBe('live');
  expect(isOpen).toBe(true);
  viewer.abort();
  await expect.poll(() => isOpen).toBe(false);
});

test.each([
  { name: 'a stream that is asked for again', next: '/1' },
  { name: 'another stream', next: '/2' },
])('$name takes the place of the first, and no browser stores it', async ({ next }) => {
  let isBusy = false;
  answer = (request, response) => {
    if (isBusy) return response.writeHead(403).end();
    isBusy = true;
    // This provider counts a connection for 100 ms after its end. The relay asks again after 30 ms
    // and then 200 more, so the viewer never sees the refusal.
    request.on('close', () =>
      setTimeout(() => {
        isBusy = false;
      }, 100),
    );
    response.write('film');
  };
  const address = await open(tv, '/1');
  const first = await fetch(address);
  const second = await fetch(next === '/1' ? address : await open(tv, next), {
    headers: { Range: 'bytes=2-' },
  });
  expect([second.status, second.headers.get('cache-control')]).toEqual([200, 'no-store']);
  // Asking again ends the ticket's own first connection, and a new ticket ends the one before it.
  // Either way the first body breaks off.
  await expect(first.text()).rejects.toThrow();
  await second.body?.cancel();
});

test('a provider that refuses is asked once, and for some seconds only when a stream has just ended', async () => {
  let asked = 0;
  const ask = async (path: string) => {
    asked = 0;
    const { status, body } = await fetch(await open(tv, path));
    await body?.cancel();
    return [status, asked];
  };
  answer = async ({ url }, response) => {
    asked += 1;
    // Five seconds are as long as the relay reckons with a connection that is still counted, so it
    // gives up after this second refusal.
    if (url === '/secret/refused' && asked === 2) await service.moveClock(5000);
    const isOpen = url === '/secret/good' || (url === '/secret/late' && asked === 5);
    response.writeHead(isOpen ? 200 : url === '/secret/gone' ? 404 : 403).end('film');
  };
  await service.moveClock(60_000);
  expect(await ask('/late')).toEqual([403, 1]);
  expect(await ask('/good')).toEqual([200, 1]);
  // The good stream has just ended: one question, three more after the short pauses, and the
  // fifth, after the first long pause, is let in. A 404 gets no long pauses, hence the 4 below.
  expect(await ask('/late')).toEqual([200, 5]);
  expect(await ask('/gone')).toEqual([404, 4]);
  expect(await ask('/good')).toEqual([200, 1]);
  expect(await ask('/refused')).toEqual([403, 2]);
  // The refusal before has cleared the time of the ended connection, so nothing speaks for asking
  // again.
  expect(await ask('/refused')).toEqual([403, 1]);
});

test('an account that still counts the channel before, and says it was asked too often, is asked twice more', async () => {
  // Moves the service's clock by the pause instead of waiting, so the provider below sees the time
  // pass at once.
  const pause = vi.spyOn(timers, 'setTimeout').mockImplementation(async (ms = 0, value) => {
    await service.moveClock(ms);
    return value!;
  });
  // The relay imports setTimeout by name, and such an import follows a change to the module's
  // object only after this call. The same goes for the restore, without which later tests would
  // get the mock.
  syncBuiltinESMExports();
  let asked = 0;
  let countedUntil = 0;
  answer = ({ url }, response) => {
    asked += 1;
    const isFree = url === '/secret/before' || service.now() >= countedUntil;
    response.writeHead(isFree ? 200 : 429).end('live');
  };
  const zap = async (countedMs: number) => {
    await (await fetch(await open(tv, '/before'))).text();
    [asked, countedUntil] = [0, service.now() + countedMs];
    const { status, body } = await fetch(await open(tv, '/next'));
    await body?.cancel();
    return [status, asked];
  };
  // A 429 skips the short and long pauses. After 1000 ms the 900 are over at the second question;
  // 3900 need the pause of 3000 as well, and 60,000 outlast both.
  expect(await zap(900)).toEqual([200, 2]);
  expect(await zap(3900)).toEqual([200, 3]);
  expect(await zap(60_000)).toEqual([429, 3]);
  pause.mockRestore();
  syncBuiltinESMExports();
});

test('a stream that is opened again leaves the connection to the player that has taken it, while that one plays', async () => {
  answer = (_request, response) => void response.write('live');
  const openAgain = async (former: string) => {
    const opening = { url: address('/1'), former: new URL(former).pathname };
    return (await tv.call('POST', '/streams', opening)).code;
  };
  const mine = await open(tv, '/1');
  const other = new AbortController();
  await fetch(await open(tv, '/2'), { signal: other.signal });
  // The device's last ticket is now that of /2, so the former path doesn't match it, and its open
  // connection makes the relay refuse.
  expect(await openAgain(mine)).toBe('replaced');
  await service.moveClock(60_000);
  expect(await openAgain(mine)).toBe('replaced');
  other.abort();
  // A ticket still counts as in use for 30 seconds from when the relay sees its connection close.
  // That moment isn't known here, so the clock moves on with each attempt until one comes late
  // enough.
  await expect.poll(() => service.moveClock(60_000).then(() => openAgain(mine))).toBeUndefined();
});

test('where a provider ends the older connection for a new one, two devices don’t take it from each other for ever', async () => {
  const watching = new Set<ServerResponse>();
  answer = (_request, response) => {
    for (const older of watching) older.destroy();
    watching.clear();
    watching.add(response);
    response.write('live');
  };
  const other = await newViewer('relay-bedroom-tv');
  /** Plays until the provider ends it. */
  const watch = async (stream: string) => {
    const { status, body } = await fetch(stream);
    return { status, ended: new Response(body).text().catch(() => {}) };
  };
  const older = await open(tv, '/1');
  let mine = await watch(older);
  // The first stream has then lasted a minute when it is lost, so this loss isn't one of the quick
  // ones that the relay counts.
  await service.moveClock(60_000);
  const newer = await open(other, '/2');
  let theirs = await watch(newer);
  // In each round the older stream is lost at once to the newer, and its count goes to 1, then 2.
  // The newer one's losses don't count, since the older was asked for earlier.
  for (let time = 0; time < 2; time++) {
    await mine.ended;
    mine = await watch(older); // a channel that breaks off is opened again
    await theirs.ended;
    theirs = await watch(newer);
    expect([mine.status, theirs.status]).toEqual([200, 200]);
  }
  await mine.ended;
  // After two quick losses in a row, with the newer stream still in use, the older gets no further
  // turn, neither by its ticket nor by reopening with it as former.
  expect((await watch(older)).status).toBe(409);
  const reopening = { url: address('/1'), former: new URL(older).pathname };
  expect((await tv.call('POST', '/streams', reopening)).code).toBe('replaced');
  expect((await watch(await open(tv, '/1'))).status).toBe(200); // its user wants it back
});

test('two devices go on side by side where a provider ends each connection after some seconds', async () => {
  const responses: ServerResponse[] = [];
  answer = (_request, response) => {
    responses.push(response);
    response.write('live');
  };
  const [mine, theirs] = [await open(tv, '/1'), await open(await newViewer('relay-kitchen-tv'), '/2')];
  for (let time = 0; time < 4; time++) {
    const { status, body } = await fetch(mine);
    expect(status).toBe(200);
    await service.moveClock(9000);
    await fetch(theirs);
    await service.moveClock(1000);
    // The last response is the other device's, so the one before it is mine. It has lasted 9000 +
    // 1000 ms, more than the 3000 within which a loss counts as taken. So the count stays 0;
    // otherwise the third round would get a 409.
    responses.at(-2)!.destroy();
    await new Response(body).text().catch(() => {});
  }
});

test('a crowd of guests ends no stream that somebody watches, not even between two of its pieces', async () => {
  answer = ({ url }, response) => {
    if (url === '/secret/hls') response.end('#EXTM3U\n1.ts\n');
    else response.write('live');
  };
  const [hls, channel] = [await newViewer('pieces-tv'), await newViewer('channel-tv')];
  // Once read, this ticket ranks above those that were never read, though it has no connection
  // now.
  const pieces = await (await fetch(await open(hls, '/hls'))).text();
  const { body } = await fetch(await open(channel, '/1'));
  // One guest stands for many: to register each would take most of the time.
  const guest = await service.newDevice('one-of-many');
  const { db } = service.inside();
  const names = Array.from({ length: 510 }, (_, i) => `guest-${i}`);
  db.exec(
    `insert into devices (id, deviceKey, platform, createdAt, lastSeenAt)
       select value, value, 'web', 0, ${service.now()} from json_each('${JSON.stringify(names)}');
     insert into playlists (id, owner, name, type, url, createdAt)
       select 'of-' || id, 'device:' || id, 'TV', 'xtream', '${new URL(address('')).origin}', 0 from devices`,
  );
  // Hands the newest session, the guest's, to another device. Otherwise each opening would end the
  // guest's ticket before it, and the 500 that the relay keeps would never be reached.
  const become = db.prepare(
    'update sessions set deviceId = ? where rowid = (select max(rowid) from sessions)',
  );
  for (const name of names) {
    become.run(name);
    await open(guest, '/1');
  }
  expect((await fetch(service.url() + pieces.split('\n')[1])).status).toBe(200);
  await body!.cancel(); // it would be broken off
});

test('a provider that says nothing is left as soon as the viewer has left', async () => {
  let openCount = 0;
  answer = (request) => {
    openCount += 1;
    request.on('close', () => {
      openCount -= 1;
    });
  };
  const viewer = new AbortController();
  const waiting = fetch(await open(tv, '/1'), { signal: viewer.signal }).catch(() => {});
  // Waits until the request is with the provider; had the viewer left earlier, there might be
  // nothing to close.
  await expect.poll(() => openCount).toBe(1);
  viewer.abort();
  await waiting;
  await expect.poll(() => openCount).toBe(0);
});

test('a stream gets the headers that its list names, for its parts too', async () => {
  const seen: unknown[] = [];
  answer = ({ url, headers }, response) => {
    if (url === '/secret/list') {
      // The list gives one header in a line of its own and the other, percent-encoded, behind the
      // address. The stream is opened by the address alone.
      const entry = `#EXTINF:-1,One\n#EXTVLCOPT:http-user-agent=Box/1 (a&b)\n${address('/live')}|Referer=http%3A%2F%2Fsite.example%2F\n`;
      return response.end(`#EXTM3U\n${entry}`);
    }
    seen.push([url, headers['user-agent'], headers.referer]);
    response.end(url === '/secret/live' ? '#EXTM3U\npart.ts\n' : 'part');
  };
  const viewer = await service.newDevice('headers-tv');
  await viewer.call('POST', '/playlists', { name: 'TV', type: 'm3u', url: address('/list') });
  await expect.poll(async () => (await viewer.firstPlaylist()).status).toBe('ready');
  const manifest = await (await fetch(await open(viewer, '/live'))).text();
  await fetch(service.url() + manifest.split('\n')[1]);
  const headers = ['Box/1 (a&b)', 'http://site.example/'];
  expect(seen).toEqual([
    ['/secret/live', ...headers],
    ['/secret/part.ts', ...headers],
  ]);
});

test('a sign-in within an address is for its own host, and for the parts there', async () => {
  const seen: unknown[] = [];
  const note: RequestListener = ({ url, headers }, response) => {
    seen.push([
      url,
      headers.authorization && Buffer.from(headers.authorization.slice(6), 'base64').toString(),
    ]);
    response.end('part');
  };
  const elsewhere = createServer(note);
  await new Promise<void>((resolve) => elsewhere.listen(0, 'localhost', resolve));
  const other = `http://localhost:${(elsewhere.address() as AddressInfo).port}/other.ts`;
  answer = (request, response) =>
    request.url === '/secret/live'
      ? response.end(`#EXTM3U\nown.ts\n${address('/full.ts')}\n${other}\n`)
      : note(request, response);
  const viewer = await service.newDevice('basic-tv');
  const url = new URL('/', address(''));
  // The URL writes the @ in the password as %40, while the header has to carry it as p@ss.
  [url.username, url.password] = ['me', 'p@ss'];
  const account = { name: 'TV', type: 'xtream', url: url.href, username: 'me', password: 'secret' };
  expect((await viewer.call('POST', '/playlists', account)).status).toBe(200);
  const { body } = await viewer.call('POST', '/streams', { url: `${url.href}secret/live` });
  const manifest = await (await fetch(service.url() + (body as { path: string }).path)).text();
  for (const path of manifest.trim().split('\n').slice(1)) await fetch(service.url() + path);
  expect(seen).toEqual([
    ['/secret/own.ts', 'me:p@ss'],
    ['/secret/full.ts', 'me:p@ss'],
    ['/other.ts', undefined],
  ]);
  elsewhere.close();
});

test('a manifest that names more than any stream has is refused', async () => {
  // These are 200,002 characters after the first line, fewer than the one name in the next test
  // has, so it is the number of names that is too much.
  answer = (_request, response) => response.end(`#EXTM3U\n${'a\n'.repeat(100_001)}`);
  expect((await fetch(await open(tv, '/1'))).status).toBe(502);
});

test('a manifest with a name of 500,000 letters holds nobody up', async () => {
  answer = (_request, response) => response.end(`#EXTM3U\n${'a'.repeat(500_000)}\n`);
  expect(await (await fetch(await open(tv, '/1'))).text()).toContain('/relay/');
});

test('the stream of a device that is unlinked ends', async () => {
  answer = (_request, response) => void response.write('live');
  const [phone, television] = [await service.newDevice('unlinking-phone'), await newViewer('unlinked-tv')];
  await service.signUp(phone, 'unlink@example.com');
  const { deviceId } = await television.session(
    television.call('POST', '/auth/login', { email: 'unlink@example.com', password: 'long enough' }),
  );
  const stream = await fetch(await open(television, '/1'));
  expect((await phone.call('POST', `/auth/devices/${deviceId}/unlink`)).status).toBe(204);
  await expect(stream.text()).rejects.toThrow();
});

// Link-local addresses in three forms, the last an IPv4 address within an IPv6 one.
test.each(['http://169.254.169.254/latest', 'http://[fe80::1]/', 'http://[::ffff:169.254.1.1]/'])(
  'a provider leads nobody to %s',
  async (target) => {
    const hosts = new Set<string>();
    // A 502 could also come from a connection that was tried and failed, so the test notes each
    // host that undici sets out to connect to.
    const note = (message: unknown) =>
      hosts.add((message as { connectParams: { hostname: string } }).connectParams.hostname);
    subscribe('undici:client:beforeConnect', note);
    answer = (_request, response) => response.writeHead(302, { Location: target }).end();
    expect((await fetch(await open(tv, '/1'))).status).toBe(502);
    unsubscribe('undici:client:beforeConnect', note);
    hosts.delete('localhost');
    expect([...hosts]).toEqual([]);
  },
);
