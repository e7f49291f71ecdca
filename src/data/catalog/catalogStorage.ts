import { readChunked, writeChunked } from '@/app/chunkedValue';
import type { OwnerScope } from '@/app/ownerScope';
import { createWriteChain } from '@/app/writeChain';
import { isWorkIdle, waitForWorkIdle } from '@/data/workIdle';
import { afterInteractions } from '@/native/frames';
import { keyValueStore } from '@/native/keyValueStore';
import { nextTurn } from '@/native/turns';
import type { CatalogSnapshot } from './catalogIndexes';

/**
 * The stored catalogs. Each playlist has two slots and a pointer to the one that counts: a new copy is
 * written whole into the other slot before the pointer moves, so a crash at any moment leaves the old
 * copy or the new one, never a mix.
 */
export async function loadPersistedSnapshot(playlistId: string): Promise<CatalogSnapshot | null> {
  const text = await keyValueStore.get(pointerKey(playlistId));
  if (text === null) return null;
  const pointer = parsePointer(text);
  if (!pointer) {
    void clearPersistedPlaylist(playlistId);
    return null;
  }
  const { slot, version } = pointer;
  const parts = KINDS.flatMap((kind) =>
    Array.from({ length: pointer.parts[kind] }, (_, i) => ({ kind, name: `${kind}.${i}` })),
  );
  const read = (part: string) => readChunked(slotPrefix(playlistId, slot) + part).catch(() => null);

  // One part is read while the one before it is parsed.
  let reading = read('meta');
  const next = async (following: string | undefined) => {
    const text = await reading;
    if (following) reading = read(following);
    const part = parseRecord(text);
    await nextTurn();
    return part?.v === SCHEMA_REV && part.version === version ? part : null;
  };
  const meta = await next(parts[0]?.name);
  if (meta?.playlistId !== playlistId || !Array.isArray(meta.categories)) return null;
  const snapshot: CatalogSnapshot = {
    playlistId,
    version,
    categories: meta.categories,
    channels: [],
    movies: [],
    series: [],
  };
  for (const [i, { kind }] of parts.entries()) {
    const part = await next(parts[i + 1]?.name);
    if (!Array.isArray(part?.items)) return null;
    for (const item of part.items) (snapshot[kind] as unknown[]).push(item);
  }
  return snapshot;
}

/** Stores a copy in the background, while the remote rests. Stops and cleans up once it isn't wanted. */
export function persistSnapshot(
  snapshot: CatalogSnapshot,
  owner: OwnerScope,
  isWanted: () => boolean,
): Promise<void> {
  return storageJobs(async () => {
    if (!snapshot.version) return;
    const { playlistId } = snapshot;
    let unfinished: Slot | null = null;
    try {
      const current = parsePointer(await keyValueStore.get(pointerKey(playlistId)));
      const slot: Slot = current?.slot === 'A' ? 'B' : 'A';
      unfinished = slot;
      await wipeSlot(playlistId, slot);
      const parts = await writeParts(snapshot, slot, isWanted);
      if (!parts || !isWanted()) return await wipeSlot(playlistId, slot);
      const pointer: CatalogPointer = {
        schemaRev: SCHEMA_REV,
        slot,
        version: snapshot.version,
        savedAt: new Date().toISOString(),
        parts,
      };
      await keyValueStore.set(pointerKey(playlistId), JSON.stringify(pointer));
      unfinished = null;
      await wipeSlot(playlistId, slot === 'A' ? 'B' : 'A');
      await sweepLegacyKeys();
      await putFirstInRegistry(playlistId, owner);
      await keyValueStore.remove(LAST_ERROR_KEY);
    } catch (error) {
      await recordPersistError(error);
      if (unfinished) await wipeSlot(playlistId, unfinished).catch(() => {}); // the next copy wipes it too
    }
  });
}

/** Whether the stored copy that the next start would show is of this version. */
export async function isPersisted({ playlistId, version }: CatalogSnapshot): Promise<boolean> {
  return parsePointer(await keyValueStore.get(pointerKey(playlistId)))?.version === version;
}

