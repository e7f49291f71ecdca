import { z } from 'zod';
import type { TitleKind } from '../../src/api/contracts/titles';
import type { Service } from '../service';
import { notAvailable } from '../sources/failures';

const DAY_MS = 86_400_000;

type Query = Record<string, string | number | boolean>;

/** Where its films and series are. */
export const PATHS = { movie: '/movie', series: '/tv' };

/** Null when it knows nothing of that name. `isUrgent` tells that somebody is waiting. */
export async function askTmdb(
  service: Service,
  path: string,
  locale: string,
  { isUrgent = true, ...query }: Query & { isUrgent?: boolean } = {},
): Promise<unknown> {
  const titles = sourceOf(service);
  const answer = await request(titles, path, { language: locale, ...query }, isUrgent);
  const { status, body } = answer;
  if (status === 401) throw titles.refused();
  if (ABOUT_THE_QUESTION.includes(status)) return null;
  if (status !== 200 || body === undefined) throw titles.trouble(answer);
  return body;
}

/** Ids that lists make up are refused in several ways. */
const ABOUT_THE_QUESTION = [400, 404, 422];

/** Whether the owner's key is good. */
export async function tryKey(service: Service): Promise<boolean> {
  const { status } = await request(sourceOf(service), '/authentication', {}, true);
  return status !== 401;
}

type TitleSource = NonNullable<Service['sources']['titles']>;

function sourceOf({ sources: { titles } }: Service): TitleSource {
  if (!titles) throw notAvailable();
  return titles;
}

async function request(titles: TitleSource, path: string, query: Query, isUrgent: boolean) {
  // The long kind of key goes into a header, the short one into the address.
  const isToken = titles.key.startsWith('eyJ');
  const params = new URLSearchParams(isToken ? {} : { api_key: titles.key });
  for (const [name, value] of Object.entries(query)) params.set(name, `${value}`);
  const answer = await titles.ask(`${titles.url}${path}?${params}`, {
    headers: isToken ? { Authorization: `Bearer ${titles.key}` } : {},
    isUrgent,
  });
  if (answer.status === 429) throw titles.trouble(answer);
  return answer;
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
  /** The codes of those that a series comes from. */
  countries: string[];
};

export const pictureUrl = (size: `w${number}`, path: string | null | undefined) =>
  path ? `https://image.tmdb.org/t/p/${size}${path}` : null;

/** Everything may be missing, null or empty. */
export const text = z
  .string()
  .trim()
  .nullish()
  .catch(null)
  .transform((value) => value || null);

/** Entries that can't be read are passed over. */
export const listOf = <Entry extends z.ZodType>(entry: Entry) =>
  z
    .unknown()
    .array()
    .catch([])
    .transform((entries) =>
      entries.flatMap((each) => {
        const { success, data } = entry.safeParse(each);
        return success ? [data] : [];
      }),
    );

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
    origin_country: z.string().array().catch([]),
    genres: z
      .array(z.object({ id: z.number(), name: z.string() }))
      .nullish()
      .catch(null),
    poster_path: text,
    backdrop_path: text,
  })
  .transform((raw) => ({
    ...raw,
    shownName: raw.title ?? raw.name ?? raw.original_title ?? raw.original_name,
  }));

export type GenreNames = Record<number, string>;

/** Null for what can't be shown. */
export function entryOf(kind: TitleKind, raw: unknown, genreNames: GenreNames): TmdbEntry | null {
  const { data } = Entry.safeParse(raw);
  if (!data?.shownName) return null;
  const original = data.original_title ?? data.original_name;
  const date = data.release_date ?? data.first_air_date ?? '';
  const genres = data.genres?.map(({ name }) => name) ?? data.genre_ids.map((id) => genreNames[id] ?? '');
  return {
    kind,
    tmdbId: data.id,
    title: data.shownName,
    originalTitle: original === data.shownName ? null : original,
    year: Number(date.slice(0, 4)) || null,
    overview: data.overview,
    rating: data.vote_count > 0 && data.vote_average ? Math.round(data.vote_average * 10) / 10 : null,
    votes: data.vote_count,
    genres: genres.filter(Boolean),
    posterUrl: pictureUrl('w500', data.poster_path),
    backdropUrl: pictureUrl('w1280', data.backdrop_path),
    countries: data.origin_country,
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
