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
    return keepStatements(db);
  } catch (error) {
    db.close();
    throw error;
  }
}

/** Answers ask the same again for each of their cards, and to compile a statement takes longer than to run it. */
function keepStatements(db: Database.Database): Database.Database {
  const kept = new Map<string, Database.Statement>();
  const once = (key: string, make: () => Database.Statement) => {
    const statement = kept.get(key) ?? make();
    kept.set(key, statement);
    return statement;
  };
  const compile = db.prepare.bind(db) as (sql: string) => Database.Statement;
  const prepare = (sql: string) =>
    once(sql, () => {
      const statement = compile(sql);
      // These change a statement for good, and somebody else may want its rows.
      statement.pluck = () => once(`pluck ${sql}`, () => compile(sql).pluck());
      statement.raw = () => once(`raw ${sql}`, () => compile(sql).raw());
      return statement;
    });
  return Object.assign(db, { prepare });
}

/** Runs what reads a lot at once: SQLite then locks its files once, and not for each of hundreds of cards. */
export const readAtOnce = <Result>(
  { db, library }: Record<'db' | 'library', Database.Database>,
  read: () => Result,
): Result => db.transaction(() => library.transaction(read)())();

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

const PORTION = 50;

/** The rows of a query that ends in `limit ? offset ?`: no more of them are read than somebody asks for. */
export function* readOn<Row>(
  statement: Database.Statement<unknown[], Row>,
  values: readonly unknown[],
  most = Number.POSITIVE_INFINITY,
): Generator<Row> {
  for (let from = 0; from < most; from += PORTION) {
    const rows = statement.all(...values, PORTION, from);
    yield* rows;
    if (rows.length < PORTION) return;
  }
}
