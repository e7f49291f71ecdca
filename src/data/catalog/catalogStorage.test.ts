/*
 * Stores whole catalogs through `persistSnapshot` and checks what a later start would load, what
 * the registry lists and which keys remain. Interrupted writes are imitated by making the store's
 * write methods reject after a given count, which lets one test stop a copy at each successive
 * write.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { ChannelDto } from '@/api/contracts/catalog';
import type { OwnerScope } from '@/app/ownerScope';
import { keyValueStore } from '@/native/keyValueStore';
import type { CatalogSnapshot } from './catalogIndexes';

// `persistSnapshot` waits for this before every part it writes; here it resolves at once.
vi.mock('@/native/frames', () => ({ afterInteractions: () => Promise.resolve() }));
const { loadPersistedSnapshot, persistSnapshot, readRegistry, wipeOtherOwners } = await import(
  './catalogStorage'
);

const OWNER = 'device:d' as OwnerScope;

/** More channels than one stored part holds, each with the version in its name. */
const snapshot = (playlistId: string, version: string, channels = 2501): CatalogSnapshot => ({
  playlistId,
  version,
  categories: [{ id: 'c', kind: 'live', name: version, adult: false }],
  channels: Array.from({ length: channels }, (_, i) => ({ id: `${i}`, name: version }) as ChannelDto),
  movies: [],
  series: [],
});
const store = (catalog: CatalogSnapshot) => persistSnapshot(catalog, OWNER, () => true);

afterEach(() => vi.restoreAllMocks());

/** From the given write on, nothing reaches the storage: as if the page had been killed. */
function killAfter(writes: number) {
  // Both methods draw on this one count. With 2, two writes pass and the third and all later ones
  // reject, including those that would clean up.
  let left = writes;
  for (const name of ['multiSet', 'multiRemove'] as const) {
    const write = keyValueStore[name] as (entries: never) => Promise<void>;
    vi.spyOn(keyValueStore, name).mockImplementation(((entries: never) => {
      left -= 1;
      return left < 0 ? Promise.reject(new Error('killed')) : write(entries);
    }) as never);
  }
  return () => left < 0;
}

test('killed between any two writes, the next start has the former or the new library, whole', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const found: string[] = [];
  for (let writes = 0; ; writes++) {
    await store(snapshot('p', 'old'));
    const wasKilled = killAfter(writes);
    // This resolves even when killed, because `persistSnapshot` catches the failure itself. The
    // old copy was stored whole just before, so each round starts from the same library.
    await store(snapshot('p', 'new'));
    vi.restoreAllMocks();
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    const loaded = await loadPersistedSnapshot('p');
    found.push(loaded!.version);
    // The 2501 channels fill one part of 2500 and another of 1, and each name carries the version,
    // so parts of two copies mixed together would not be equal.
    expect(loaded).toEqual(snapshot('p', loaded!.version));
    // The limit was never reached, so the copy ran to its end and a higher limit would show
    // nothing new.
    if (!wasKilled()) break;
  }
  expect(new Set(found)).toEqual(new Set(['old', 'new']));
  expect(found.at(-1)).toBe('new');
});

test('four playlists used in turn leave three, and nothing of the first', async () => {
  for (const id of ['a', 'b', 'c', 'd']) await store(snapshot(id, '1', 1));
  expect(await readRegistry(OWNER)).toEqual(['d', 'c', 'b']);
  expect(await readRegistry('device:other' as OwnerScope)).toEqual([]);
  const keys = await keyValueStore.keys();
  // Matches both kinds of key: the pointer, which ends in `:a`, and the slots' keys, which contain
  // `.a:`.
  expect(keys.filter((key) => /[.:]a(:|$)/.test(key))).toEqual([]);
  expect(await loadPersistedSnapshot('a')).toBeNull();
});

test('the next owner of the device finds nothing of the former one', async () => {
  const ofCatalogs = async () => (await keyValueStore.keys()).filter((key) => key.startsWith('tesk.catalog'));
  await store(snapshot('mine', '1', 1));
  await wipeOtherOwners(OWNER);
  expect(await loadPersistedSnapshot('mine')).not.toBeNull();
  await wipeOtherOwners('user:other' as OwnerScope);
  expect(await ofCatalogs()).toEqual([]);

  await store(snapshot('mine', '1', 1));
  await keyValueStore.remove('tesk.catalog:reg'); // as if killed before it was written
  // Without a registry no owner can match, so the pointer and parts still stored are removed as
  // well.
  await wipeOtherOwners('user:other' as OwnerScope);
  expect(await ofCatalogs()).toEqual([]);
});
