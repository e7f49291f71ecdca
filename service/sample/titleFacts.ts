/*
 * Computes a whole world of films, series and people from their numbers instead of storing it. An
 * id is turned into a number, titleOf draws each property from seeds made of that number, and the
 * remaining functions shape the result for cards and lists. All of it relies on equal seeds giving
 * equal draws, so changing a seed text changes the titles. Only the best-known titles are kept,
 * once they have been asked for.
 */
import type { TitleKind } from '../../src/api/contracts/titles';
import { FIRST_SAMPLE_TITLE } from '../sources/sampleIds';
import type { NamedTitle, TrendingTitle } from '../titles/facts';
import { between, chance, pick } from './random';
import {
  FIRST_NAMES,
  FOREIGN,
  type Foreign,
  GENRES,
  type Genre,
  KINDS,
  LAST_NAMES,
  PEOPLE,
  PLACES,
  STORIES,
  THINGS,
} from './words';

/** What is known of every title of the sample world. The first ones are the best known. */
const TITLE_COUNT = { movie: 100_000, series: 5000 };
/**
 * The gaps of ten million are far larger than the counts, so an id belongs to one kind only. A
 * count must stay below the gap.
 */
const FIRST_ID = {
  movie: FIRST_SAMPLE_TITLE,
  series: FIRST_SAMPLE_TITLE + 10_000_000,
  person: FIRST_SAMPLE_TITLE + 20_000_000,
};

/**
 * Doesn't check the range; titleNumberOf is the way back and does.
 */
export const titleIdOf = (kind: TitleKind, number: number) => FIRST_ID[kind] + number;

/**
 * Gives null for fractions and for ids outside the kind's range, including those of the other
 * kind.
 */
export function titleNumberOf(kind: TitleKind, tmdbId: number): number | null {
  const number = tmdbId - FIRST_ID[kind];
  return Number.isInteger(number) && number >= 0 && number < TITLE_COUNT[kind] ? number : null;
}

export type Title = {
  kind: TitleKind;
  tmdbId: number;
  title: string;
  /** Only where a film from elsewhere has another name here. */
  originalTitle: string | null;
  year: number;
  genres: Genre[];
  overview: string;
  rating: number;
  runtime: number;
  directors: number[];
  cast: number[];
};

export function titleOf(kind: TitleKind, number: number): Title {
  // Two seeds: this one differs for each part of a saga, while first is that of the first part.
  // Film 18 is a second part, so its seed is movie18 and its first movie17. Genres, name, director
  // and the first three of the cast come from first and are shared; rating, runtime and the other
  // five actors are its own.
  const seed = `${kind}${number}`;
  const part = kind === 'movie' ? partOf(number) : 0;
  const first = `${kind}${number - part}`;
  const genre = pick(GENRES, first, 'genre');
  // May be the same as the first genre, which is why the list below goes through a Set.
  const secondGenre = pick(STORIES[genre].also, first, 'second genre') as Genre;
  const { title, originalTitle } = nameOf(first, genre);
  // Asked separately because part is 0 for a saga's opening film too. The parts come out two years
  // apart: if the drawn chance is 0.5, which takes off 12 years, they are from 2008, 2010 and
  // 2012. Squaring the chance favours recent years.
  const isSaga = kind === 'movie' && number % SAGA_EVERY < SAGA_LENGTH;
  return {
    kind,
    tmdbId: titleIdOf(kind, number),
    title: title + ['', ' II', ' III'][part],
    originalTitle,
    year: 2026 - (isSaga ? 6 - 2 * part : 0) - Math.floor(chance(first, 'year') ** 2 * 50),
    genres: [...new Set([genre, secondGenre])],
    overview: storyOf(genre, first, seed),
    rating: Math.round((5.2 + 3.6 * chance(seed, 'rating')) * 10) / 10,
    runtime: kind === 'movie' ? between(84, 152, seed, 'runtime') : between(24, 58, seed, 'runtime'),
    directors: [personOf(first, 'director')],
    cast: Array.from({ length: 8 }, (_, i) => personOf(i < 3 ? first : seed, `cast${i}`)),
  };
}

const KNOWN_COUNT = { movie: 2000, series: 400 };
/**
 * Filled at the first call and then shared by all callers, hence the readonly type. It can't be
 * filled right here at load time, since titleOf needs constants that are declared further down.
 */
let known: Title[] | undefined;

/** Those that everybody has heard of: what search finds and what people are known for. */
export const knownTitles = (): readonly Title[] =>
  (known ??= (['movie', 'series'] as const).flatMap((kind) =>
    Array.from({ length: KNOWN_COUNT[kind] }, (_, number) => titleOf(kind, number)),
  ));

/**
 * Films 0, 1 and 2 form a saga, 3 to 16 stand alone, and 17 begins the next.
 */
const SAGA_EVERY = 17;
const SAGA_LENGTH = 3;

/** Every so often, films follow each other in three parts; 0 is a first part, or a film of its own. */
const partOf = (movie: number) => (movie % SAGA_EVERY < SAGA_LENGTH ? movie % SAGA_EVERY : 0);

