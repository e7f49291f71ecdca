/*
 * Renames what an owner has saved when a title's TMDB id comes, changes or goes. The refs in
 * progress, history, marks and follows are gathered, the present name of each is worked out from
 * the library, and the changed ones are moved in one transaction. The notes of former ids are the
 * way back from an id that is gone, so they are deleted only after the moves are done.
 */
import { parseRef } from '../../src/api/contracts/refs';
import type { TitleKind } from '../../src/api/contracts/titles';
import { itemIdOf } from '../library/catalog';
import { whenFree } from '../library/library';
import { type PlaylistRow, playlistIdsOf } from '../library/playlists';
import { cardsByTmdb } from '../library/reading';
import { canonicalRef } from '../library/refs';
import { describeWatched } from '../library/watchables';
import type { Owner, Service } from '../service';
import { followMoves } from './followMoves';

/**
 * Episodes come with the kind 'movie' as well; their ref tells them apart.
 */
type SavedRef = { ref: string; kind: TitleKind };

/** What the owner has begun or saved of a playlist's titles that have no TMDB id. */
export const savedWithoutId = ({ db }: Service, { id, owner }: PlaylistRow): SavedRef[] =>
  savedRefs(db, owner).filter(({ ref }) => ref.startsWith(`item:${id}~`));

/**
 * A title's TMDB id comes, changes and goes: with a match, or when its provider sends another. Whatever was
 * saved under the name that it had moves along to the one that it has now.
 */
export async function moveToNamesNow(service: Service, playlist: PlaylistRow): Promise<void> {
  const { db, library } = service;
  const { id, owner } = playlist;
  await followMoves(service, playlist);
  // Marks how far the notes reach now, or null if there are none. A note added later has a higher
  // rowid, so the deletion below leaves it for the next run.
  const lastFormer = library
    .prepare<[string], number | null>('select max(rowid) from formerIds where playlistId = ?')
    .pluck()
    .get(id);
  // Without former ids, only this playlist's item refs can have gained a name. With them, a ref
  // that already holds a TMDB id may have to move too, so all are read.
  const saved = lastFormer ? savedRefs(db, owner) : savedWithoutId(service, playlist);
  db.transaction(() => {
    for (const { ref, kind } of saved) {
      const now = nameNow(service, playlist, ref, kind);
      if (now !== ref) move(service, owner, kind, ref, now);
    }
  })();
  if (!lastFormer) return;
  const forget = library.prepare('delete from formerIds where playlistId = ? and rowid <= ?');
  await whenFree(library, () => forget.run(id, lastFormer));
}

/** Films and episodes of the first three; only follows tell a film from a series by more than its name. */
const savedRefs = (db: Service['db'], owner: Owner) =>
  db
    .prepare<{ owner: Owner }, SavedRef>(
      `select ref, 'movie' as kind from progress where owner = @owner and kind <> 'live'
       union select ref, 'movie' from history where owner = @owner
       union select ref, 'movie' from watched where owner = @owner
       union select canonical, entityType from follows where owner = @owner and entityType in ('movie', 'series')`,
    )
    .all({ owner });

/**
 * An item ref is simply asked for its present name. One with a TMDB id goes back over the former
 * ids: if a series went from 70 to 80, tmdbep:70:1:2 becomes the item's ref with :1:2 behind it,
 * and from there tmdbep:80:1:2.
 */
function nameNow(service: Service, playlist: PlaylistRow, ref: string, kind: TitleKind): string {
  const parsed = parseRef(ref);
  if (!parsed || parsed.type === 'channel') return ref;
  const title = parsed.type === 'title' ? parsed.title : parsed.series;
  if (!('tmdbId' in title)) return canonicalRef(service, ref, kind);
  // An episode arrives here as 'movie', but the item to look for is its series.
  const itemKind = parsed.type === 'episode' || kind === 'series' ? 's' : 'm';
  const extId = service.library
    .prepare<[string, string, number], string>(
      'select extId from formerIds where playlistId = ? and kind = ? and tmdbId = ?',
    )
    .pluck()
    .get(playlist.id, itemKind, title.tmdbId);
  // Looks in all the owner's playlists: while another copy still carries the id, the ref stays as
  // it is.
  const isStillThere = (kind: TitleKind) =>
    cardsByTmdb(service, playlistIdsOf(service, playlist.owner), kind, title.tmdbId).length > 0;
  if (!extId || isStillThere(itemKind === 's' ? 'series' : 'movie')) return ref;
  const item = `item:${itemIdOf(playlist.id, itemKind, extId)}`;
  return canonicalRef(
    service,
    parsed.type === 'episode' ? `${item}:${parsed.season}:${parsed.episode}` : item,
  );
}

/** Where something is saved under both names, what happened last counts. */
function move(service: Service, owner: Owner, kind: TitleKind, from: string, to: string) {
  const run = (sql: string, more = {}) => service.db.prepare(sql).run({ owner, kind, from, to, ...more });
  // A follow already saved under the new name gives way to the moved one, which is marked adult if
  // either was. Its entityRef changes only where it was the old name itself.
  run(
    `update or replace follows set canonical = @to, entityRef = case when entityRef = @from then @to else entityRef end,
       isAdult = (select max(isAdult) from follows where owner = @owner and entityType = @kind and canonical in (@from, @to))
     where owner = @owner and entityType = @kind and canonical = @from`,
  );
  if (kind === 'series') return;
  // The older of two rows has to go before the renaming, which would otherwise let the old name's
  // row win. With times 100 and 200, the row of 100 is deleted, whichever name it has.
  for (const [table, time] of [
    ['progress', 'updatedAt'],
    ['history', 'watchedAt'],
  ]) {
    run(
      `delete from ${table} where owner = @owner and ref in (@from, @to) and ${time} <
         (select max(${time}) from ${table} where owner = @owner and ref in (@from, @to))`,
    );
  }
  for (const table of ['progress', 'history', 'watched', 'takenBack'])
    run(`update or replace ${table} set ref = @to where owner = @owner and ref = @from`);
  // The history's JSON holds a TMDB id and a poster of its own, which renaming the row doesn't
  // touch. If the title can't be described, they stay as they were.
  const watchable = describeWatched(service, owner, {
    kind: parseRef(to)?.type === 'episode' ? 'episode' : 'movie',
    ref: to,
  });
  if (watchable) {
    const { tmdbId, posterUrl } = watchable;
    run(
      `update history set json = json_set(json, '$.tmdbId', @tmdbId, '$.posterUrl', @posterUrl)
       where owner = @owner and ref = @to`,
      { tmdbId, posterUrl },
    );
  }
}
