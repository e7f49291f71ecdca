import type { PersistedClient, Persister } from '@tanstack/react-query-persist-client';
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
    const text = await readChunked(BASE);
    return text === null ? undefined : JSON.parse(text);
  },

  removeClient() {
    written = { head: '', queries: [] };
    return writes(() => removeChunked(BASE));
  },
};

const BASE = 'tesk.rq.cache';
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
  const head = `{"buster":${JSON.stringify(buster)},"clientState":{"mutations":[],"queries":[`;
  const queries = inOrderOfChange(clientState.queries);
  const firstChange = queries.findIndex((query, i) => query !== written.queries[i]);
  const unchanged = head !== written.head ? 0 : firstChange < 0 ? queries.length : firstChange;

  const parts = queries.map(({ text }, i) => (i === 0 ? head : ',') + text);
  const end = `${parts.length === 0 ? head : ''}]},"timestamp":${timestamp}}`;
  const starts = [0];
  for (const { length } of parts) starts.push(starts.at(-1)! + length);
  // The first piece to write begins somewhere inside a part: that part is needed whole.
  const piece = Math.floor(starts[unchanged]! / CHUNK_LENGTH);
  const part = starts.findLastIndex((start) => start <= piece * CHUNK_LENGTH);
  const tail = parts.slice(part).join('') + end;

  written = { head: '', queries: [] }; // until the write is done, nothing is known of the store
  await writeChunked(BASE, tail.slice(piece * CHUNK_LENGTH - starts[part]!), piece);
  written = { head, queries };
}

/** What didn't change keeps its place and its text; the rest goes to the end. */
function inOrderOfChange(queries: readonly StoredQuery[]): Written['queries'] {
  const current = new Map(queries.map((query) => [query.queryHash, query]));
  const kept = written.queries.filter(({ query }) => {
    const now = current.get(query.queryHash)?.state;
    return now?.data === query.state.data && now?.dataUpdatedAt === query.state.dataUpdatedAt;
  });
  for (const { query } of kept) current.delete(query.queryHash);
  return [...kept, ...[...current.values()].map((query) => ({ query, text: JSON.stringify(query) }))];
}
