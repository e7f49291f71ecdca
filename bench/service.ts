/*
 * Measures the service with a large library: first how it takes the list in from a provider in a
 * second process, then how long its answers take beside the least work that could give them. The
 * service runs in this process, so its database can be asked directly for progress and for bare
 * queries. The order matters: the list and its guide have to be in before anything is compared,
 * and progress and favourites are stored before the answers that show them. The result is one text
 * with a line for each comparison.
 */
import { spawn } from 'node:child_process';
import { createReadStream, existsSync, mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { createServer, get } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { sampleAccount } from '../service/sample/provider';
import { startServer } from '../service/server';
import { median } from './median';

/**
 * Fixed beforehand: the provider's output is ignored, so it could not tell which port it had
 * picked.
 */
const PROVIDER_PORT = 4290;

/** Takes in 50,000 channels, 100,000 films and a week of guide, and asks for what the app asks for. */
async function largeLibrary(): Promise<string> {
  const folder = mkdtempSync(join(tmpdir(), 'bench-service-'));
  const appDir = join(folder, 'none');
  // The provider has a process of its own, or its work would count as the service's.
  const provider = spawn(process.execPath, ['--import', 'tsx', 'service/main.ts'], {
    env: {
      ...process.env,
      PORT: `${PROVIDER_PORT}`,
      SAMPLE: 'large',
      DATA_DIR: join(folder, 'provider'),
      APP_DIR: appDir,
    },
    stdio: 'ignore',
  });
  const server = await startServer({ dataDir: join(folder, 'service'), port: 0, appDir, sample: 'off' });
  // Whatever fails in between, the provider is ended and the folder removed. The service closes
  // first, since its data lies in that folder.
  try {
    return await measure(server, folder, provider.pid!);
  } finally {
    provider.kill();
    await server.close();
    rmSync(folder, { recursive: true, force: true });
  }
}

type Server = Awaited<ReturnType<typeof startServer>>;

async function measure({ url, service: { library } }: Server, folder: string, providerPid: number) {
  // Both helpers read this variable when they are called, so requests made after the session is
  // opened carry its token without being told.
  let token = '';
  const send = (path: string, body: object) =>
    fetch(`${url}/api/v1${path}`, {
      method: 'POST',
      headers: { Authorization: `Bearer ${token}`, 'Content-Type': 'application/json' },
      body: JSON.stringify(body),
    });
  const read = (path: string) => receive(`${url}/api/v1${path}`, token);

  const publicUrl = `http://localhost:${PROVIDER_PORT}`;
  // The new process needs a while to listen. Until then the connection is refused, which counts as
  // not yet instead of ending the run.
  await until(() => receive(`${publicUrl}/api/v1/health`).then(Boolean, () => false));
  const session = await send('/auth/device', { deviceKey: 'bench-device', platform: 'androidtv' });
  ({ token } = (await session.json()) as { token: string });

  const startedAt = performance.now();
  const account = sampleAccount({ dataDir: join(folder, 'provider'), publicUrl });
  await send('/playlists', { name: 'Large', type: 'xtream', ...account });
  // Pluck makes each query give the bare value instead of a row. Before there is a catalog, get
  // gives undefined, which the loop below takes as not done.
  const id = library.prepare<[], string>('select playlistId from catalogs').pluck();
  const itemCount = library.prepare<[], number>('select channels + movies + series from catalogs').pluck();
  const hasGuide = library.prepare<[], 0 | 1>('select hasGuide from catalogs').pluck();
  let [itemsPerSecond, peakMb, slowestMs] = [0, 0, 0];
  // Each round times one small request while the list is taken in, so a service that is blocked by
  // the work shows up as a slow answer. The loop ends only when the guide is in as well, which is
  // later than the items are counted.
  await until(async () => {
    const askedAt = performance.now();
    await read('/playlists');
    slowestMs = Math.max(slowestMs, performance.now() - askedAt);
    // The largest single process counts, not their sum.
    peakMb = Math.max(peakMb, ...childrenMb(providerPid));
    const count = itemCount.get();
    // Set once, at the first count above zero: 150,000 items seen after 30 seconds make 5000 a
    // second. Later rounds would only add the time of the guide.
    if (count && !itemsPerSecond) itemsPerSecond = (1000 * count) / (performance.now() - startedAt);
    return hasGuide.get() === 1;
  });
  const lines = [
    `taking in a large list: ${itemsPerSecond.toFixed(0)} items a second, ${peakMb.toFixed(0)} MB (at most 1000); the slowest answer meanwhile took ${slowestMs.toFixed(0)} ms`,
  ];

  const playlistId = id.get()!;
  const catalogs = join(folder, 'service', 'catalogs');
  const snapshot = join(catalogs, readdirSync(catalogs).find((name) => name.includes('.snapshot.'))!);
  // While this is null the plain server streams the snapshot's file; afterwards it sends these
  // bytes from memory. So one server is the lower bound for both kinds of comparison.
  let ready: Buffer | null = null;
  const plain = createServer((_request, response) => {
    if (ready) response.end(ready);
    else createReadStream(snapshot).pipe(response);
  });
  await new Promise<void>((resolve) => plain.listen(0, resolve));
  const plainUrl = `http://localhost:${(plain.address() as AddressInfo).port}`;
  lines.push(
    await compare('the warm snapshot against sending its file', 1.2, {
      ours: () => read(`/catalog/${playlistId}/snapshot`),
      least: () => receive(plainUrl),
    }),
  );

  // Has to come before the answers below, or home, the begun titles and the favourites would have
  // nothing of this to show.
  await watchAndSave(library, playlistId, send);
  const watched = someOf(library, 'l').slice(0, 30);
  // The window reaches from now to four hours ahead.
  const [from, to] = [0, 4].map((hours) => new Date(Date.now() + hours * 3_600_000).toISOString());
  for (const [name, path, limit] of [
    ['home', '/home', 15],
    ['what was begun', '/continue-watching', 20],
    ['200 favourites', '/follows', 15],
    ['a page of films', `/catalog/${playlistId}/movies`, 5],
    [
      'the guide of 30 channels',
      `/catalog/${playlistId}/epg/window?channels=${watched}&from=${from}&to=${to}`,
      8,
    ],
  ] as const) {
    // Fetched once outside the measurement, so that the plain server can send the same content
    // without any work to make it.
    const answer = await fetch(`${url}/api/v1${path}`, { headers: { Authorization: `Bearer ${token}` } });
    ready = Buffer.from(await answer.arrayBuffer());
    lines.push(
      await compare(`${name} against sending its ${Math.round(ready.length / 1000)} KB`, limit, {
        ours: () => read(path),
        least: () => receive(plainUrl),
      }),
    );
  }
  plain.close();

  // Each bare query comes with a request that needs none, so that only our own work is left to compare.
  const bare = (query: () => unknown) => async () => {
    // The query runs synchronously and its rows are dropped; the request after it adds the cost of
    // a round trip that the other side has too.
    query();
    await read('/preferences');
  };
  // Only channels with a guide, in the order of the list, so that each query for their programmes
  // has an id to look for.
  const channels = library
    .prepare<[], { extId: string; guideId: string }>(
      `select extId, guideId from items where kind = 'l' and guideId is not null order by position limit 100`,
    )
    .all();
  // Called with a day ago as the earliest start and now as the time the stop must be after. At
  // 20:30 a programme from 19:00 to 20:00 is left out, and the one from 20:00 to 21:00 comes
  // first, so a limit of 2 gives now and next.
  const guide = library.prepare(
    'select * from programmes where playlistId = ? and guideId = ? and start >= ? and stop > ? order by start limit ?',
  );
  const now = Date.now();
  const dayAgo = now - 86_400_000;
  // The text may stand anywhere in a name, so the names have to be looked through one by one.
  const scan = library.prepare('select extId from items where playlistId = ? and instr(searchName, ?) > 0');
  lines.push(
    await compare('now and next of 100 channels against the bare query', 3, {
      ours: () =>
        read(`/catalog/${playlistId}/epg/now?channels=${channels.map(({ extId }) => extId).join()}`),
      least: bare(() => channels.map(({ guideId }) => guide.all(playlistId, guideId, dayAgo, now, 2))),
    }),
    await compare("one channel's day against the bare query", 3, {
      ours: () => read(`/catalog/${playlistId}/epg?channelExtId=${channels[0]!.extId}`),
      least: bare(() => guide.all(playlistId, channels[0]!.guideId, dayAgo, now, 40)),
    }),
    await compare('a search against the bare scan of all names', 3, {
      ours: () => read('/search?q=harbour'),
      least: bare(() => scan.all(playlistId, 'harbour')),
    }),
    await compare('who shows a match, by name and guide, against the bare scan of all names', 3, {
      // The middle part counts whole spans of three days since 1970, so it moves on with the date
      // instead of staying at a fixed one.
      ours: () => read(`/sports/fixtures/4001.${Math.floor(now / (3 * 86_400_000))}.0/channels`),
      least: bare(() => scan.all(playlistId, 'harbour')),
    }),
  );
  return lines.join('\n');
}

type Library = Server['service']['library'];

/**
 * The first hundred of a kind in the order of the list, or fewer if there are not so many. The
 * order keeps the choice the same for each call.
 */
const someOf = (library: Library, kind: 'l' | 'm' | 's') =>
  library
    .prepare<[string], string>('select extId from items where kind = ? order by position limit 100')
    .pluck()
    .all(kind);

/** What somebody has after some months. */
async function watchAndSave(
  library: Library,
  playlistId: string,
  send: (path: string, body: object) => Promise<unknown>,
) {
  const [films, series, channels] = [someOf(library, 'm'), someOf(library, 's'), someOf(library, 'l')];
  // One minute into ten, so each entry is begun and far from its end.
  const place = { positionSec: 60, durationSec: 600, updatedAt: new Date().toISOString() };
  // One request for each kind, with all its entries, while favourites below go one by one.
  for (const [kind, refs] of [
    ['movie', films.map((extId) => `item:${playlistId}~m~${extId}`)],
    ['episode', series.map((extId) => `item:${playlistId}~s~${extId}:1:1`)],
    ['live', channels.map((extId) => `channel:${playlistId}:${extId}`)],
  ] as const)
    await send('/progress', { items: refs.map((canonicalRef) => ({ kind, canonicalRef, ...place })) });
  // A hundred films here and a hundred channels below make the 200 favourites that are measured.
  for (const extId of films)
    await send('/follows', { entityType: 'movie', entityRef: `item:${playlistId}~m~${extId}` });
  for (const extId of channels)
    await send('/follows', { entityType: 'channel', entityRef: `${playlistId}:${extId}` });
}

/** The middle of several runs in turn, so that a busy moment hits both sides. */
async function compare(
  name: string,
  limit: number,
  { ours, least }: Record<'ours' | 'least', () => Promise<unknown>>,
): Promise<string> {
  const timeOf = async (work: () => Promise<unknown>) => {
    const startedAt = performance.now();
    await work();
    return performance.now() - startedAt;
  };
  const times = { ours: [] as number[], least: [] as number[] };
  await ours(); // the first one warms up
  // An odd number, so the middle is a time that was really measured: the sixteenth of 31.
  for (let run = 0; run < 31; run++) {
    times.ours.push(await timeOf(ours));
    times.least.push(await timeOf(least));
  }
  const [ourMs, leastMs] = [median(times.ours), median(times.least)];
  // 6 ms against 5 ms gives 1.20. The limit is printed beside it and not enforced.
  return `${name}: ${ourMs.toFixed(1)} ms, ${(ourMs / leastMs).toFixed(2)} of it; at most ${limit}`;
}

/** Takes an answer as it is sent: unpacking it would count for both sides. */
const receive = (url: string, token = '') =>
  new Promise<true>((resolve, reject) => {
    // The body is read and thrown away; without resume the end would never come. The status is not
    // looked at: only a failed connection rejects.
    get(url, { headers: { Authorization: `Bearer ${token}` } }, (response) =>
      response.resume().on('end', () => resolve(true)),
    ).on('error', reject);
  });

async function until(isDone: () => Promise<boolean>) {
  // The pause begins after the check has answered, so two checks never overlap, however slow one
  // is.
  while (!(await isDone())) await new Promise((resolve) => setTimeout(resolve, 50));
}

/** The most memory that each process beside the service has held, where the system tells. */
function childrenMb(exceptPid: number): number[] {
  // Linux lists the child processes here, separated by spaces. Elsewhere the file is missing, the
  // list stays empty and the peak is printed as 0 MB.
  const children = `/proc/${process.pid}/task/${process.pid}/children`;
  if (!existsSync(children)) return [];
  // The text may end in a space, which leaves an empty entry to drop. VmHWM is the peak in kB, so
  // 512,000 becomes 500 MB; a process without that line counts as 0.
  return readFileSync(children, 'utf8')
    .split(' ')
    .filter((pid) => pid && pid !== `${exceptPid}` && existsSync(`/proc/${pid}/status`))
    .map(
      (pid) => Number(/VmHWM:\s+(\d+)/.exec(readFileSync(`/proc/${pid}/status`, 'utf8'))?.[1] ?? 0) / 1024,
    );
}

export const service = [largeLibrary];