/** All parts of the story that a film belongs to; null when it stands alone. */
export function sagaOf(movie: number): number[] | null {
  if (movie % SAGA_EVERY >= SAGA_LENGTH) return null;
  // Any part leads to the same list: 17, 18 and 19 each give 17, 18, 19.
  const first = movie - partOf(movie);
  // Drops parts beyond the last film. With 100,000 films the last saga starts at 99,994 and is
  // whole, so this only matters if the count changes.
  return [first, first + 1, first + 2].filter((number) => number < TITLE_COUNT.movie);
}

export const PERSON_COUNT = 1600;

export const personIdOf = (number: number) => FIRST_ID.person + number;
export const personNumberOf = (id: number) =>
  id >= FIRST_ID.person && id < FIRST_ID.person + PERSON_COUNT ? id - FIRST_ID.person : null;

/**
 * The first name changes with each number, the last name after a full round of first names. With
 * 40 first names, number 83 would take first name 3 and last name 2.
 */
export const personName = (number: number) =>
  `${FIRST_NAMES[number % FIRST_NAMES.length]} ${LAST_NAMES[Math.floor(number / FIRST_NAMES.length) % LAST_NAMES.length]}`;

/** Where the sample world's pictures are served. */
export const artUrl = (base: string, kind: string, id: number | string) =>
  `${base}/provider/art/${kind}/${id}.svg`;

/** What a catalog's cards gain from a title's id; null when the world doesn't know it. */
export function factsOfTitle(artBase: string, kind: TitleKind, tmdbId: number | null | undefined) {
  // A missing id becomes -1, so that it takes the same way out as an unknown one.
  const number = titleNumberOf(kind, tmdbId ?? -1);
  if (number === null) return null;
  // The runtime is passed on for films only; for series the spread of false adds no field at all.
  const { title, originalTitle, year, genres, overview, rating, runtime, directors } = titleOf(kind, number);
  return {
    canonicalTitle: title,
    originalTitle,
    year,
    genres,
    overview,
    rating,
    directors: directors.map(personName),
    backdropUrl: artUrl(artBase, 'backdrop', titleIdOf(kind, number)),
    ...(kind === 'movie' && { runtime }),
  };
}

export const namedTitle = (artBase: string, { tmdbId, kind, title, year, rating }: Title): NamedTitle => ({
  tmdbId,
  kind,
  title,
  year,
  posterUrl: artUrl(artBase, 'poster', tmdbId),
  rating,
});

/**
 * The parameter known hides the module's list of the same name.
 */
export function listedTitle(artBase: string, known: Title): TrendingTitle {
  const { tmdbId, title, rating, year, overview, genres, originalTitle } = known;
  const [posterUrl, backdropUrl] = [artUrl(artBase, 'poster', tmdbId), artUrl(artBase, 'backdrop', tmdbId)];
  return { tmdbId, title, posterUrl, backdropUrl, rating, year, overview, genres, originalTitle };
}

/**
 * Zero is a valid person, so the upper bound is one below the count.
 */
const personOf = (...seeds: (number | string)[]) => between(0, PERSON_COUNT - 1, ...seeds);

/**
 * Repeating an entry sets its weight: six of eleven are English.
 */
const LANGUAGES: ('en' | Foreign)[] = ['en', 'en', 'en', 'en', 'en', 'en', 'de', 'fr', 'es', 'it', 'tr'];

function nameOf(seed: string, genre: Genre): Pick<Title, 'title' | 'originalTitle'> {
  const language = pick(LANGUAGES, seed, 'language');
  const place = pick(PLACES, seed, 'place');
  if (language === 'en') {
    const title = filled(pick<string>(STORIES[genre].names, seed, 'form'), {
      thing: pick(THINGS, seed, 'thing'),
      kind: pick(KINDS, seed, 'kind'),
      person: pick(PEOPLE, seed, 'person'),
      name: pick(FIRST_NAMES, seed, 'name'),
      place,
    });
    return { title, originalTitle: null };
  }
  const { forms, things, kinds } = FOREIGN[language];
  // Each entry holds the original and its English version, parted by an equals sign. They are
  // picked once and split, so that both titles use the same words. A form lacking its second half
  // would make filled fail.
  const [form, thing, kind] = [
    pick<string>(forms, seed, 'form').split('='),
    pick<string>(things, seed, 'thing').split('='),
    pick<string>(kinds, seed, 'kind').split('='),
  ];
  const [original, english] = [0, 1].map((i) =>
    filled(form[i]!, { thing: thing[i]!, kind: kind[i]!, place }),
  ) as [string, string];
  // Below 0.4 the title is shown in English and the original kept beside it; otherwise the foreign
  // title stands alone.
  const isTranslated = chance(seed, 'translated') < 0.4;
  return isTranslated
    ? { title: english, originalTitle: original }
    : { title: original, originalTitle: null };
}

/** The parts of a saga are about the same person. */
function storyOf(genre: Genre, first: string, seed: string): string {
  const { who, what, stake } = STORIES[genre];
  // The person is drawn from the first part's seed, the plot and the stake from the film's own.
  const text = `${pick(who, first, 'who')} ${pick(what, seed, 'what')}, ${pick(stake, seed, 'stake')}.`;
  return filled(text[0]!.toUpperCase() + text.slice(1), { place: pick(PLACES, seed, 'story') });
}

/**
 * A placeholder without a value disappears rather than staying in the text.
 */
const filled = (form: string, values: Record<string, string>) =>
  form.replace(/\{(\w+)\}/g, (_, name) => values[name] ?? '');
