/*
 * Answers a title site's questions from computed titles: what is trending, the facts of one title
 * or person, and searches. Ids are first turned into numbers, and an unknown one gives null.
 * Titles and people come from their numbers, and their pictures are addresses built on the
 * service's public URL. The locale is ignored throughout.
 */
import type { TitleKind } from '../../src/api/contracts/titles';
import type { Service } from '../service';
import type { TitleFacts } from '../titles/facts';
import type { TitleSite } from '../titles/site';
import { personFacts, roleOf } from './people';
import { between } from './random';
import { searchTitles } from './search';
import {
  artUrl,
  knownTitles,
  listedTitle,
  personIdOf,
  personName,
  personNumberOf,
  sagaOf,
  titleNumberOf,
  titleOf,
} from './titleFacts';

const TRENDING = 24;

export const sampleTitles: TitleSite = {
  trending: trendingTitles,
  title: titleFacts,
  person(service, _locale, tmdbId) {
    const number = personNumberOf(tmdbId);
    return number === null ? null : personFacts(service, number);
  },
  search: (service, _locale, text) => searchTitles(service, text),
};

function trendingTitles({ publicUrl, now }: Service, _locale: string, kind: TitleKind) {
  // Counts weeks since 1970, so the list changes once a week and stays the same in between.
  const week = Math.floor(now() / (7 * 86_400_000));
  // Entries lie 7 apart and span 161 numbers, fewer than 300, so none appears twice. Week 100
  // starts at title 0, week 101 at 3.
  return Array.from({ length: TRENDING }, (_, i) =>
    listedTitle(publicUrl, titleOf(kind, (i * 7 + week * 3) % 300)),
  );
}

function titleFacts(
  { publicUrl: base }: Service,
  _locale: string,
  kind: TitleKind,
  id: number,
): TitleFacts | null {
  const number = titleNumberOf(kind, id);
  if (number === null) return null;
  // Similar titles are the first 16 known ones of the same kind and main genre, leaving out this
  // title itself.
  const known = titleOf(kind, number);
  // Cast and directors are person numbers: names and pictures take them as they are, while tmdbId
  // needs personIdOf.
  const { tmdbId, title, originalTitle, year, overview, genres, runtime, rating, cast, directors } = known;
  // May be empty, in which case trailerKey is null.
  const trailers = trailersOf(known);
  // False for a series and null for a film of its own; both lead to no collection. A collection is
  // named after its first part, whose title has no numeral.
  const saga = kind === 'movie' && sagaOf(number);
  return {
    kind,
    tmdbId,
    title,
    originalTitle,
    year,
    overview,
    posterUrl: artUrl(base, 'poster', tmdbId),
    backdropUrl: artUrl(base, 'backdrop', tmdbId),
    genres,
    runtime,
    rating,
    trailerKey: trailers[0]?.key ?? null,
    trailers,
    cast: cast.map((person, i) => ({
      name: personName(person),
      character: roleOf(person, i),
      profileUrl: artUrl(base, 'person', person),
      tmdbId: personIdOf(person),
    })),
    directors: directors.map(personName),
    directorsDetailed: directors.map((person) => ({ tmdbId: personIdOf(person), name: personName(person) })),
    ...(kind === 'series' && { seasons: seasonsOf(number) }),
    similarIds: knownTitles()
      .filter((other) => other.kind === kind && other.genres[0] === genres[0] && other.tmdbId !== tmdbId)
      .slice(0, 16)
      .map((other) => other.tmdbId),
    collection: saga
      ? {
          id: saga[0]!,
          name: `${titleOf(kind, saga[0]!).title} – The Saga`,
          parts: saga.map((part) => {
            // Renamed because id and title already belong to the title that was asked for.
            const { tmdbId: id, title: name, year: partYear } = titleOf(kind, part);
            return { tmdbId: id, name, posterUrl: artUrl(base, 'poster', id), year: partYear };
          }),
        }
      : null,
  };
}

/** Real videos have keys of 11 characters, so these can't lead to somebody's. */
const trailersOf = ({ tmdbId }: { tmdbId: number }) =>
  ['Official trailer', 'Teaser', 'Behind the scenes']
    .slice(0, between(0, 3, 'trailers', tmdbId))
    .map((name, i) => ({ key: `sample-${tmdbId}-${i + 1}`, name, site: 'YouTube', type: 'Trailer' }));

/**
 * Depends on the series number alone, so separate calls agree on the seasons.
 */
export const seasonsOf = (series: number) =>
  Array.from({ length: between(1, 5, 'seasons', series) }, (_, i) => {
    // Drawn per season, and also given as the aired count: no episode is still to come.
    const episodeCount = between(6, 12, 'episodes', series, i);
    return { season: i + 1, name: null, episodeCount, airedEpisodeCount: episodeCount };
  });
