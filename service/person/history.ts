/*
 * Keeps what an owner has watched to its end, one row for each canonical ref, and serves it newest
 * first in pages. An entry's texts are stored as JSON when the title is finished, so it can still
 * be shown when the title is in no list any more. A card is not stored but looked up while a page
 * is read, and only for an entry without a TMDB id.
 */
import { z } from 'zod';
import { parseRef, titleRef } from '../../src/api/contracts/refs';
import type { HistoryItemDto, HistoryListRes } from '../../src/api/contracts/userData';
import { check } from '../check';
import { readAtOnce } from '../db';
import { newId } from '../ids';
import { titleCard } from '../library/reading';
import { describeWatched, type Watched } from '../library/watchables';
import type { Owner, Routes, Service } from '../service';
import { tellOtherDevices } from '../tellOtherDevices';

type Entry = Omit<HistoryItemDto, 'id' | 'canonicalRef' | 'watchedAt' | 'card'>;
type HistoryRow = { id: string; ref: string; watchedAt: number; json: string };

/** What was watched elsewhere, perhaps from no list of the user's. */
export type NamedElsewhere = Pick<Entry, 'title' | 'subtitle' | 'tmdbId'>;

/** A title watched to its end, under its canonical ref; once again moves it to the top. */
export function addToHistory(
  service: Service,
  owner: Owner,
  watched: Watched & Pick<Entry, 'kind'> & { watchedAt: number },
  elsewhere?: NamedElsewhere,
) {
  // The owner's own lists describe the title if they can; what was named elsewhere is used only
  // when they can't.
  const watchable = describeWatched(service, owner, watched);
  const { kind, ref, watchedAt } = watched;
  const named = watchable ?? elsewhere;
  if (!named) return; // nothing is known to show
  const { title, subtitle, tmdbId } = named;
  // The source depends on whether something was named elsewhere, not on who supplied the title, so
  // an entry described by the owner's list can still say 'trakt'.
  const entry: Entry = {
    kind,
    title,
    subtitle,
    posterUrl: watchable?.posterUrl ?? null,
    tmdbId,
    source: elsewhere ? 'trakt' : 'app',
    playlistId: watchable?.playRef.playlistId ?? null,
    itemId: watchable?.playRef.itemId ?? null,
    adult: watchable?.adult,
  };
  // Watched again, the row keeps its id and takes the new time. A report older than the stored one
  // changes nothing; one of the same time replaces the JSON.
  service.db
    .prepare(
      `insert into history (id, owner, ref, watchedAt, json) values (?, ?, ?, ?, ?)
       on conflict (owner, ref) do update set watchedAt = excluded.watchedAt, json = excluded.json
       where excluded.watchedAt >= watchedAt`,
    )
    .run(newId(), owner, ref, watchedAt, JSON.stringify(entry));
}

export const routes: Routes = (app, service) => {
  const { db } = service;

  app.get('/history', ({ owner, query }): HistoryListRes => {
    const { cursor, limit } = check(HistoryQuery, query);
    // Time and id are compared as a pair, in the same order as the sorting, so entries that share
    // a time can fall on two pages without loss or repetition.
    const rows = db
      .prepare<[string, number, string, number], HistoryRow>(
        `select * from history where owner = ? and (watchedAt, id) < (?, ?) order by watchedAt desc, id desc limit ?`,
      )
      .all(owner, ...cursor, limit);
    // A full page is taken to have a successor. With 14 entries and a limit of 7, the third page
    // is empty and ends the list.
    const last = rows.length === limit ? rows.at(-1) : undefined;
    const itemOf = ({ id, ref, watchedAt, json }: HistoryRow): HistoryItemDto => {
      const entry: Entry = JSON.parse(json);
      return {
        ...entry,
        id,
        canonicalRef: ref,
        watchedAt: new Date(watchedAt).toISOString(),
        card: entry.tmdbId === null ? cardOf(service, owner, ref) : null,
      };
    };
    return {
      items: readAtOnce(service, () => rows.map(itemOf)),
      nextCursor: last ? `${last.watchedAt}.${last.id}` : null,
    };
  });

  app.post('/history/remove', (request, reply) => {
    const { owner, body } = request;
    const { ids } = check(HistoryRemoveReq, body);
    // The owner is part of the condition, so an id that belongs to somebody else deletes nothing.
    const remove = db.prepare('delete from history where owner = ? and id = ?');
    db.transaction(() => {
      for (const id of ids) remove.run(owner, id);
    })();
    // Told after the transaction has ended, so a device that reads at once finds the entries gone.
    tellOtherDevices(service, request, 'watched');
    return reply.code(204).send();
  });
};

/** Of the film, or of the series that the episode belongs to. */
function cardOf(service: Service, owner: Owner, ref: string) {
  // An episode is looked up by its series; a ref that can't be parsed is looked up as a film.
  const parsed = parseRef(ref);
  if (parsed?.type === 'episode') return titleCard(service, owner, 'series', titleRef(parsed.series));
  return titleCard(service, owner, 'movie', ref);
}

const HistoryQuery = z.object({
  /** Time and id of the last entry seen: entries can share a time. */
  cursor: z
    .string()
    .regex(/^\d+\./)
    .default(`${Number.MAX_SAFE_INTEGER}.`)
    .transform((text): [number, string] => {
      const dot = text.indexOf('.');
      return [Number(text.slice(0, dot)), text.slice(dot + 1)];
    }),
  limit: z.coerce.number().int().min(1).max(200).default(50),
});

const HistoryRemoveReq = z.object({ ids: z.array(z.string()) });
