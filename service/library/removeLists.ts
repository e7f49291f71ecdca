import type Database from 'better-sqlite3';
import { freeBytes } from '../reserve';
import { MAX_LIST_BYTES } from './catalog';
import { packedIds, removeFiles } from './catalogFiles';

/** Rows that are removed at a time. Each can change several pages, and the reserve has to hold them all. */
const PORTION = 500;
/** Portions after which others may have their lists read. */
const TURN = 100;
/** With less, a list that waits may need the room of the removed ones: storing it takes its own twice. */
const ROOMY_BYTES = 2 * MAX_LIST_BYTES;

const TABLES = [
  'programmes',
  'items',
  'formerIds',
  'movedEntries',
  'adultCategories',
  'episodes',
  'art',
  'streamHeaders',
];

/** Removes what is left of playlists that are gone, for one turn. Returns whether that was all. */
export function removeAllBut(
  library: Database.Database,
  dataDir: string,
  keptIds: readonly string[],
): boolean {
  let portions = 0;
  for (const _ of removing(library, dataDir, keptIds))
    if (++portions >= TURN && freeBytes(dataDir) > ROOMY_BYTES) return false;
  return true;
}

/**
 * Gives the room back, too. The disk may be full, and every change needs some room until it is in place: files go
 * first, and the rest little by little. The catalog's own row goes last: what is cut off before goes on later.
 */
function* removing(library: Database.Database, dataDir: string, keptIds: readonly string[]): Generator<void> {
  const stored = library.prepare<[], string>('select playlistId from catalogs').pluck().all();
  const removedIds = new Set([...packedIds(dataDir), ...stored].filter((id) => !keptIds.includes(id)));
  for (const id of removedIds) removeFiles(dataDir, id);
  const settle = () => library.pragma('wal_checkpoint(truncate)');
  settle();
  // It would need more room than there is, and comes again with the next list.
  if (freeBytes(dataDir) < ROOMY_BYTES) library.exec('drop index if exists episodesByStreamUrl');
  for (const id of removedIds) {
    for (const table of TABLES) {
      const remove = library.prepare(`delete from ${table} where playlistId = ? limit ${PORTION}`);
      while (remove.run(id).changes > 0) {
        settle();
        yield;
      }
    }
  }
  while ((library.pragma('freelist_count', { simple: true }) as number) > 0) {
    const before = library.pragma('freelist_count', { simple: true });
    library.pragma(`incremental_vacuum(${PORTION})`);
    settle();
    yield;
    if (library.pragma('freelist_count', { simple: true }) === before) break; // a file of a former version
  }
  const forget = library.prepare('delete from catalogs where playlistId = ?');
  for (const id of removedIds) forget.run(id);
}
