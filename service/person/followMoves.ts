import { whenFree } from '../library/library';
import type { PlaylistRow } from '../library/playlists';
import type { Service } from '../service';
import { NAMES_OF_PLAYLISTS } from './schema';

/** Forgotten at a time: it can be a list of 100,000. */
const PORTION = 5000;

/**
 * When a provider has numbered its list anew, all that was saved of it goes along. Each move is followed once,
 * also when the service is killed before the library has forgotten it.
 */
export async function followMoves(service: Service, playlist: PlaylistRow): Promise<void> {
  const { db, library } = service;
  const { id } = playlist;
  const moves = library
    .prepare<[string], string>(
      'select move from movedEntries where playlistId = ? group by move order by min(rowid)',
    )
    .pluck()
    .all(id);
  const followed = db.prepare<[string], string>('select followedMove from playlists where id = ?').pluck();
  for (const move of moves.slice(moves.indexOf(followed.get(id) ?? '') + 1)) follow(service, playlist, move);
  const forget = library.prepare(
    `delete from movedEntries where playlistId = ? and move = ? limit ${PORTION}`,
  );
  for (const move of moves) {
    for (let isLeft = true; isLeft; await new Promise(setImmediate)) {
      await whenFree(library, () => {
        isLeft = forget.run(id, move).changes > 0;
      });
    }
  }
}

function follow({ db, library }: Service, { id, owner }: PlaylistRow, move: string) {
  const placeNow = library
    .prepare<string[], string>(
      'select movedTo from movedEntries where playlistId = ? and move = ? and kind = ? and extId = ?',
    )
    .pluck();
  // `<playlist>~m~7` is a film, `<playlist>~s~7` a series, `<playlist>:7` a channel and `<playlist>:vod:7` a group.
  const extIds = new RegExp(`(?<=${id}(?:~([lms])~|:((?:live|vod|series):)?))[^:~"]+`, 'g');
  const moved = (text: string) =>
    text.replace(
      extIds,
      (extId, kind = 'l', group) => placeNow.get(id, move, group ? 'g' : kind, extId) ?? extId,
    );
  db.transaction(() => {
    // What a title was saved as can look like a channel; its canonical name can't.
    db.prepare(
      `update follows set entityRef = canonical
       where owner = ? and entityType in ('movie', 'series') and instr(entityRef, ?) > 0`,
    ).run(owner, id);
    const changes = NAMES_OF_PLAYLISTS.flatMap(([table, column]) =>
      db
        .prepare<[string, string], { row: number; text: string }>(
          `select rowid as row, ${column} as text from ${table} where owner = ? and instr(${column}, ?) > 0`,
        )
        .all(owner, id)
        .filter(({ text }) => moved(text) !== text)
        .map(({ row, text }) => ({ sql: `${table} set ${column} = ? where rowid = ?`, row, text })),
    );
    // Two can change places, so all leave theirs before the first one arrives.
    for (const { sql, row } of changes) db.prepare(`update ${sql}`).run(`moving ${row}`, row);
    for (const { sql, row, text } of changes) db.prepare(`update or replace ${sql}`).run(moved(text), row);
    db.prepare('update playlists set followedMove = ? where id = ?').run(move, id);
  })();
}
