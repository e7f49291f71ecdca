import { chmodSync, mkdirSync, readdirSync, statSync } from 'node:fs';
import { join } from 'node:path';
import Database from 'better-sqlite3';
import { accountsSchema } from './accounts/schema';
import { openDatabase, openSound } from './db';
import { openSoundLibrary } from './library/library';
import { playlistsSchema } from './library/schema';
import { peopleChanges } from './peopleChanges';
import { personSchema } from './person/schema';
import { withReserve } from './reserve';
import { answersSchema } from './sources/answers';
import { linksSchema } from './sources/links';
import { traktSchema } from './trakt/schema';

/** Opens all that the service keeps, as the only one that does. */
export const openDataFolder = (dataDir: string) => withReserve(dataDir, () => openAll(dataDir));

function openAll(dataDir: string) {
  const release = holdFolder(dataDir);
  try {
    const people = accountsSchema + playlistsSchema + personSchema + linksSchema + traktSchema;
    const db = openDatabase(dataDir, 'people', people, peopleChanges);
    // What has been answered is kept, also when the power fails.
    db.pragma('synchronous = FULL');
    const library = openSoundLibrary(dataDir);
    const answers = openSound(dataDir, 'answers', () => openDatabase(dataDir, 'answers', answersSchema));
    closeToOthers(dataDir);
    const close = () => {
      db.close();
      library.close();
      answers.close();
      release();
    };
    return { db, library, answers, close };
  } catch (error) {
    release();
    throw error;
  }
}

/**
 * Makes the folder of all data and keeps other services out of it. Returns what lets them in again; the
 * system does the same when the process ends, however it ends.
 */
function holdFolder(dataDir: string): () => void {
  mkdirSync(dataDir, { recursive: true, mode: 0o700 });
  const path = join(dataDir, 'in-use.db');
  const lock = new Database(path, { timeout: 2000 });
  try {
    lock.exec('begin exclusive');
  } catch (error) {
    lock.close();
    throw Object.assign(error as Error, { path });
  }
  return () => lock.close();
}

/** What former versions left open to the machine's other users. The folder may be one that they share. */
function closeToOthers(dataDir: string) {
  for (const name of readdirSync(dataDir)) {
    const file = join(dataDir, name);
    if (/^(?:people\.db|library\.db|answers\.db|outbox$|catalogs$)/.test(name))
      chmodSync(file, statSync(file).mode & 0o700);
  }
}
