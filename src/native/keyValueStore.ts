/*
 * Keeps texts in one object store, with `open` awaited at the start of each access. Single writes
 * and removals are batches of one, so they share the batch's transaction handling.
 */
import { createDatabase } from './database';

/** Texts by key. Each call is one transaction: a reader sees all of a `multiSet` or nothing of it. */
export const keyValueStore = {
  async get(key: string): Promise<string | null> {
    return (await (await open()).get(STORE, key)) ?? null;
  },

  set: (key: string, value: string) => keyValueStore.multiSet([[key, value]]),

  remove: (key: string) => keyValueStore.multiRemove([key]),

  async keys(): Promise<string[]> {
    return (await (await open()).getAllKeys(STORE)) as string[];
  },

  async multiGet(keys: readonly string[]): Promise<(string | null)[]> {
    const store = (await open()).transaction(STORE).store;
    // All reads start without an await between them, as an IndexedDB transaction ends once it has
    // no requests left. Results keep the order of `keys`.
    const values = await Promise.all(keys.map((key) => store.get(key)));
    return values.map((value) => value ?? null);
  },

  async multiSet(entries: readonly (readonly [key: string, value: string])[]): Promise<void> {
    const { store, done } = (await open()).transaction(STORE, 'readwrite');
    // `done` is awaited together with the puts, so a failure of either rejects this one promise.
    await Promise.all([...entries.map(([key, value]) => store.put(value, key)), done]);
  },

  async multiRemove(keys: readonly string[]): Promise<void> {
    const { store, done } = (await open()).transaction(STORE, 'readwrite');
    await Promise.all([...keys.map((key) => store.delete(key)), done]);
  },
};

const STORE = 'values';
const open = createDatabase('', STORE);
