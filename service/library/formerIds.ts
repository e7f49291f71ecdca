/*
 * Compares the stored entries of a playlist with those about to replace them and records what
 * became of the old ids. It has to run while the old rows are still in the items table, since it
 * reads them as the state before. Moves that the comparison finds go to movedEntries, and ids that
 * stay while their TMDB id changes or is lost go to formerIds with the one they had.
 */
import type Database from 'better-sqlite3';
import type { CategoryDto } from '../../src/api/contracts/catalog';
import { newId } from '../ids';
import type { ItemKind } from './catalog';
import { movesBetween } from './movedEntries';
import { storedCategories } from './storedCatalog';
import type { StoredItem } from './storedItems';

/** For all that goes by another id from now on, and titles that go by none. */
export function noteFormerIds(
  library: Database.Database,
  playlistId: string,
  items: readonly StoredItem[],
  categories: readonly Group[],
) {
  const before = library
    .prepare<[string], { kind: ItemKind; extId: string; name: string; tmdbId: number | null }>(
      'select kind, extId, name, tmdbId from items where playlistId = ? order by position',
    )
    .all(playlistId);
  if (before.length === 0) return;
  const now = items.map(({ kind, item: { extId, name } }) => ({ kind, extId, name }));
  const moves = movesBetween(
    [...before, ...(storedCategories(library, playlistId) ?? []).map(groupEntry)],
    [...now, ...categories.map(groupEntry)],
  );
  // All rows of one run share this id, so they can be told from those of another run.
  const move = newId();
  const noteMove = library.prepare(
    'insert into movedEntries (playlistId, move, kind, extId, movedTo) values (?, ?, ?, ?, ?)',
  );
  for (const [entry, movedTo] of moves) noteMove.run(playlistId, move, entry[0], entry.slice(1), movedTo);

  // Keys are the kind letter followed by the id, such as l24, so a film and a channel with the
  // same number don't meet.
  const arrived = new Set([...moves].map(([entry, movedTo]) => entry[0] + movedTo));
  const tmdbIds = new Map(before.map(({ kind, extId, tmdbId }) => [kind + extId, tmdbId]));
  const noteTmdbId = library.prepare(
    'insert into formerIds (playlistId, kind, extId, tmdbId) values (?, ?, ?, ?)',
  );
  for (const { kind, item } of items) {
    const tmdbId = tmdbIds.get(kind + item.extId);
    // Where another title stands now, the former one's id says nothing of it.
    if (tmdbId && tmdbId !== item.tmdbId && !arrived.has(kind + item.extId))
      noteTmdbId.run(playlistId, kind, item.extId, tmdbId);
  }
}

type Group = Pick<CategoryDto, 'id' | 'kind' | 'name'>;

/** Films and channels have groups of the same name. */
const groupEntry = ({ id, kind, name }: Group) => ({ kind: 'g', extId: id, name: `${kind} ${name}` });
