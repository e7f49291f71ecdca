/*
 * Looks up trending titles, single titles, persons, searches, cards and seasons at TMDB and shapes
 * them into the app's own facts. A lookup runs inside `service.answers.keep`, under a key that
 * names the locale and whatever else the answer depends on, so a new parameter has to go into the
 * key too. Inside, `askTmdb` brings the raw answer, or null for what TMDB doesn't know, and the
 * schemas and `entryOf` make it usable. Cards work in two steps: `fetchCards` fills the store, and
 * `knownCard` only reads from it.
 */
import type { ShelfItem } from '../../src/api/contracts/home';
import type { TitleKind } from '../../src/api/contracts/titles';
import type { Service } from '../service';
import { isSampleTitle } from '../sources/sampleIds';
import type { FoundTitles, NamedTitle, PersonFacts, TitleFacts, TrendingTitle } from './facts';
import type { TitleSite } from './site';
import { askTmdb, entryOf, genreNamesOf, listOf, PATHS, pictureUrl, type TmdbEntry } from './tmdb';
import {
  Collection,
  Details,
  FoundPerson,
  IsAdult,
  isDirector,
  More,
  PersonDetails,
  Results,
  Season,
  type Video,
} from './tmdbAnswers';

const HOUR_MS = 3_600_000;
const DAY_MS = 24 * HOUR_MS;
const WEEK_MS = 7 * DAY_MS;
const MAX_CAST = 20;

export const tmdbTitles: TitleSite = {
  trending: trendingOfTmdb,
  title: titleOfTmdb,
  person: personOfTmdb,
  search: searchTmdb,
};

/**
 * TMDB's words for a kind. Others, such as "person", have no entry here, which is how `namedTitle`
 * tells them apart.
 */
const KINDS: Record<string, TitleKind> = { movie: 'movie', tv: 'series' };

function trendingOfTmdb(service: Service, locale: string, kind: TitleKind): Promise<TrendingTitle[]> {
  // Entries of a list carry genre ids without names, so the names are needed as well. Both
  // questions go out together, and if either fails, so does the whole lookup.
  return service.answers.keep(`tmdb trending ${kind} ${locale}`, 6 * HOUR_MS, async () => {
    const [genreNames, answer] = await Promise.all([
      genreNamesOf(service, locale),
      askTmdb(service, `/trending${PATHS[kind]}/week`, locale),
    ]);
    return Results.parse(answer).flatMap((raw) => cardOf(entryOf(kind, raw, genreNames)) ?? []);
  });
}

function cardOf(entry: TmdbEntry | null): TrendingTitle | null {
  if (!entry) return null;
  // Named one by one so that `kind`, `votes` and `countries` stay out of the card.
  const { tmdbId, title, posterUrl, backdropUrl, rating, year, overview, genres, originalTitle } = entry;
  return { tmdbId, title, posterUrl, backdropUrl, rating, year, overview, genres, originalTitle };
}

type Listed = { kind: TitleKind; tmdbId: number | null };

/**
 * `fetchCards` stores under this key and `knownCard` reads under it, so both have to build it
 * here. A null id gives a key such as "tmdb card movie null en", under which nothing is stored,
 * since `fetchCards` skips such titles.
 */
const cardKey = ({ kind, tmdbId }: Listed, locale: string) => `tmdb card ${kind} ${tmdbId} ${locale}`;

/** The card of a title that the user's own lists don't have, or null while nothing is known of it. */
export function knownCard(service: Service, locale: string, title: Listed): ShelfItem | null {
  // The stored value can itself be null, for a title that TMDB doesn't know or marks as adult.
  // That gives no card, just as if nothing were stored.
  const known = service.answers.known<TrendingTitle | null>(cardKey(title, locale));
  const type = title.kind === 'movie' ? 'tmdbMovie' : 'tmdbSeries';
  return known ? { type, data: { ...known, inPlaylist: false } } : null;
}

