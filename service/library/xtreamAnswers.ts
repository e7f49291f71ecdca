import { JSONParser } from '@streamparser/json';
import { z } from 'zod';
import type { CategoryDto } from '../../src/api/contracts/catalog';
import { Failure } from '../failure';
import { atStart, isTooDeep } from '../nesting';
import type { Bytes } from './bytes';
import { MAX_NAME, type ProviderCatalog, qualityOfName, yearOfName } from './catalog';
import { tooLarge, unreachable } from './refusals';

/** The answers that make a catalog. */
export const XTREAM_LISTS = [
  'get_live_categories',
  'get_vod_categories',
  'get_series_categories',
  'get_live_streams',
  'get_vod_streams',
  'get_series',
] as const;
type XtreamList = (typeof XTREAM_LISTS)[number];

/** Makes a catalog of the provider's stored answers. */
export function catalogOfXtream(answerOf: (list: XtreamList) => Buffer): ProviderCatalog {
  const read = <Answer>(list: XtreamList, contract: z.ZodType<Answer>) =>
    parseAnswer(answerOf(list), contract);
  /** The provider's ids are unique only within a kind; the app wants them unique in the whole playlist. */
  const categoriesOf = (kind: CategoryDto['kind']) =>
    read(`get_${kind}_categories`, Categories).map(({ category_id, category_name }, sortOrder) => ({
      id: kind[0] + category_id,
      kind,
      name: category_name,
      sortOrder,
    }));
  // Among 100,000 titles it matters that what is spread comes last: before others it costs ten times as much.
  const titleOf = (title: z.infer<typeof Title>, prefix: string) => ({
    name: title.name,
    year: yearOfName(title.name),
    posterUrl: title.cover ?? title.stream_icon,
    tmdbId: title.tmdb ?? title.tmdb_id,
    rating: title.rating,
    overview: title.plot,
    categoryExtId: title.category_id && prefix + title.category_id,
    ...(title.is_adult && { adult: true }),
  });
  return {
    categories: (['live', 'vod', 'series'] as const).flatMap(categoriesOf),
    channels: read('get_live_streams', LiveStreams).map((channel) => ({
      extId: channel.stream_id,
      name: channel.name,
      number: channel.num,
      logoUrl: channel.stream_icon,
      categoryExtId: channel.category_id && `l${channel.category_id}`,
      epgChannelId: channel.epg_channel_id,
      canonicalChannelId: null,
      streamUrl: null,
      tvArchive: channel.tv_archive,
      tvArchiveDuration: channel.tv_archive_duration,
      ...(channel.is_adult && { adult: true }),
    })),
    movies: read('get_vod_streams', Films).map((film) => ({
      extId: film.stream_id,
      containerExt: film.container_extension,
      qualityTag: qualityOfName(film.name),
      ...titleOf(film, 'v'),
    })),
    series: read('get_series', Series).map((entry) => ({
      extId: entry.series_id,
      ...titleOf(entry, 's'),
    })),
    episodes: new Map(),
    streamHeaders: new Map(),
    guideUrls: [],
  };
}

export function parseAnswer<Answer>(answer: Buffer, contract: z.ZodType<Answer>): Answer {
  if (isTooDeep(answer)) throw unreachable();
  try {
    return contract.parse(JSON.parse(answer.toString()));
  } catch {
    throw unreachable(); // something else lives there
  }
}

/** Providers send numbers as texts and leave out what they lack. */
const text = z.union([z.string().min(1), z.number()]).transform(String);
const nameText = text.transform((name) => name.slice(0, MAX_NAME));
const optionalText = text
  .nullish()
  .catch(null)
  .transform((value) => value ?? null);
const optionalNumber = z.preprocess((value) => Number(value) || null, z.number().nullable());
const mark = z.preprocess((value) => Number(value) === 1, z.boolean());

/**
 * Lists come as arrays or, with gaps, as objects. An entry without an id or a name is passed over; where
 * none has them, it was no list but a complaint.
 */
const listOf = <Entry extends z.ZodType>(entry: Entry) =>
  z
    .unknown()
    .transform((value) => Object.values(value ?? []))
    .refine((entries) => entries.length === 0 || entries.some((each) => entry.safeParse(each).success))
    .transform((entries) =>
      entries.flatMap((each) => {
        const { success, data } = entry.safeParse(each);
        return success ? [data] : [];
      }),
    );

export const Login = z.object({
  user_info: z.object({ auth: z.coerce.number(), exp_date: optionalNumber }),
  server_info: z.object({ timestamp_now: z.coerce.number(), time_now: text }).partial().default({}),
});
const Categories = listOf(z.object({ category_id: text, category_name: nameText }));
const LiveStreams = listOf(
  z.object({
    num: optionalNumber,
    name: nameText,
    stream_id: text,
    stream_icon: optionalText,
    epg_channel_id: optionalText,
    category_id: optionalText,
    is_adult: mark,
    tv_archive: mark,
    tv_archive_duration: optionalNumber,
  }),
);
const Title = z.object({
  name: nameText,
  cover: optionalText,
  stream_icon: optionalText,
  category_id: optionalText,
  is_adult: mark,
  rating: optionalNumber,
  tmdb: optionalNumber,
  tmdb_id: optionalNumber,
  plot: optionalText,
});
const Films = listOf(Title.extend({ stream_id: text, container_extension: optionalText }));
const Series = listOf(Title.extend({ series_id: text }));

