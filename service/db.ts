import { renameSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import Database from 'better-sqlite3';

/**
 * Opens a database file of the service and brings it up to date. `tables` makes those that are missing, as
 * they were at first; each later change of a table is one of the `changes`, which run once and in order.
 */
export function openDatabase(
  dataDir: string,
  name: string,
  tables: string,
  changes: readonly string[] = [],
): Database.Database {
  const db = new Database(join(dataDir, `${name}.db`), { timeout: 10_000 });
  try {
    db.pragma('auto_vacuum = incremental'); // heeded before the first table is made
    db.pragma('journal_mode = WAL');
    db.pragma('foreign_keys = ON');
    const versionOf = () => db.pragma('user_version', { simple: true }) as number;
    db.transaction(() => db.exec(tables))();
    for (let version = versionOf(); version < changes.length; version++) {
      db.transaction(() => {
        db.exec(changes[version]!);
        db.pragma(`user_version = ${version + 1}`);
      })();
    }
    return db;
  } catch (error) {
    db.close();
    throw error;
  }
}

/** For a file that fills up again by itself: a damaged one is put aside, and a new one begun. */
export function openSound(
  dataDir: string,
  name: string,
  open: (dataDir: string) => Database.Database,
): Database.Database {
  try {
    const db = open(dataDir);
    const verdict = db.pragma('quick_check(1)', { simple: true });
    if (verdict === 'ok') return db;
    db.close();
  } catch (error) {
    if (!/^SQLITE_(?:CORRUPT|NOTADB)/.test((error as { code?: string }).code ?? '')) throw error;
  }
  const file = join(dataDir, `${name}.db`);
  console.error(`${file} was damaged. It is kept as ${file}.damaged, and a new one fills up again.`);
  renameSync(file, `${file}.damaged`);
  for (const part of ['-wal', '-shm']) rmSync(file + part, { force: true });
  return open(dataDir);
}
