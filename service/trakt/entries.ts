/*
 * Turns what Trakt answers, taken as unknown data, into marks, places and activity times. The
 * readers of single entries check them against a schema and give a list, empty for an entry that
 * can't be used, so a caller can `flatMap` over a whole answer without one broken entry costing
 * the others.
 */
import { z } from 'zod';
import { tmdbRef } from '../../src/api/contracts/refs';
import type { NamedElsewhere } from '../person/history';

/** Something watched to its end. */
export type Mark = { kind: 'movie' | 'episode'; ref: string; watchedAt: number } & NamedElsewhere;

/** Something left in the middle. */
export type Place = {
  kind: 'movie' | 'episode';
  ref: string;
  tmdbId: number;
  share: number;
  pausedAt: number;
};

/**
 * Becomes milliseconds, which can be compared with the times kept here. A text without an offset
 * or Z is refused.
 */
const Time = z.iso.datetime({ offset: true }).transform((text) => Date.parse(text));
/**
 * A title that can't be read is let through empty, but without a TMDB id the entry fails: refs are
 * built from it.
 */
const Title = z.object({ title: z.string().catch(''), ids: z.object({ tmdb: z.int().positive() }) });
const Year = z.int().nullish().catch(null);
/**
 * Zero is allowed, since specials stand in season 0.
 */
const Numbered = z.object({ number: z.int().min(0) });

const FilmWatched = z.object({ last_watched_at: Time, movie: Title.extend({ year: Year }) });

/** What TMDB doesn't know has no name that both sides understand. */
export function filmMarks(entry: unknown): Mark[] {
  const { data } = FilmWatched.safeParse(entry);
  if (!data) return [];
  const { title, year, ids } = data.movie;
  return [
    {
      kind: 'movie',
      ref: tmdbRef(ids.tmdb),
      title,
      subtitle: year ? `${year}` : null,
      tmdbId: ids.tmdb,
      watchedAt: data.last_watched_at,
    },
  ];
}

/**
 * A season or episode that can't be read becomes null instead of failing its show, and
 * `episodeMarks` passes over it.
 */
const ShowWatched = z.object({
  show: Title,
  seasons: Numbered.extend({
    episodes: Numbered.extend({ last_watched_at: Time }).nullable().catch(null).array(),
  })
    .nullable()
    .catch(null)
    .array(),
});

export function episodeMarks(entry: unknown): Mark[] {
  const { data } = ShowWatched.safeParse(entry);
  if (!data) return [];
  const { title, ids } = data.show;
  return data.seasons.flatMap((season) =>
    (season?.episodes ?? []).flatMap((episode) =>
      episode
        ? {
            kind: 'episode' as const,
            ref: `tmdbep:${ids.tmdb}:${season!.number}:${episode.number}`,
            title,
            subtitle: `S${season!.number} · E${episode.number}`,
            tmdbId: ids.tmdb,
            watchedAt: episode.last_watched_at,
          }
        : [],
    ),
  );
}

/**
 * Progress is a percentage above 0, so something that was only opened gives no place.
 */
const HalfWatched = z.object({
  progress: z.number().positive().max(100),
  paused_at: Time,
  movie: Title.optional(),
  show: Title.optional(),
  episode: Numbered.extend({ season: z.int().min(0) }).optional(),
});

export function placesOf(entry: unknown): Place[] {
  const { data } = HalfWatched.safeParse(entry);
  if (!data) return [];
  const { movie, show, episode, progress, paused_at: pausedAt } = data;
  // A progress of 50 becomes a share of 0.5, to be multiplied by a length later.
  const place = { share: progress / 100, pausedAt };
  if (movie) return [{ ...place, kind: 'movie', ref: tmdbRef(movie.ids.tmdb), tmdbId: movie.ids.tmdb }];
  if (!show || !episode) return [];
  const tmdbId = show.ids.tmdb;
  return [{ ...place, kind: 'episode', ref: `tmdbep:${tmdbId}:${episode.season}:${episode.number}`, tmdbId }];
}

/** By names like `movies/watched_at`. Null when they can't be read. */
export function activitiesOf(body: unknown): Record<string, string> | null {
  const { data } = z.record(z.string(), z.unknown()).safeParse(body);
  if (!data) return null;
  // `{ movies: { watched_at: t } }` becomes `{ 'movies/watched_at': t }`. A kind that holds a
  // plain time instead of named ones adds nothing.
  return Object.fromEntries(
    Object.entries(data).flatMap(([kind, times]) =>
      Object.entries(z.record(z.string(), z.string().catch('')).safeParse(times).data ?? {}).map(
        ([name, at]) => [`${kind}/${name}`, at],
      ),
    ),
  );
}