/** Marks a playlist as the one used last. */
export function promoteInRegistry(playlistId: string, owner: OwnerScope): Promise<void> {
  return storageJobs(async () => {
    const ids = await readRegistry(owner);
    if (ids[0] !== playlistId)
      await writeRegistry(owner, [playlistId, ...ids.filter((id) => id !== playlistId)]);
  }).catch(() => {}); // the order of use is a hint
}

/** The playlists with a stored copy, last used first. Another owner's don't count. */
export async function readRegistry(owner: OwnerScope): Promise<string[]> {
  const registry = parseRecord(await keyValueStore.get(REGISTRY_KEY).catch(() => null));
  if (registry?.schemaRev !== SCHEMA_REV || registry.owner !== owner || !Array.isArray(registry.ids))
    return [];
  return registry.ids.filter((id) => typeof id === 'string' && id !== '');
}

/** Removes catalogs that somebody else left on this device, or that no registry names. */
export async function wipeOtherOwners(owner: OwnerScope): Promise<void> {
  const registry = parseRecord(await keyValueStore.get(REGISTRY_KEY).catch(() => null));
  if (registry?.owner !== owner) await clearPersistedCatalog();
}

export function clearPersistedPlaylist(playlistId: string): Promise<void> {
  return storageJobs(async () => {
    await wipePlaylist(playlistId);
    const registry = parseRecord(await keyValueStore.get(REGISTRY_KEY)) as CatalogRegistry | null;
    if (registry?.ids?.includes(playlistId)) {
      await writeRegistry(
        registry.owner,
        registry.ids.filter((id) => id !== playlistId),
      );
    }
  }).catch(() => {}); // what stays behind fails its version test
}

export function clearPersistedCatalog(): Promise<void> {
  return storageJobs(() =>
    removeKeys(
      (key) =>
        (key.startsWith('tesk.catalog:') && key !== LAST_ERROR_KEY) || key.startsWith('tesk.catalog.s'),
    ),
  ).catch(() => {}); // the registry's owner keeps leftovers from being shown
}

/** Removes what earlier versions of the app stored under other names. */
export function sweepLegacyKeys(): Promise<void> {
  const current = (key: string) =>
    key === REGISTRY_KEY || key === LAST_ERROR_KEY || key.startsWith(pointerKey(''));
  return removeKeys(
    (key) =>
      (key.startsWith('tesk.catalog:') && !current(key)) ||
      key.startsWith('tesk.catalog.sA:') ||
      key.startsWith('tesk.catalog.sB:'),
  );
}

export type CatalogPersistError = { at: string; message: string };

/** Why the last copy could not be stored; the About page shows it. */
export async function getLastPersistError(): Promise<CatalogPersistError | null> {
  const error = parseRecord(await keyValueStore.get(LAST_ERROR_KEY).catch(() => null));
  return typeof error?.at === 'string' && typeof error.message === 'string'
    ? (error as CatalogPersistError)
    : null;
}

/** Until the remote rests and nothing moves on the screen. */
export async function waitForCatalogIdle(): Promise<void> {
  do {
    await waitForWorkIdle();
    await afterInteractions();
  } while (!isWorkIdle());
}

const SCHEMA_REV = 6;
const ITEMS_PER_PART = 2500;
const MAX_PARTS = 128;
const MAX_PLAYLISTS = 3;
const KINDS = ['channels', 'movies', 'series'] as const;
const REGISTRY_KEY = 'tesk.catalog:reg';
const LAST_ERROR_KEY = 'tesk.catalog:lastPersistError';

type Slot = 'A' | 'B';
type PartCounts = Record<(typeof KINDS)[number], number>;
type CatalogRegistry = { schemaRev: number; owner: OwnerScope; ids: string[] };
type CatalogPointer = { schemaRev: number; slot: Slot; version: string; savedAt: string; parts: PartCounts };

