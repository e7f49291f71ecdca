/*
 * Puts an object on the page by which a benchmark measures the stored library in a real browser:
 * the time to load and index it, the time that bare reading and parsing take for comparison, and
 * how long single works block the thread. Its open must be awaited first, since the measures rely
 * on the session, the filled store and the stored snapshot. The works act on the app's real
 * stores, so one may change what the next one finds.
 */
import { openDB } from 'idb';
import { queryOwnerScope } from '@/app/ownerScope';
import { ensureSession, useAuthStore } from '@/app/session';
import { followShownPlaylist, hydrateCatalog } from '@/data/catalog/catalogFlows';
import { buildIndexes } from '@/data/catalog/catalogIndexes';
import { loadPersistedSnapshot, persistSnapshot, readRegistry } from '@/data/catalog/catalogStorage';
import { useCatalogStore } from '@/data/catalog/catalogStore';
import { startEpgNowAllWarm } from '@/data/guide/epgNow';
import { epgNowRows } from '@/data/guide/epgNowRows';

/**
 * There is no time limit: a condition that never comes true keeps this asking every 20 ms.
 */
const until = async (isDone: () => boolean | Promise<boolean>) => {
  while (!(await isDone())) await new Promise((resolve) => setTimeout(resolve, 20));
};

const owner = () => queryOwnerScope(useAuthStore.getState().session)!;

/**
 * The playlist and version are taken to be set, so this is only for when the catalog is ready.
 */
const shown = () => {
  const { playlistId, version, categories, channels, movies, series } = useCatalogStore.getState();
  return { playlistId: playlistId!, version: version!, categories, channels, movies, series };
};

/** How long the busiest moment of some work kept everything else waiting. */
async function longestBlock(work: () => Promise<unknown>): Promise<number> {
  // A message sent to oneself comes back as soon as the thread is free, without the delay that
  // browsers add to nested timers. The gap between two is thus what anything else had to wait:
  // turns at 0, 3 and 53 ms give 50.
  const turns = new MessageChannel();
  let lastAt = performance.now();
  let longestMs = 0;
  turns.port1.onmessage = () => {
    const now = performance.now();
    longestMs = Math.max(longestMs, now - lastAt);
    lastAt = now;
    turns.port2.postMessage(null);
  };
  turns.port2.postMessage(null);
  await work();
  // Without this the messages would go round for ever and disturb the next measure.
  turns.port1.close();
  return longestMs;
}

async function timeOf(work: () => Promise<unknown>): Promise<number> {
  const startedAt = performance.now();
  await work();
  return performance.now() - startedAt;
}

/** The stored texts, read and parsed one after the other, with nothing of the app. */
async function readAndParse() {
  const database = await openDB('tesk.tv');
  const keys = (await database.getAllKeys('values')) as string[];
  // Only the keys that end in ":count" name a part. The group keeps what stands before that, and
  // all other keys add nothing.
  const parts = keys.flatMap((key) => /^(tesk\.catalog\.s.*):count$/.exec(key)?.[1] ?? []);
  const parsed: unknown[] = [];
  for (const part of parts) {
    const pieces = await database.getAll('values', IDBKeyRange.bound(`${part}:0`, `${part}:9`));
    parsed.push(JSON.parse(pieces.join('')));
  }
  database.close();
  return parsed;
}

const works = {
  indexing: () => buildIndexes(shown()),
  storing: () => persistSnapshot(shown(), owner(), () => true),
  async refreshing() {
    // The made-up version serves as a mark: the refresh is done once another has taken its place.
    useCatalogStore.setState({ version: 'former@en' });
    followShownPlaylist();
    await until(() => shown().version !== 'former@en');
  },
  async warming() {
    startEpgNowAllWarm();
    await until(() => epgNowRows.size > 0);
  },
};

/** What the library costs a television on which the app was open before, for bench/catalog.ts to ask. */
const catalog = {
  async open() {
    await ensureSession();
    hydrateCatalog();
    await until(() => useCatalogStore.getState().status === 'ready');
    // The store can be ready before the registry has an entry, so both are waited for.
    await until(async () => (await readRegistry(owner())).length > 0);
  },
  bootMs: () => timeOf(async () => buildIndexes((await loadPersistedSnapshot(shown().playlistId))!)),
  readAndParseMs: () => timeOf(readAndParse),
  /** The longest moment that a work holds the screen up. */
  blockMs: (work: keyof typeof works) => longestBlock(works[work]),
};
export type Catalog = typeof catalog;

Object.assign(globalThis, { catalog });
