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
      writes(write).catch(() => {}); // the cache in memory is unaffected
    }, THROTTLE_MS);
  },

  async restoreClient() {
    latest = undefined; // what a former owner had left to store
    const text = await readChunked(BASE);
    if (text === null) return undefined;
    const client: PersistedClient = JSON.parse(text);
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
      await keyValueStore.remove(WRITER_KEY);
      await removeChunked(BASE);
    }),
};

const BASE = 'tesk.rq.cache';
/** Names the tab whose text is stored: only that one may leave a part of it as it is. */
const WRITER_KEY = `${BASE}:writer`;
const thisTab = `${Math.random()}`;
const THROTTLE_MS = 2000;

const writes = createWriteChain('queryCache');
let latest: PersistedClient | undefined;
let isDue = false;

/** What the stored text consists of, in its order. */
type Written = { head: string; queries: { query: StoredQuery; text: string }[] };
let written: Written = { head: '', queries: [] };

async function write() {
  if (!latest) return;
  const { buster, timestamp, clientState } = latest;
  if ((await keyValueStore.get(WRITER_KEY)) !== thisTab) {
    written = { head: '', queries: [] };
    await keyValueStore.set(WRITER_KEY, thisTab);
  }
  const head = `{"buster":${JSON.stringify(buster)},"clientState":{"mutations":[],"queries":[`;
  const queries = inOrderOfChange(clientState.queries);
  const firstChange = queries.findIndex((query, i) => query !== written.queries[i]);
  const unchanged = head !== written.head ? 0 : firstChange < 0 ? queries.length : firstChange;

  const parts = queries.flatMap(({ text }, i) => [i === 0 ? head : ',', text]);
  const storedLength = parts.slice(0, 2 * unchanged).reduce((length, part) => length + part.length, 0);
  const piece = Math.floor(storedLength / CHUNK_LENGTH);
  parts.push(`${queries.length === 0 ? head : ''}]},"timestamp":${timestamp}}`);

  written = { head: '', queries: [] }; // until the write is done, nothing is known of the store
  await writeChunked(BASE, joinFrom(piece * CHUNK_LENGTH, parts), piece);
  written = { head, queries };
}

/** What didn't change keeps its place and its text, also when it was fetched again; the rest goes to the end. */
function inOrderOfChange(queries: readonly StoredQuery[]): Written['queries'] {
  const current = new Map(queries.map((query) => [query.queryHash, query]));
  const kept = written.queries.filter(({ query }) => {
    const now = current.get(query.queryHash)?.state;
    return now?.data === query.state.data && now?.isInvalidated === query.state.isInvalidated;
  });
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