/**
 * Asks for what isn't known yet, or not any more: one after the other and behind all that somebody waits for,
 * since lists can be long. Several failures in a row end it.
 */
export async function fetchCards(service: Service, locale: string, titles: readonly Listed[]): Promise<void> {
  let failures = 0;
  // Titles without an id can't be asked for, and the ids of the sample are left out as well.
  for (const title of titles.filter(({ tmdbId }) => tmdbId !== null && !isSampleTitle(tmdbId))) {
    const load = async () => {
      const path = `${PATHS[title.kind]}/${title.tmdbId}`;
      // A null answer fails the adult check and then gives a null entry, so an unknown title is
      // kept as null and isn't asked for again while that lasts. No genre names are passed,
      // because a title's own answer spells them out.
      const answer = await askTmdb(service, path, locale, { isUrgent: false });
      // No list tells any more that it stands behind the lock.
      return IsAdult.safeParse(answer).success ? null : cardOf(entryOf(title.kind, answer, {}));
    };
    // Turns a failure into false, so that one rejected lookup doesn't break off the loop. A card
    // that loads as null still counts as a success.
    const isKnown = service.answers.keep(cardKey(title, locale), WEEK_MS, load).then(
      () => true,
      () => false,
    );
    // Only failures in a row add up: fail, fail, success, fail counts 1, 2, 0, 1 and goes on. The
    // third in a row returns without an error, and the titles left over stay unknown until a later
    // call.
    failures = (await isKnown) ? 0 : failures + 1;
    if (failures === 3) return;
  }
}

function searchTmdb(service: Service, locale: string, query: string): Promise<FoundTitles> {
  // Lower case lets "Dune" and "dune" share one answer. JSON keeps query and locale apart,
  // whatever spaces or quotes somebody types.
  const key = `tmdb search ${JSON.stringify([query.toLowerCase(), locale])}`;
  return service.answers.keep(key, DAY_MS, async () => {
    const answer = await askTmdb(service, '/search/multi', locale, { query, include_adult: false });
    // One mixed list is read twice: `namedTitle` takes the films and series, `FoundPerson` accepts
    // only entries whose `media_type` is "person".
    const results = Results.parse(answer);
    return {
      titles: results.flatMap((raw) => namedTitle(raw)?.title ?? []),
      persons: listOf(FoundPerson)
        .parse(results)
        .map(({ id, name, known_for_department, profile_path, known_for }) => ({
          tmdbId: id,
          name,
          department: known_for_department,
          profileUrl: pictureUrl('w185', profile_path),
          knownFor: known_for.flatMap((known) => known.title ?? known.name ?? []),
        })),
    };
  });
}

