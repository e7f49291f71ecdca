import { ChangedFrame } from '../../src/api/contracts/socket';
import { formsOf, listOf, type PlaylistRow, playlistsOf, removePlaylist } from '../library/playlists';
import { clearRemoved, refreshChanged } from '../library/refresh';
import { unseal } from '../library/secrets';
import { NAMES_OF_PLAYLISTS } from '../person/schema';
import { type Owner, ownerOf, type Service, type Session } from '../service';
import { logOut } from '../subtitles/account';
import { tellOtherDevices } from '../tellOtherDevices';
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

/**
 * Comes before a sign-in: what the device's guest has goes along, and what the account has already, like
 * preferences, stays as it is. All of it is left to the guest when the account may be a visitor's.
 */
export function moveBelongings(service: Service, { deviceId, userId }: Session & { userId: string }) {
  const { db } = service;
  const from = ownerOf({ deviceId, userId: null });
  const to = ownerOf({ deviceId, userId });
  const [given, kept] = [playlistsOf(service, from), playlistsOf(service, to)];
  if (isSignedIn(service, deviceId) || isVisitor(kept, given)) return;
  // A sample is for new accounts, or a removed one would come back with each device.
  const isNew = kept.length === 0 && !db.prepare('select 1 from removedPlaylists where owner = ?').get(to);
  const left = given.filter((playlist) => playlist.isSample && !isNew && !twinOf(playlist, kept));
  joinPlaylists(service, given, kept);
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
  // What either has saved as a film for adults stays one.
  db.prepare(
    `update follows set isAdult = 1 where owner = ? and (entityType, canonical) in
       (select entityType, canonical from follows where owner = ? and isAdult)`,
  ).run(to, from);
  for (const table of ownedTables(service)) {
    db.prepare(`update or ignore ${table} set owner = ? where owner = ?`).run(to, from);
    db.prepare(`delete from ${table} where owner = ?`).run(from);
  }
  for (const { id } of left) {
    for (const [table, column] of [['playlists', 'id'], ...NAMES_OF_PLAYLISTS]) {
      const giveBack = `update ${table} set owner = ? where owner = ? and instr(${column}, ?) > 0`;
      db.prepare(giveBack).run(from, to, id);
    }
  }
  for (const what of ChangedFrame.shape.what.options)
    tellOtherDevices(service, { owner: to, session: { deviceId, userId } }, what);
}

/** By now the device is somebody's, and what its guest has left there isn't theirs. */
const isSignedIn = ({ db }: Service, deviceId: string) =>
  db
    .prepare('select 1 from sessions where deviceId = ? and userId is not null and not revoked')
    .get(deviceId);

/** Somebody with lists of their own, who doesn't have those of the guest. */
function isVisitor(kept: readonly PlaylistRow[], given: readonly PlaylistRow[]): boolean {
  const isOwn = ({ isSample }: PlaylistRow) => !isSample;
  return kept.some(isOwn) && !given.filter(isOwn).every((playlist) => twinOf(playlist, kept));
}

const twinOf = (playlist: PlaylistRow, kept: readonly PlaylistRow[]) =>
  formsOf(playlist).flatMap((form) => kept.find((other) => listOf(other) === form) ?? [])[0];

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
function joinPlaylists(service: Service, given: readonly PlaylistRow[], kept: readonly PlaylistRow[]) {
  const { db, dataDir } = service;
  const accessOf = ({ url, password }: PlaylistRow) => url + (password && unseal(dataDir, password));
  for (const playlist of given) {
    const twin = twinOf(playlist, kept);
    if (!twin) continue;
    // A guest can have it twice, from when a slash made another list of it.
    for (const [table, column] of NAMES_OF_PLAYLISTS) {
      db.prepare(
        `update or replace ${table} set ${column} = replace(${column}, ?, ?) where owner = ? and instr(${column}, ?) > 0`,
      ).run(playlist.id, twin.id, playlist.owner, playlist.id);
    }
    // Providers change passwords: the one that worked last is good.
    const isLater = (playlist.lastSyncAt ?? 0) > (twin.lastSyncAt ?? 0);
    if (isLater && accessOf(playlist) !== accessOf(twin)) {
      db.prepare(
        `update playlists set url = @url, password = @password, epgUrl = coalesce(@epgUrl, epgUrl), lastSyncAt = @lastSyncAt
         where id = @id`,
      ).run({ ...playlist, id: twin.id });
      void refreshChanged(service, twin.id);
    }
    removePlaylist(service, playlist);
    // Added with the other form of its address, it is to be found as the one that has its things now.
    db.prepare('update removedPlaylists set id = ? where owner = ? and id = ?').run(
      twin.id,
      playlist.owner,
      playlist.id,
    );
  }
}
