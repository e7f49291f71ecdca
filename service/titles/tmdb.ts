import { z } from 'zod';
import type { TitleKind } from '../../src/api/contracts/titles';
import { Failure } from '../failure';
import type { Service } from '../service';

const DAY_MS = 86_400_000;

type Query = Record<string, string | number | boolean>;

/** Null when it knows nothing of that name. `isUrgent` tells that somebody is waiting. */
export async function askTmdb(
  { sources: { titles } }: Service,
  path: string,
  locale: string,
  { isUrgent = true, ...query }: Query & { isUrgent?: boolean } = {},
): Promise<unknown> {
  if (!titles) throw new Failure(503, 'integration_unavailable', 'errors.integration_unavailable');
  // The long kind of key goes into a header, the short one into the address.
  const isToken = titles.key.startsWith('eyJ');
  const params = new URLSearchParams({ ...(!isToken && { api_key: titles.key }), language: locale });
  for (const [name, value] of Object.entries(query)) params.set(name, `${value}`);
  const { status, body } = await titles.ask(`${titles.url}${path}?${params}`, {
    headers: isToken ? { Authorization: `Bearer ${titles.key}` } : {},
    isUrgent,
  });
  if (status === 401) throw titles.refused();
  return status === 200 ? (body ?? null) : null;
}

/** A title as lists and search results name it: all that a card shows. */
export type TmdbEntry = {
  kind: TitleKind;
  tmdbId: number;
  title: string;
  /** Only where it differs. */
  originalTitle: string | null;
  year: number | null;
  overview: string | null;
  rating: number | null;
  votes: number;
  genres: string[];
  posterUrl: string | null;
  backdropUrl: string | null;
};

export const pictureUrl = (size: `w${number}`, path: string | null | undefined) =>
  path ? `https://image.tmdb.org/t/p/${size}${path}` : null;

const text = z.string().trim().nullish().catch(null);

const Entry = z
  .object({
    id: z.int().positive(),
    title: text,
    name: text,
    original_title: text,
    original_name: text,
    release_date: text,
    first_air_date: text,
    overview: text,
    vote_average: z.number().nullish().catch(null),
    vote_count: z.number().catch(0),
    genre_ids: z.number().array().catch([]),
    genres: z
      .array(z.object({ id: z.number(), name: z.string() }))
      .nullish()
      .catch(null),
    poster_path: text,
    backdrop_path: text,
  })
  .transform((raw) => ({
    ...raw,
    shownName: raw.title || raw.name || raw.original_title || raw.original_name,
  }));

export type GenreNames = Record<number, string>;

/** Null for what can't be shown. */
export function entryOf(kind: TitleKind, raw: unknown, genreNames: GenreNames): TmdbEntry | null {
  const { data } = Entry.safeParse(raw);
  if (!data?.shownName) return null;
  const original = data.original_title || data.original_name || null;
  const date = data.release_date || data.first_air_date || '';
  const genres = data.genres?.map(({ name }) => name) ?? data.genre_ids.map((id) => genreNames[id] ?? '');
  return {
    kind,
    tmdbId: data.id,
    title: data.shownName,
    originalTitle: original === data.shownName ? null : original,
    year: Number(date.slice(0, 4)) || null,
    overview: data.overview || null,
    rating: data.vote_count > 0 && data.vote_average ? Math.round(data.vote_average * 10) / 10 : null,
    votes: data.vote_count,
    genres: genres.filter(Boolean),
    posterUrl: pictureUrl('w500', data.poster_path),
    backdropUrl: pictureUrl('w1280', data.backdrop_path),
  };
}

const Genres = z.object({ genres: z.array(z.object({ id: z.number(), name: z.string() })) });

export function genreNamesOf(service: Service, locale: string): Promise<GenreNames> {
  return service.answers.keep(`tmdb genres ${locale}`, 30 * DAY_MS, async () => {
    const lists = await Promise.all(
      ['movie', 'tv'].map((kind) => askTmdb(service, `/genre/${kind}/list`, locale)),
    );
    return Object.fromEntries(
      lists.flatMap((list) => Genres.parse(list).genres).map(({ id, name }) => [id, name]),
    );
  });
}
