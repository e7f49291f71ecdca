/*
 * Keeps the programme tables of the last few channels in the key-value store, one entry per table
 * plus an index that names them. Reading asks the index first and then checks the table itself;
 * writing puts the channel at the front of the index and removes the tables that fall off its end.
 * The index is held in memory after its first use, so both sides must go through storedIndex.
 */
import type { EpgEntryDto } from '@/api/contracts/guide';
import type { ChannelRef } from '@/data/channels';
import { waitForWorkIdle } from '@/data/workIdle';
import { keyValueStore } from '@/native/keyValueStore';
import { guideWrites } from './epgVersions';

export type StoredTable = { at: number; entries: EpgEntryDto[] };

/** The channel's table from an earlier day of use, if it is among the last few. Never fails. */
export async function readStoredTable(ref: ChannelRef): Promise<StoredTable | null> {
  const isStored = (await storedIndex()).some(({ key }) => key === ref);
  const table = isStored ? await readJson(rowKey(ref)).catch(() => null) : null;
  // The key is compared as well, so an entry that belongs to another channel isn't taken for this
  // one.
  const valid = table?.v === 1 && table.key === ref && isRecent(table.at) && Array.isArray(table.entries);
  return valid ? (table as StoredTable) : null;
}

/** Keeps what lies nearest to now. */
export function storeTable(ref: ChannelRef, { at, entries }: StoredTable): Promise<void> {
  return guideWrites(async () => {
    // The channel's former row is taken out, so a table stored again moves to the front instead of
    // appearing twice.
    const rows = [{ key: ref, at }, ...(await storedIndex()).filter(({ key }) => key !== ref)];
    await waitForWorkIdle();
    const kept = rows.slice(0, MAX_TABLES);
    await keyValueStore.multiSet([
      [rowKey(ref), JSON.stringify({ v: 1, key: ref, at, entries: nearestToNow(entries) })],
      [INDEX_KEY, JSON.stringify({ v: 1, rows: kept })],
    ]);
    // Set only after the write succeeded, so the index in memory doesn't name a table that wasn't
    // stored.
    index = Promise.resolve(kept);
    // With eight tables stored, a ninth channel pushes out the one written longest ago.
    await keyValueStore.multiRemove(rows.slice(MAX_TABLES).map(({ key }) => rowKey(key)));
  }).catch(() => {}); // a cache may be lost
}

const INDEX_KEY = 'tesk.tv.epg.table.v1.index';
const MAX_TABLES = 8;
const MAX_ENTRIES = 160;
const MAX_AGE_MS = 7 * 86_400_000;

/** Most recently written first. */
type IndexRow = { key: ChannelRef; at: number };

const rowKey = (ref: ChannelRef) => `tesk.tv.epg.table.v1.row.${encodeURIComponent(ref)}`;

const isRecent = (at: unknown) => typeof at === 'number' && Date.now() - at <= MAX_AGE_MS;

let index: Promise<IndexRow[]> | undefined;

function storedIndex(): Promise<IndexRow[]> {
  // Callers share one load. If it fails, the index counts as empty from then on.
  index ??= loadIndex().catch(() => []);
  return index;
}

async function loadIndex(): Promise<IndexRow[]> {
  const stored = await readJson(INDEX_KEY);
  if (stored?.v !== 1 || !Array.isArray(stored.rows)) return [];
  const rows = stored.rows.filter((row: IndexRow | null) => typeof row?.key === 'string') as IndexRow[];
  const kept = rows.filter(({ at }) => isRecent(at)).slice(0, MAX_TABLES);
  // Tables that are too old or beyond the limit lose their entries here, since the index will no
  // longer name them.
  await keyValueStore.multiRemove(rows.filter((row) => !kept.includes(row)).map(({ key }) => rowKey(key)));
  return kept;
}

async function readJson(key: string): Promise<Record<string, unknown> | null> {
  return JSON.parse((await keyValueStore.get(key)) ?? 'null');
}

function nearestToNow(entries: EpgEntryDto[]): EpgEntryDto[] {
  if (entries.length <= MAX_ENTRIES) return entries;
  const now = Date.now();
  const distance = ({ start }: EpgEntryDto) => Math.abs(Date.parse(start) - now);
  // toSorted copies, so the caller's array keeps its order; the last sort puts the 160 chosen back
  // in order of time.
  return entries
    .toSorted((a, b) => distance(a) - distance(b))
    .slice(0, MAX_ENTRIES)
    .sort((a, b) => Date.parse(a.start) - Date.parse(b.start));
}
