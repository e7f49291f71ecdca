import { ownPlaylist, removePlaylist } from '../library/playlists';
import { clearRemoved } from '../library/refresh';
import { NAMES_OF_PLAYLISTS } from '../person/schema';
import type { Owner, Service } from '../service';
import { logOut } from '../subtitles/account';
import { unlink } from '../trakt/account';

/** Every table whose rows belong to an owner. */
const ownedTables = ({ db }: Service) =>
  db
    .prepare<[], string>(
      `select tables.name from sqlite_schema as tables join pragma_table_info(tables.name) as columns
       where tables.type = 'table' and columns.name = 'owner'`,
    )
    .pluck()
    .all();

/** What the new owner has already, like preferences, stays as it is. */
export function moveBelongings(service: Service, from: Owner, to: Owner) {
  const { db } = service;
  joinPlaylists(service, from, to);
  // Of a title that both have begun or watched, the later time counts.
  for (const [table, time] of [
    ['progress', 'updatedAt'],
    ['history', 'watchedAt'],
  ]) {
    db.prepare(
      `delete from ${table} where owner = ? and exists
         (select 1 from ${table} as other where other.owner = ? and other.ref = ${table}.ref and other.${time} > ${table}.${time})`,
    ).run(to, from);
  }
  for (const table of ownedTables(service)) {
    db.prepare(`update or ignore ${table} set owner = ? where owner = ?`).run(to, from);
    db.prepare(`delete from ${table} where owner = ?`).run(from);
  }
}

export function deleteBelongings(service: Service, owners: readonly Owner[]) {
  const tables = ownedTables(service);
  for (const owner of owners) {
    // The sites are told that nobody is signed in there any more.
    unlink(service, owner);
    logOut(service, owner);
    for (const table of tables) service.db.prepare(`delete from ${table} where owner = ?`).run(owner);
  }
  void clearRemoved(service);
}

/** A playlist that both have becomes one: two of a household's devices are often given the same. */
function joinPlaylists(service: Service, from: Owner, to: Owner) {
  const { db } = service;
  const twins = db
    .prepare<[string, string], { id: string; twinId: string }>(
      `select given.id, kept.id as twinId from playlists as given join playlists as kept
         on (kept.type, kept.url, kept.username) is (given.type, given.url, given.username)
       where given.owner = ? and kept.owner = ? group by given.id`,
    )
    .all(from, to);
  for (const { id, twinId } of twins) {
    for (const [table, column] of NAMES_OF_PLAYLISTS) {
      db.prepare(
        `update or ignore ${table} set ${column} = replace(${column}, ?, ?) where owner = ? and instr(${column}, ?) > 0`,
      ).run(id, twinId, from, id);
    }
    removePlaylist(service, ownPlaylist(service, from, id));
  }
}
