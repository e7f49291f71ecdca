/*
 * Turns what an Xtream provider answers into checked values, or throws a `Failure`. Small answers
 * are parsed in one go by `parseAnswer`, which measures the nesting before `JSON.parse` and then
 * applies a zod contract. A series can be long, so `readSeries` parses it in portions and checks
 * each episode as it comes. Both ways share the lenient field schemas, which make null of what is
 * missing or empty, and `TitleInfo`, which folds the many field names into one `ProviderFacts`.
 */
import { JSONParser } from '@streamparser/json';
import { z } from 'zod';
import { Failure } from '../failure';
import { atStart, isTooDeep } from '../nesting';
import type { Bytes } from './bytes';
import { briefText, soundAddress } from './catalog';
import { tooLarge, unreachable } from './refusals';

/**
 * The answer is refused as a whole when it doesn't fit the contract, with the same failure as one
 * that isn't JSON; callers needn't tell the two apart.
 */
export function parseAnswer<Answer>(answer: Buffer, contract: z.ZodType<Answer>): Answer {
  const { success, data } = contract.safeParse(jsonOf(answer));
  if (!success) throw unreachable();
  return data;
}

export function jsonOf(answer: Buffer): unknown {
  // Has to come before the parsing: deep nesting is well-formed JSON, and `JSON.parse` would build
  // all of it.
  if (isTooDeep(answer)) throw unreachable();
  try {
    return JSON.parse(answer.toString());
  } catch {
    throw unreachable(); // something else lives there
  }
}

/** Providers send numbers as texts, texts as numbers, and leave out what they lack. */
export const textOf = (value: unknown): string | null =>
  typeof value === 'string' || typeof value === 'number' ? `${value}` || null : null;

/**
 * Zero counts as not known, like an empty text, which `Number` also makes 0. So "7.5" gives 7.5,
 * while "0", "", null and "none" give null.
 */
export function numberOf(value: unknown): number | null {
  const number = Number(value);
  return Number.isFinite(number) ? number || null : null;
}

const optionalText = z.unknown().optional().transform(textOf);
const optionalNumber = z.unknown().optional().transform(numberOf);
const optionalPlot = optionalText.transform(briefText);
const optionalAddress = optionalText.transform(soundAddress);
/**
 * For fields that must be there: a missing or empty value becomes null, which `z.string()` then
 * refuses. An id of 5 passes as "5", and one of 0 as "0".
 */
const text = optionalText.pipe(z.string());

/**
 * A missing `auth` coerces to NaN and is refused, whereas `server_info` can be left out, or come
 * with some of its fields.
 */
export const Login = z.object({
  user_info: z.object({
    auth: z.coerce.number(),
    exp_date: optionalNumber,
    allowed_output_formats: z.unknown().optional(),
  }),
  server_info: z.object({ timestamp_now: z.coerce.number(), time_now: text }).partial().default({}),
});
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
    plot: optionalPlot,
    description: optionalPlot,
    releasedate: optionalText,
    releaseDate: optionalText,
    release_date: optionalText,
    genre: optionalText,
    rating: optionalNumber,
    duration: optionalText,
    duration_secs: optionalNumber,
    episode_run_time: optionalNumber,
    cover_big: optionalAddress,
    movie_image: optionalAddress,
    cover: optionalAddress,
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
      backdropUrl: soundAddress([info.backdrop_path].flat().find(isAddress)),
      cast: partsOf(info.cast ?? info.actors, ','),
      directors: partsOf(info.director, ','),
      trailerKey: trailerKeyOf(info.youtube_trailer),
    }),
  );

/**
 * Takes four digits that stand alone and begin with 19 or 20: "2024-03-01" gives 2024, but
 * "20240301" gives null.
 */
const yearOfDate = (date: string | null) =>
  Number(/(?<!\d)(?:19|20)\d\d(?!\d)/.exec(date ?? '')?.[0]) || null;

/**
 * Empty parts are dropped, so "Jon Reed, Ada Moor," gives two names, and null gives an empty list.
 */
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

/**
 * Zero seconds have already become null in the schema, so `duration` gets its turn. A duration
 * that doesn't match gives NaN, which is as falsy as 0 and leaves the choice to
 * `episode_run_time`.
 */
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

/**
 * The wrapper stays: the `ProviderFacts` are found under `info` of the parsed answer.
 */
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
      plot: optionalPlot,
      movie_image: optionalAddress,
      releasedate: optionalText,
      air_date: optionalText,
    }),
  ),
});

/** Soaps have ten thousand. */
const MAX_EPISODES = 20_000;
/**
 * How much is parsed before other work gets a turn; an answer of 1 MB is read in 1024 turns.
 */
const PORTION_BYTES = 1024;

/** What a provider tells of a series. It can be long, and everybody waits while one portion is read. */
export async function readSeries(answer: Bytes) {
  // Carries the nesting depth from one portion to the next, since brackets opened in one may be
  // closed much later.
  const reached = atStart();
  const parser = new JSONParser({ paths: ['$.info', '$.episodes.*.*'], keepStack: false });
  const episodes: z.infer<typeof Episode>[] = [];
  let info: unknown;
  // Counts valid and invalid entries alike, so that rubbish is limited too and a list of nothing
  // but rubbish can be recognized.
  let entries = 0;
  parser.onValue = ({ value, stack }) => {
    // `$.info` lies one level below the root, an episode three, so the height of the stack tells
    // them apart.
    if (stack.length === 1) {
      info = value;
      return;
    }
    entries++;
    // They come by season, and don't always say theirs again.
    const { success, data } = Episode.safeParse({ season: stack[2]?.key, ...(value as object) });
    // One bad episode is passed over and doesn't cost the series.
    if (success) episodes.push(data);
  };
  try {
    for await (const piece of answer) {
      for (let from = 0; from < piece.length; from += PORTION_BYTES) {
        const portion = piece.subarray(from, from + PORTION_BYTES);
        // Checked before the parser gets the portion, which would otherwise build the nested
        // values first.
        if (isTooDeep(portion, reached)) throw unreachable();
        parser.write(portion);
        if (entries > MAX_EPISODES) throw tooLarge();
        await new Promise(setImmediate);
      }
    }
    // Info without episodes is a series that has none yet. Entries of which none is valid, or
    // neither info nor entries, mean that something else was said.
    const isComplaint = episodes.length === 0 && (entries > 0 || info === undefined);
    if (!parser.isEnded || isComplaint) throw unreachable();
    return { info: Info.parse(info ?? []), episodes };
  } catch (error) {
    // A `Failure` keeps its own reason, so `payload_too_large` gets through; errors of the parser
    // become `unreachable`.
    throw error instanceof Failure ? error : unreachable(); // something else lives there
  }
}
