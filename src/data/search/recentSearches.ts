import { create } from 'zustand';
import { createWriteChain } from '@/app/writeChain';
import { keyValueStore } from '@/native/keyValueStore';

const KEY = 'tesk.search.recent';
const MAX_RECENT = 8;
const MIN_LENGTH = 2;

/** What was searched for on this device, newest first. It stays whoever signs in. */
export const useRecentSearches = create<{ recent: readonly string[] }>(() => ({ recent: [] }));

export const loadRecent = () =>
  writes(async () => useRecentSearches.setState({ recent: parseRecent(await readStored()) }));

export const recordRecent = (query: string) => change((recent) => withQuery(recent, query));

export const clearRecent = () => change(() => []);

/** A known query moves to the top, as it is written now. */
export function withQuery(recent: readonly string[], query: string): readonly string[] {
  const text = query.trim();
  if (text.length < MIN_LENGTH) return recent;
  const others = recent.filter((other) => other.toLowerCase() !== text.toLowerCase());
  return [text, ...others].slice(0, MAX_RECENT);
}

/** Whatever is stored, the list can be shown. */
export function parseRecent(stored: string | null): string[] {
  let value: unknown;
  try {
    value = JSON.parse(stored ?? '');
  } catch {
    return [];
  }
  if (!Array.isArray(value)) return [];
  return value.filter((text) => typeof text === 'string' && text.trim() !== '').slice(0, MAX_RECENT);
}

const writes = createWriteChain('recentSearches');

const readStored = () => keyValueStore.get(KEY).catch(() => null);

/** Changes what is stored by then: another tab may have added to it. */
function change(update: (recent: readonly string[]) => readonly string[]) {
  void writes(async () => {
    const recent = update(parseRecent(await readStored()));
    useRecentSearches.setState({ recent });
    await keyValueStore.set(KEY, JSON.stringify(recent));
  }).catch(() => {}); // it is shown all the same
}
