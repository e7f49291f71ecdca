import type Database from 'better-sqlite3';
import { openDatabase, openSound } from '../db';
import { libraryChanges, librarySchema } from './schema';

/** The catalogs and guides of all playlists. */
export const openLibrary = (dataDir: string) =>
  openDatabase(dataDir, 'library', librarySchema, libraryChanges);

/** Providers still have all that is in the library. */
export const openSoundLibrary = (dataDir: string) =>
  givingRoomBack(openSound(dataDir, 'library', openLibrary));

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

/**
 * A large list that is being stored holds the file for seconds. The service waits for it here, since
 * waiting inside SQLite would stop everything else.
 */
export async function whenFree(library: Database.Database, write: () => void): Promise<void> {
  library.pragma('busy_timeout = 0');
  for (;;) {
    try {
      return write();
    } catch (error) {
      if ((error as { code?: string }).code !== 'SQLITE_BUSY') throw error;
    }
    await new Promise((resolve) => setTimeout(resolve, 50));
  }
}
