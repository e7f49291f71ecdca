import { type IDBPDatabase, openDB } from 'idb';
import { deviceKind } from './device';

/** A TV and a phone shown by one browser are two devices, each with storage of its own. */
export function createDatabase(name: string, store: string): () => Promise<IDBPDatabase> {
  let database: Promise<IDBPDatabase> | undefined;
  const forget = () => {
    database = undefined; // the next use opens it again
  };
  return () => {
    if (!database) {
      database = openDB(`tesk.${deviceKind}${name}`, 1, {
        upgrade: (db) => void db.createObjectStore(store),
        terminated: forget,
      });
      database.catch(forget);
    }
    return database;
  };
}
