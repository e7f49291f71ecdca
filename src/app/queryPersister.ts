import type { PersistedClient, Persister } from '@tanstack/react-query-persist-client';
import { keyValueStore } from '@/native/keyValueStore';
import { CHUNK_LENGTH, readChunked, removeChunked, writeChunked } from './chunkedValue';
import { createWriteChain } from './writeChain';

type StoredQuery = PersistedClient['clientState']['queries'][number];

/**
 * Stores the query cache as one text, in which the queries stand in the order of their last change. So
 * a small answer that changes often stands at the end, and only the pieces from there on are written:
 * the 50,000 channels before it stay as they are.
 */
export const queryPersister: Persister = {
  persistClient(client) {
    latest = client;
    if (isDue) return;
    isDue = true;
    setTimeout(() => {
      isDue = false;
      storeNow();
    }, THROTTLE_MS);
  },

  async restoreClient() {
    latest = undefined; // what a former owner had left to store
    const text = await readChunked(BASE);
    if (text === null) return undefined;
    const client: StoredClient = JSON.parse(text);
    written = knownOf(client, text);
    for (const { state } of client.clientState.queries) {
      // What failed in a former run says nothing about this one.
      Object.assign(state, { status: 'success', error: null });
      // Answers from a time when the clock ran ahead would stay fresh until then.
      if (state.dataUpdatedAt > Date.now()) state.dataUpdatedAt = 0;
    }
    return client;
  },

  removeClient: () =>
    writes(async () => {
      await keyValueStore.remove(MARK_KEY);
      await removeChunked(BASE);
    }),
};

/** For what somebody has just changed: they may close the app before the next regular write. */
export function storeNow() {
  writes(write).catch(() => {}); // the cache in memory is unaffected
}

const BASE = 'tesk.rq.cache';
/** The mark of what was stored last, perhaps by another tab: only who knows that text may leave a part of it. */
const MARK_KEY = `${BASE}:mark`;
const THROTTLE_MS = 2000;

const writes = createWriteChain('queryCache');
let latest: PersistedClient | undefined;
let isDue = false;

type StoredClient = PersistedClient & {
  mark?: string;
  /** Of the queries' texts, so that the next start knows them without making them again. */
  lengths?: number[];
};

/** What the stored text consists of, in its order. */
type Written = { mark: string | null; head: string; queries: { query: StoredQuery; text: string }[] };
const NOTHING: Written = { mark: null, head: '', queries: [] };
let written = NOTHING;

const headOf = (buster: string) =>
  `{"buster":${JSON.stringify(buster)},"clientState":{"mutations":[],"queries":[`;

function knownOf({ buster, clientState, mark, lengths }: StoredClient, stored: string): Written {
  if (!mark || !lengths) return NOTHING;
  const head = headOf(buster);
  let end = head.length - 1;
  const queries = clientState.queries.map((query, i) => {
    const start = end + 1; // behind the comma
    end = start + lengths[i]!;
    return { query, text: stored.slice(start, end) };
  });
  return { mark, head, queries };
}

async function write() {
  if (!latest) return;
  const { buster, timestamp, clientState } = latest;
  if ((await keyValueStore.get(MARK_KEY)) !== written.mark) written = NOTHING;
  const head = headOf(buster);
  const queries = inOrderOfChange(clientState.queries);
  const firstChange = queries.findIndex((query, i) => query !== written.queries[i]);
  const unchanged = head !== written.head ? 0 : firstChange < 0 ? queries.length : firstChange;

  const parts = queries.flatMap(({ text }, i) => [i === 0 ? head : ',', text]);
  const storedLength = parts.slice(0, 2 * unchanged).reduce((length, part) => length + part.length, 0);
  const piece = Math.floor(storedLength / CHUNK_LENGTH);
  const mark = `${Math.random()}`;
  const lengths = queries.map(({ text }) => text.length);
  const end = `]},"timestamp":${timestamp},"mark":"${mark}","lengths":[${lengths}]}`;
  parts.push(queries.length === 0 ? head + end : end);

  written = NOTHING; // until the write is done, nothing is known of the store
  await keyValueStore.set(MARK_KEY, mark);
  await writeChunked(BASE, joinFrom(piece * CHUNK_LENGTH, parts), piece);
  written = { mark, head, queries };
}

/**
 * What didn't change keeps its place and its text, also when it was fetched again; the rest goes to the end. Whether
 * it is to be asked for again needn't be stored: after a start everything is.
 */
function inOrderOfChange(queries: readonly StoredQuery[]): Written['queries'] {
  const current = new Map(queries.map((query) => [query.queryHash, query]));
  const kept = written.queries.filter(
    ({ query }) => current.get(query.queryHash)?.state.data === query.state.data,
  );
  for (const { query } of kept) current.delete(query.queryHash);
  return [...kept, ...[...current.values()].map((query) => ({ query, text: JSON.stringify(query) }))];
}

/** The text from a position on. What stands before it, which can be millions of characters, isn't copied. */
function joinFrom(position: number, parts: readonly string[]): string {
  let start = 0;
  const rest = parts.map((part) => {
    const skipped = Math.max(0, position - start);
    start += part.length;
    return part.slice(skipped);
  });
  return rest.join('');
}
