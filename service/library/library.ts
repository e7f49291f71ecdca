import { renameSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import type Database from 'better-sqlite3';
import { openDatabase } from '../db';
import { libraryChanges, librarySchema } from './schema';

/** The catalogs and guides of all playlists. */
export const openLibrary = (dataDir: string) =>
  openDatabase(dataDir, 'library', librarySchema, libraryChanges);

/** Providers still have all that is in the library, so a damaged one is put aside and fills up again. */
export function openSoundLibrary(dataDir: string): Database.Database {
  try {
    const library = openLibrary(dataDir);
    const verdict = library.pragma('quick_check(1)', { simple: true });
    if (verdict === 'ok') return givingRoomBack(library);
    library.close();
  } catch (error) {
    if (!/^SQLITE_(?:CORRUPT|NOTADB)/.test((error as { code?: string }).code ?? '')) throw error;
  }
  const file = join(dataDir, 'library.db');
  console.error(
    `The library was damaged. It is kept as ${file}.damaged, and all playlists are taken in anew.`,
  );
  renameSync(file, `${file}.damaged`);
  for (const part of ['-wal', '-shm']) rmSync(file + part, { force: true });
  return openLibrary(dataDir);
}

/** Files of the first version keep the room of what is removed until they are written anew, once. */
function givingRoomBack(library: Database.Database): Database.Database {
  if (library.pragma('auto_vacuum', { simple: true }) !== 0) return library;
  try {
    library.pragma('auto_vacuum = incremental');
    library.exec('vacuum');
  } catch {
    // That takes room itself. Without it, the next start tries again.
  }
  return library;
}
