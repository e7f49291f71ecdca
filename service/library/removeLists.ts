import type Database from 'better-sqlite3';
import { packedIds, removeFiles } from './catalogFiles';

/** Rows that are removed at a time. */
const PORTION = 1000;

/** The catalog's own row goes last: what is cut off before goes on at the next start. */
const TABLES = [
  'programmes',
  'items',
  'formerIds',
  'movedEntries',
  'adultCategories',
  'episodes',
  'art',
  'streamHeaders',
  'catalogs',
];

/**
 * Removes what is left of playlists that are gone, and gives its room back. The disk may be full, and every
 * change needs some room until it is in place: files go first, and the rest little by little.
 */
export function removeAllBut(library: Database.Database, dataDir: string, keptIds: readonly string[]) {
  const stored = library.prepare<[], string>('select playlistId from catalogs').pluck().all();
  const removedIds = new Set([...packedIds(dataDir), ...stored].filter((id) => !keptIds.includes(id)));
  for (const id of removedIds) removeFiles(dataDir, id);
  const settle = () => library.pragma('wal_checkpoint(truncate)');
  settle();
  for (const id of removedIds) {
    for (const table of TABLES) {
      const remove = library.prepare(`delete from ${table} where playlistId = ? limit ${PORTION}`);
      while (remove.run(id).changes > 0) settle();
    }
  }
  while ((library.pragma('freelist_count', { simple: true }) as number) > 0) {
    const before = library.pragma('freelist_count', { simple: true });
    library.pragma(`incremental_vacuum(${PORTION})`);
    settle();
    if (library.pragma('freelist_count', { simple: true }) === before) break; // a file of a former version
  }
}
