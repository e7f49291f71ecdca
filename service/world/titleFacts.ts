/*
 * Invents films, series and people from plain numbers, so that no catalog has to be stored.
 * titleOf turns kind and number into a seed and draws each fact with its own extra word; card and
 * list functions reshape its result. This relies on the random helpers giving the same answer for
 * the same seeds, or a title would change between two requests. Outside, titles and people are
 * known by ids, which are the numbers moved by a fixed offset.
 */
import type { TmdbTitle } from '../../src/api/contracts/home';
import type { TitleKind } from '../../src/api/contracts/titles';
import { between, chance, pick } from './random';
import {
  FIRST_NAMES,
  GENRES,
  type Genre,
  LAST_NAMES,
  type Language,
  PLACES,
  STORIES,
  TITLE_WORDS,
} from './words';

/** What is known of every title of the sample world. The first ones are the best known. */
export const TITLE_COUNT = { movie: 100_000, series: 5000 };
/**
 * Films take ids from 100000 to 199999, series from 700000 to 704999 and people start at 900000,
 * so the ranges don't overlap. A larger TITLE_COUNT must keep it that way.
 */
const FIRST_ID = { movie: 100_000, series: 700_000 };

export const titleIdOf = (kind: TitleKind, number: number) => FIRST_ID[kind] + number;

/**
 * The inverse of titleIdOf, and the test of whether a title exists: film id 100042 is number 42,
 * while the same id asked for as a series gives null.
 */
export function titleNumberOf(kind: TitleKind, tmdbId: number): number | null {
  const number = tmdbId - FIRST_ID[kind];
  return Number.isInteger(number) && number >= 0 && number < TITLE_COUNT[kind] ? number : null;
}

export type Title = {
  kind: TitleKind;
  tmdbId: number;
  title: string;
  originalTitle: string | null;
  year: number;
  genres: Genre[];
  overview: string;
  rating: number;
  runtime: number;
  /**
   * Directors and cast are person numbers, not ids; personIdOf converts them.
   */
  directors: number[];
  cast: number[];
};

export function titleOf(kind: TitleKind, number: number): Title {
  const seed = `${kind}${number}`;
  const language = languageOf(seed);
  // Both draws can hit the same genre, and the Set below then leaves one. The story follows the
  // first.
  const genres = [pick(GENRES, seed, 'genre'), pick(GENRES, seed, 'second genre')];
  // Squaring the draw for the year favours recent titles: 0.5 becomes 0.25, which is 12 whole
  // years back, so 2014. The cast is eight separate draws and may name a person twice.
  return {
    kind,
    tmdbId: titleIdOf(kind, number),
    title: nameOf(language, seed),
    originalTitle: null,
    year: 2026 - Math.floor(chance(seed, 'year') ** 2 * 50),
    genres: [...new Set(genres)],
    overview: storyOf(genres[0]!, seed),
    rating: Math.round((5.2 + 3.6 * chance(seed, 'rating')) * 10) / 10,
    runtime: kind === 'movie' ? between(84, 152, seed, 'runtime') : between(24, 58, seed, 'runtime'),
    directors: [personOf(seed, 'director')],
    cast: Array.from({ length: 8 }, (_, i) => personOf(seed, `cast${i}`)),
  };
}

export const PERSON_COUNT = 1600;
const FIRST_PERSON_ID = 900_000;

export const personIdOf = (number: number) => FIRST_PERSON_ID + number;
export const personNumberOf = (id: number) =>
  id >= FIRST_PERSON_ID && id < FIRST_PERSON_ID + PERSON_COUNT ? id - FIRST_PERSON_ID : null;

/**
 * First names change fastest, and the last name moves on once they are used up. Names stay
 * distinct while the two lists multiply to at least PERSON_COUNT.
 */
export const personName = (number: number) =>
  `${FIRST_NAMES[number % FIRST_NAMES.length]} ${LAST_NAMES[Math.floor(number / FIRST_NAMES.length) % LAST_NAMES.length]}`;

/** Where the sample world's pictures are served. */
export const artUrl = (base: string, kind: string, id: number | string) =>
  `${base}/provider/art/${kind}/${id}.svg`;

/** What a catalog's cards gain from a title's id; null when the world doesn't know it. */
export function factsOfTitle(artBase: string, kind: TitleKind, tmdbId: number | null | undefined) {
  // A missing id becomes -1, which lies below both ranges and so ends in null.
  const number = titleNumberOf(kind, tmdbId ?? -1);
  if (number === null) return null;
  const { title, year, genres, overview, rating, runtime, directors } = titleOf(kind, number);
  return {
    canonicalTitle: title,
    year,
    genres,
    overview,
    rating,
    directors: directors.map(personName),
    backdropUrl: artUrl(artBase, 'backdrop', titleIdOf(kind, number)),
    ...(kind === 'movie' && { runtime }),
  };
}

export function listedTitle(artBase: string, kind: TitleKind, number: number): Omit<TmdbTitle, 'inPlaylist'> {
  const { tmdbId, title, rating, year, overview, genres, originalTitle } = titleOf(kind, number);
  const [posterUrl, backdropUrl] = [artUrl(artBase, 'poster', tmdbId), artUrl(artBase, 'backdrop', tmdbId)];
  return { tmdbId, title, posterUrl, backdropUrl, rating, year, overview, genres, originalTitle };
}

const personOf = (...seeds: (number | string)[]) => between(0, PERSON_COUNT - 1, ...seeds);

/**
 * English fills six of eleven places, which makes it the most likely draw.
 */
const LANGUAGES: Language[] = ['en', 'en', 'en', 'en', 'en', 'en', 'de', 'fr', 'es', 'it', 'tr'];
const languageOf = (seed: string) => pick(LANGUAGES, seed, 'language');

function nameOf(language: Language, seed: string): string {
  const { things, kinds, forms } = TITLE_WORDS[language];
  const form: string = pick<string>(forms, seed, 'form');
  // Four values are drawn whatever the form uses; filled ignores those without a placeholder.
  return filled(form, {
    thing: pick<string>(things, seed, 'thing'),
    kind: pick<string>(kinds, seed, 'kind'),
    place: pick(PLACES, seed, 'place'),
    name: pick(FIRST_NAMES, seed, 'name'),
  });
}

function storyOf(genre: Genre, seed: string): string {
  const { who, what, stake } = STORIES[genre];
  const text = `${pick(who, seed, 'who')} ${pick(what, seed, 'what')} ${pick(stake, seed, 'stake')}.`;
  const place = pick(PLACES, seed, 'story');
  // The first letter is raised before the place is filled in, as the parts may begin in lower
  // case.
  return filled(text[0]!.toUpperCase() + text.slice(1), { place });
}

const filled = (form: string, values: Record<string, string>) =>
  form.replace(/\{(\w+)\}/g, (_, name) => values[name] ?? '');
