/*
 * Turns raw Trakt entries into one stored list per owner and reads it back with cards. Saving
 * checks, sorts and renumbers the entries before they become JSON. Reading looks up the owner's
 * own titles anew, as playability is not stored, and leaves the fetching of cards for the others
 * to run behind the answer.
 */
import { z } from 'zod';
import type { TraktWatchlistDto, TraktWatchlistItemDto } from '../../src/api/contracts/integrations';
import { tmdbRef } from '../../src/api/contracts/refs';
import { titleCard } from '../library/reading';
import { oneAtATime } from '../oneAtATime';
import { preferencesOf } from '../preferences';
import type { Owner, Service } from '../service';
import { fetchCards, knownCard } from '../titles/tmdbTitles';

type Listed = Omit<TraktWatchlistItemDto, 'playable' | 'card'>;

/** The list as Trakt has it, films and series as one. */
export function saveWatchlist({ db, now }: Service, owner: Owner, entries: readonly unknown[]) {
  // Replaces the owner's whole list, so an entry gone from the new one does not linger.
  db.prepare('insert or replace into traktWatchlists (owner, at, json) values (?, ?, ?)').run(
    owner,
    now(),
    JSON.stringify(listedOf(entries)),
  );
}

const fetching = oneAtATime<Owner, void>();

/** What of it can be played depends on the user's own lists, which change. */
export function watchlistOf(service: Service, owner: Owner): Omit<TraktWatchlistDto, 'connected'> {
  const saved = service.db
    .prepare<[string], { at: number; json: string }>('select at, json from traktWatchlists where owner = ?')
    .get(owner);
  const listed: Listed[] = saved ? JSON.parse(saved.json) : [];
  const { locale } = preferencesOf(service, owner);
  const items = listed.map((entry) => {
    const { kind, tmdbId } = entry;
    // Without a TMDB id there is nothing to look up, so the entry counts as not playable.
    const own = tmdbId === null ? null : titleCard(service, owner, kind, tmdbRef(tmdbId));
    return { ...entry, playable: own !== null, card: own ?? knownCard(service, locale, entry) };
  });
  const others = items.filter(({ playable }) => !playable);
  void fetching(owner, () => fetchCards(service, locale, others)); // there the next time
  return { snapshotAt: saved ? new Date(saved.at).toISOString() : null, total: items.length, items };
}

/** Each kind comes in the user's order, with places of its own. */
export function listedOf(entries: readonly unknown[]): Listed[] {
  // Entries that fail the schema, or hold neither film nor series, drop out before numbering and
  // leave no gap: ranks 2, 5 and 9 become 1, 2 and 3.
  return entries
    .flatMap((entry) => Entry.safeParse(entry).data ?? [])
    .sort((a, b) => a.rank - b.rank)
    .flatMap(({ id, listed_at, movie, show }): Omit<Listed, 'rank'>[] => {
      const title = movie ?? show;
      if (!title) return [];
      return [
        {
          id: `${id}`,
          listedAt: listed_at,
          kind: movie ? 'movie' : 'series',
          title: title.title,
          year: title.year,
          tmdbId: title.ids.tmdb,
          traktId: title.ids.trakt,
          imdbId: title.ids.imdb,
        },
      ];
    })
    .map((entry, i) => ({ ...entry, rank: i + 1 }));
}

/**
 * A bad year, TMDB or IMDb id becomes null; a bad title or Trakt id fails the entry around it.
 */
const Title = z.object({
  title: z.string(),
  year: z.int().nullable().catch(null),
  ids: z.object({
    trakt: z.int().positive(),
    tmdb: z.int().positive().nullable().catch(null),
    imdb: z.string().nullable().catch(null),
  }),
});

/**
 * An entry without a usable rank is kept and sorts to the end.
 */
const Entry = z.object({
  id: z.number(),
  rank: z.number().catch(Number.MAX_SAFE_INTEGER),
  listed_at: z.iso.datetime({ offset: true }),
  movie: Title.optional(),
  show: Title.optional(),
});