/** Null for a title that TMDB doesn't know. */
function titleOfTmdb(
  service: Service,
  locale: string,
  kind: TitleKind,
  tmdbId: number,
): Promise<TitleFacts | null> {
  return service.answers.keep(`tmdb ${kind} ${tmdbId} ${locale}`, WEEK_MS, async () => {
    const path = `${PATHS[kind]}/${tmdbId}`;
    // Serves both as the name to ask for and as the field of `Details` to read below, so the two
    // can't drift apart.
    const credits = kind === 'movie' ? 'credits' : 'aggregate_credits';
    // Credits, videos and related titles come along in the same call. Videos are asked for in the
    // viewer's language and in English: "de,en" for "de", and just "en" for "en".
    const answer = await askTmdb(service, path, locale, {
      append_to_response: `${credits},videos,recommendations,similar`,
      include_video_language: [...new Set([locale, 'en'])].join(),
    });
    // Has to come before `Details.parse`, which would throw on the null of an unknown title.
    const entry = entryOf(kind, answer, {});
    if (!entry) return null;
    const details = Details.parse(answer);
    // The English text costs a second call, made only where the overview is missing. A title
    // without a collection gets null here without a call.
    const [overview, collection] = await Promise.all([
      entry.overview ?? englishText(service, locale, path, 'overview'),
      details.belongs_to_collection && collectionOf(service, locale, details.belongs_to_collection.id),
    ]);
    const { cast, crew } = details[credits];
    // Creators, where there are any, stand in for directors; otherwise the crew is searched.
    const directors = details.created_by.length > 0 ? details.created_by : crew.filter(isDirector);
    const trailers = trailersOf(details.videos, locale);
    const aired = details.last_episode_to_air;
    // `||` lets a runtime of 0 fall through: 0, then no episode times, then a last episode of 48
    // minutes gives 48, and null if that is 0 too. Cast without an order sorts last, before the
    // cut to `MAX_CAST`. Season 0 is listed only if it has episodes. Recommendations come before
    // similar titles, and an id in both appears once.
    return {
      kind,
      tmdbId,
      title: entry.title,
      originalTitle: entry.originalTitle,
      year: entry.year,
      overview,
      posterUrl: entry.posterUrl,
      backdropUrl: entry.backdropUrl,
      genres: entry.genres,
      runtime: details.runtime || details.episode_run_time[0] || aired?.runtime || null,
      rating: entry.rating,
      trailerKey: trailers[0]?.key ?? null,
      trailers,
      cast: cast
        .sort((a, b) => a.order - b.order)
        .slice(0, MAX_CAST)
        .map(({ id, name, character, roles, profile_path }) => ({
          name,
          character: character ?? roles[0]?.character ?? null,
          profileUrl: pictureUrl('w185', profile_path),
          tmdbId: id,
        })),
      directors: directors.map(({ name }) => name),
      directorsDetailed: directors.map(({ id, name }) => ({ tmdbId: id, name })),
      ...(kind === 'series' && {
        seasons: details.seasons
          .filter(({ season_number, episode_count }) => season_number > 0 || episode_count > 0)
          .map(({ season_number: season, name, episode_count: episodeCount }) => ({
            season,
            name,
            episodeCount,
            ...(aired && { airedEpisodeCount: airedOf(season, episodeCount, aired) }),
          })),
      }),
      similarIds: [...new Set([...details.recommendations, ...details.similar])],
      collection,
    };
  });
}

/** Null for somebody whom TMDB doesn't know. */
function personOfTmdb(service: Service, locale: string, tmdbId: number): Promise<PersonFacts | null> {
  return service.answers.keep(`tmdb person ${tmdbId} ${locale}`, WEEK_MS, async () => {
    const path = `/person/${tmdbId}`;
    const answer = await askTmdb(service, path, locale, { append_to_response: 'combined_credits' });
    // An unknown person's null fails the parse, as does an answer without a name, and either is
    // kept as null.
    const { data: person } = PersonDetails.safeParse(answer);
    if (!person) return null;
    return {
      tmdbId,
      name: person.name,
      department: person.known_for_department,
      profileUrl: pictureUrl('w185', person.profile_path),
      biography: person.biography ?? (await englishText(service, locale, path, 'biography')),
      birthday: person.birthday,
      deathday: person.deathday,
      placeOfBirth: person.place_of_birth,
      cast: creditsOf(person.combined_credits.cast),
      crew: creditsOf(person.combined_credits.crew),
    };
  });
}

export type EpisodeFacts = {
  episode: number;
  title: string | null;
  overview: string | null;
  stillUrl: string | null;
  airDate: string | null;
};

export function seasonOfTmdb(
  service: Service,
  locale: string,
  seriesId: number,
  season: number,
): Promise<EpisodeFacts[]> {
  return service.answers.keep(`tmdb season ${seriesId} ${season} ${locale}`, WEEK_MS, async () => {
    const answer = await askTmdb(service, `/tv/${seriesId}/season/${season}`, locale);
    // An unknown season becomes an empty list, not an error.
    return Season.parse(answer ?? {}).episodes.map((episode) => ({
      episode: episode.episode_number,
      title: episode.name,
      overview: episode.overview,
      stillUrl: pictureUrl('w300', episode.still_path),
      airDate: episode.air_date,
    }));
  });
}