const pointerKey = (playlistId: string) => `tesk.catalog:cur:${playlistId}`;
const slotPrefix = (playlistId: string, slot: Slot) => `tesk.catalog.s${slot}.${playlistId}:`;

const storageJobs = createWriteChain('catalog');

/** Null when it stopped because the copy isn't wanted any more. */
async function writeParts(
  snapshot: CatalogSnapshot,
  slot: Slot,
  isWanted: () => boolean,
): Promise<PartCounts | null> {
  const { playlistId, version, categories } = snapshot;
  const prefix = slotPrefix(playlistId, slot);
  const counts = { channels: 0, movies: 0, series: 0 };
  for (const kind of KINDS) {
    counts[kind] = Math.max(1, Math.ceil(snapshot[kind].length / ITEMS_PER_PART));
    for (let i = 0; i < counts[kind]; i++) {
      if (!isWanted()) return null;
      await waitForCatalogIdle();
      const items = snapshot[kind].slice(i * ITEMS_PER_PART, (i + 1) * ITEMS_PER_PART);
      const text = JSON.stringify({ v: SCHEMA_REV, version, items });
      await nextTurn();
      await writeChunked(`${prefix}${kind}.${i}`, text);
      await nextTurn();
    }
  }
  await writeChunked(`${prefix}meta`, JSON.stringify({ v: SCHEMA_REV, version, playlistId, categories }));
  return counts;
}

/** Only the playlists used last keep their stored copy. */
async function putFirstInRegistry(playlistId: string, owner: OwnerScope) {
  const ids = [playlistId, ...(await readRegistry(owner)).filter((id) => id !== playlistId)];
  for (const id of ids.slice(MAX_PLAYLISTS)) await wipePlaylist(id);
  await writeRegistry(owner, ids.slice(0, MAX_PLAYLISTS));
}

function writeRegistry(owner: OwnerScope, ids: string[]) {
  const registry: CatalogRegistry = { schemaRev: SCHEMA_REV, owner, ids };
  return keyValueStore.set(REGISTRY_KEY, JSON.stringify(registry));
}

async function wipePlaylist(playlistId: string) {
  await keyValueStore.remove(pointerKey(playlistId));
  await wipeSlot(playlistId, 'A');
  await wipeSlot(playlistId, 'B');
}

const wipeSlot = (playlistId: string, slot: Slot) => {
  const prefix = slotPrefix(playlistId, slot);
  return removeKeys((key) => key.startsWith(prefix));
};

async function removeKeys(isOld: (key: string) => boolean) {
  const old = (await keyValueStore.keys()).filter(isOld);
  if (old.length > 0) await keyValueStore.multiRemove(old);
}

function parseRecord(text: string | null): Record<string, unknown> | null {
  if (text === null) return null;
  try {
    const value: unknown = JSON.parse(text);
    return typeof value === 'object' ? (value as Record<string, unknown> | null) : null;
  } catch {
    return null;
  }
}

function parsePointer(text: string | null): CatalogPointer | null {
  const pointer = parseRecord(text) as Partial<CatalogPointer> | null;
  const isCount = (count: unknown) => typeof count === 'number' && count >= 0 && count <= MAX_PARTS;
  const valid =
    pointer?.schemaRev === SCHEMA_REV &&
    (pointer.slot === 'A' || pointer.slot === 'B') &&
    typeof pointer.version === 'string' &&
    pointer.version !== '' &&
    KINDS.every((kind) => isCount(pointer.parts?.[kind]));
  return valid ? (pointer as CatalogPointer) : null;
}

async function recordPersistError(error: unknown) {
  const message = error instanceof Error ? `${error.name}: ${error.message}` : String(error);
  console.warn(`[catalogStore] snapshot persist FAILED — next boot re-downloads: ${message}`);
  const record: CatalogPersistError = { at: new Date().toISOString(), message };
  await keyValueStore.set(LAST_ERROR_KEY, JSON.stringify(record)).catch(() => {}); // storage may be full
}
