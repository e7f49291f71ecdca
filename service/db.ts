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
