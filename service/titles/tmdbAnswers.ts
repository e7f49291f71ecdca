/*
 * Zod schemas that turn raw TMDB answers into the shapes that `tmdbTitles` reads. Lists go through
 * `listOf`, which drops an entry it can't read and keeps the others, while `text` and `catch` turn
 * a missing or malformed field into null, zero or an empty list. Strict fields are those that an
 * entry is useless without, such as an id or a name.
 */
import { z } from 'zod';
import { listOf, text } from './tmdb';

const number = z.number().catch(0);
/** What answers and their entries say beside what a card shows. */
export const More = z.object({
  media_type: text,
  character: text,
  job: text,
  release_date: text,
  overview: text,
  biography: text,
});

const Entries = listOf(z.looseObject({}));
const resultsOf = <Entry extends z.ZodType>(entry: Entry) =>
  z
    .object({ results: listOf(entry) })
    .catch({ results: [] })
    .transform(({ results }) => results);
/**
 * Loose, so that entries keep fields not named here: `entryOf`, `More` and `FoundPerson` parse
 * them again, and a plain object would strip them bare.
 */
export const Results = resultsOf(z.looseObject({}));

const Named = z.object({ id: z.int(), name: z.string().min(1) });
export const FoundPerson = Named.extend({
  media_type: z.literal('person'),
  known_for_department: text,
  profile_path: text,
  known_for: listOf(z.object({ title: text, name: text })),
});

/** Those of a series name all that somebody has played or done in it. */
const Credits = z
  .object({
    cast: listOf(
      Named.extend({
        character: text,
        roles: listOf(z.object({ character: text })),
        profile_path: text,
        order: z.number().catch(Number.MAX_SAFE_INTEGER),
      }),
    ),
    crew: listOf(Named.extend({ job: text, jobs: listOf(z.object({ job: text })) })),
  })
  .catch({ cast: [], crew: [] });
/**
 * Looks at both shapes of a crew entry, the single `job` and the list `jobs`. The match is exact,
 * so "Assistant Director" doesn't count.
 */
export const isDirector = ({ job, jobs }: z.infer<typeof Credits>['crew'][number]) =>
  [job, ...jobs.map((each) => each.job)].includes('Director');

export const Video = z.object({
  key: z.string().min(1),
  name: text,
  site: z.string(),
  type: z.string(),
  official: z.boolean().catch(false),
  iso_639_1: text,
});
export type Video = z.infer<typeof Video>;

const ids = resultsOf(z.object({ id: z.int() })).transform((titles) => titles.map(({ id }) => id));
/**
 * A title's answer holds only one of the two credits; the other falls back to empty lists.
 */
export const Details = z.object({
  runtime: number,
  episode_run_time: listOf(z.number()),
  last_episode_to_air: z
    .object({ season_number: z.number(), episode_number: z.number(), runtime: number })
    .nullable()
    .catch(null),
  created_by: listOf(Named),
  seasons: listOf(z.object({ season_number: z.number(), name: text, episode_count: number })),
  belongs_to_collection: z.object({ id: z.int() }).nullable().catch(null),
  credits: Credits,
  aggregate_credits: Credits,
  videos: resultsOf(Video),
  recommendations: ids,
  similar: ids,
});

export const Collection = z.object({ name: z.string(), parts: Entries });

export const PersonDetails = Named.extend({
  known_for_department: text,
  profile_path: text,
  biography: text,
  birthday: text,
  deathday: text,
  place_of_birth: text,
  combined_credits: z
    .object({ cast: listOf(z.unknown()), crew: listOf(z.unknown()) })
    .catch({ cast: [], crew: [] }),
});

export const Season = z.object({
  episodes: listOf(
    z.object({ episode_number: z.number(), name: text, overview: text, air_date: text, still_path: text }),
  ),
});

/**
 * Used as a yes or no question through `safeParse`: false, a missing field and a null answer all
 * fail it.
 */
export const IsAdult = z.object({ adult: z.literal(true) });