/** Many texts are there in English only. */
async function englishText(
  service: Service,
  locale: string,
  path: string,
  name: 'overview' | 'biography',
): Promise<string | null> {
  // The first answer was English already, so asking again would bring nothing new.
  if (locale === 'en') return null;
  const answer = await askTmdb(service, path, 'en');
  return More.parse(answer ?? {})[name];
}

async function collectionOf(service: Service, locale: string, id: number): Promise<TitleFacts['collection']> {
  const { data } = Collection.safeParse(await askTmdb(service, `/collection/${id}`, locale));
  if (!data) return null;
  const parts = data.parts.flatMap((raw) => {
    const entry = entryOf('movie', raw, {});
    return entry ? [{ ...entry, date: More.parse(raw).release_date }] : [];
  });
  // What is only planned has no date.
  const inOrder = parts.sort((a, b) => (a.date ?? '9').localeCompare(b.date ?? '9'));
  return {
    id,
    name: data.name,
    parts: inOrder.map(({ tmdbId, title, posterUrl, year }) => ({ tmdbId, name: title, posterUrl, year })),
  };
}

/** Seasons are announced whole, long before they have been shown. Nobody has to have seen the specials. */
function airedOf(
  season: number,
  episodeCount: number,
  last: { season_number: number; episode_number: number },
) {
  // With season 3, episode 4 aired last: season 2 of ten episodes gives 10, season 3 gives 4,
  // season 4 gives 0. Specials give 0 unless the last episode aired was one itself.
  if (season === last.season_number) return last.episode_number;
  return season > 0 && season < last.season_number ? episodeCount : 0;
}

/** A trailer tells more than a teaser, and most in the viewer's language. */
function trailersOf(videos: Video[], locale: string) {
  // The weights keep the order strict: a trailer in another language that isn't official (4) still
  // beats an official teaser in the viewer's (2 + 1 = 3). Equal ranks stay in TMDB's order, and
  // the first one becomes `trailerKey`.
  const rank = ({ type, iso_639_1, official }: Video) =>
    (type === 'Trailer' ? 4 : 0) + (iso_639_1 === locale ? 2 : 0) + (official ? 1 : 0);
  return videos
    .filter(({ site, type }) => site === 'YouTube' && (type === 'Trailer' || type === 'Teaser'))
    .sort((a, b) => rank(b) - rank(a))
    .map(({ key, name, site, type }) => ({ key, name, site, type }));
}

/** Null for what is neither a film nor a series. */
function namedTitle(raw: unknown): { title: NamedTitle; votes: number } | null {
  // An unknown kind skips `entryOf` and ends as null. Votes are returned beside the title because
  // only `creditsOf` needs them, for sorting.
  const kind = KINDS[More.parse(raw).media_type ?? ''];
  const entry = kind && entryOf(kind, raw, {});
  if (!entry) return null;
  const { tmdbId, title, year, posterUrl, rating, votes } = entry;
  return { title: { tmdbId, kind, title, year, posterUrl, rating }, votes };
}

/** The best known first. Somebody can have done several things for a title. */
function creditsOf(entries: unknown[]): PersonFacts['cast'] {
  const byTitle = new Map<string, { title: NamedTitle; votes: number; roles: Set<string> }>();
  for (const raw of entries) {
    const named = namedTitle(raw);
    if (!named) continue;
    // The kind belongs to the key, because a film and a series can have the same id.
    const key = `${named.title.kind} ${named.title.tmdbId}`;
    // The first entry of a title supplies its facts; later ones only add roles. The set drops
    // repeats, so Director, Writer and Director again become "Director, Writer".
    const credit = byTitle.get(key) ?? { ...named, roles: new Set() };
    const { character, job } = More.parse(raw);
    const role = character ?? job;
    if (role) credit.roles.add(role);
    byTitle.set(key, credit);
  }
  return [...byTitle.values()]
    .sort((a, b) => b.votes - a.votes)
    .map(({ title, roles }) => ({ ...title, role: [...roles].join(', ') || null }));
}