/** What a provider tells of a title when it is asked for this one. */
export type ProviderFacts = {
  name: string | null;
  originalName: string | null;
  overview: string | null;
  year: number | null;
  genres: string[];
  rating: number | null;
  /** In minutes. */
  runtime: number | null;
  posterUrl: string | null;
  backdropUrl: string | null;
  cast: string[];
  directors: string[];
  trailerKey: string | null;
};

/** Films and series call things differently, and so do the programs that providers use. */
const TitleInfo = z
  .object({
    name: optionalText,
    o_name: optionalText,
    plot: optionalText,
    description: optionalText,
    releasedate: optionalText,
    releaseDate: optionalText,
    release_date: optionalText,
    genre: optionalText,
    rating: optionalNumber,
    duration: optionalText,
    duration_secs: optionalNumber,
    episode_run_time: optionalNumber,
    cover_big: optionalText,
    movie_image: optionalText,
    cover: optionalText,
    backdrop_path: z.unknown().optional(),
    cast: optionalText,
    actors: optionalText,
    director: optionalText,
    youtube_trailer: optionalText,
  })
  .transform(
    (info): ProviderFacts => ({
      name: info.name,
      originalName: info.o_name,
      overview: info.plot ?? info.description,
      year: yearOfDate(info.releasedate ?? info.releaseDate ?? info.release_date),
      genres: partsOf(info.genre, /[,/]/),
      rating: info.rating && Math.round(info.rating * 10) / 10,
      runtime: minutesOf(info),
      posterUrl: info.cover_big ?? info.movie_image ?? info.cover,
      backdropUrl: [info.backdrop_path].flat().find(isAddress) ?? null,
      cast: partsOf(info.cast ?? info.actors, ','),
      directors: partsOf(info.director, ','),
      trailerKey: trailerKeyOf(info.youtube_trailer),
    }),
  );

const yearOfDate = (date: string | null) =>
  Number(/(?<!\d)(?:19|20)\d\d(?!\d)/.exec(date ?? '')?.[0]) || null;

const partsOf = (names: string | null, comma: string | RegExp) =>
  (names ?? '')
    .split(comma)
    .map((name) => name.trim())
    .filter(Boolean);

const isAddress = (value: unknown): value is string =>
  typeof value === 'string' && /^https?:\/\//i.test(value);

/** A key of YouTube's, or an address that ends in one. */
const trailerKeyOf = (trailer: string | null) =>
  /(?<![\w-])[\w-]{11}(?![\w-])/.exec(trailer ?? '')?.[0] ?? null;

function minutesOf(info: {
  duration: string | null;
  duration_secs: number | null;
  episode_run_time: number | null;
}): number | null {
  const [, hours, minutes] = /^(\d+):(\d+):\d+$/.exec(info.duration ?? '') ?? [];
  const sec = info.duration_secs ?? (Number(hours) * 60 + Number(minutes)) * 60;
  return Math.round(sec / 60) || info.episode_run_time;
}

/** A list without entries stands for nothing known. */
const Info = z.preprocess((info) => (Array.isArray(info) ? {} : info), TitleInfo);

/** Most episodes have none, and to catch so many errors takes longer than all else. */
const orNothing = (info: unknown) => (info instanceof Object && !Array.isArray(info) ? info : {});

export const FilmInfo = z.object({ info: Info });

const Episode = z.object({
  id: text,
  episode_num: z.coerce.number().int(),
  title: optionalText,
  container_extension: optionalText,
  season: z.coerce.number().int(),
  info: z.preprocess(
    orNothing,
    z.object({
      plot: optionalText,
      movie_image: optionalText,
      releasedate: optionalText,
      air_date: optionalText,
    }),
  ),
});

/** Soaps have ten thousand. */
const MAX_EPISODES = 20_000;
const PORTION_BYTES = 1024;

/** What a provider tells of a series. It can be long, and everybody waits while one portion is read. */
export async function readSeries(answer: Bytes) {
  const reached = atStart();
  const parser = new JSONParser({ paths: ['$.info', '$.episodes.*.*'], keepStack: false });
  const episodes: z.infer<typeof Episode>[] = [];
  let info: unknown;
  let entries = 0;
  parser.onValue = ({ value, stack }) => {
    if (stack.length === 1) {
      info = value;
      return;
    }
    entries++;
    // They come by season, and don't always say theirs again.
    const { success, data } = Episode.safeParse({ season: stack[2]?.key, ...(value as object) });
    if (success) episodes.push(data);
  };
  try {
    for await (const piece of answer) {
      for (let from = 0; from < piece.length; from += PORTION_BYTES) {
        const portion = piece.subarray(from, from + PORTION_BYTES);
        if (isTooDeep(portion, reached)) throw unreachable();
        parser.write(portion);
        if (entries > MAX_EPISODES) throw tooLarge();
        await new Promise(setImmediate);
      }
    }
    const isComplaint = episodes.length === 0 && (entries > 0 || info === undefined);
    if (!parser.isEnded || isComplaint) throw unreachable();
    return { info: Info.parse(info ?? []), episodes };
  } catch (error) {
    throw error instanceof Failure ? error : unreachable(); // something else lives there
  }
}
