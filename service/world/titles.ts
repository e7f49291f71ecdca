/*
 * Builds the pages for trending titles, a single title and a person by joining invented facts with
 * the owner's real playlists. An id is first turned into a number, with a 404 if the world doesn't
 * know it; the facts then come from titleOf or listedTitle, and cardsByTmdb tells which playlists
 * hold a copy. Filmographies have no index: creditsOf finds them by generating titles and looking
 * for the person in them.
 */
import type { TmdbTitle } from '../../src/api/contracts/home';
import type { PersonCreditDto, PersonDetailDto } from '../../src/api/contracts/search';
import type { SourceDto, TitleDetailDto, TitleKind } from '../../src/api/contracts/titles';
import { Failure } from '../failure';
import { playlistsOf } from '../library/playlists';
import { cardsByTmdb } from '../library/reading';
import type { Owner, Service } from '../service';
import { between, chance, pick } from './random';
import {
  artUrl,
  listedTitle,
  personIdOf,
  personName,
  personNumberOf,
  TITLE_COUNT,
  titleIdOf,
  titleNumberOf,
  titleOf,
} from './titleFacts';
import { PLACES } from './words';

/** What everybody watches this week. */
export function trending(service: Service, kind: TitleKind, limit: number): Omit<TmdbTitle, 'inPlaylist'>[] {
  // Weeks are counted from 1970, which began on a Thursday, so the list changes on Thursdays at
  // midnight UTC. Steps of 7 share no factor with 300, so up to 300 entries are distinct. A week
  // starting at 0 lists 0, 7, 14, and the following one 3, 10, 17.
  const week = Math.floor(service.now() / (7 * 86_400_000));
  return Array.from({ length: limit }, (_, i) =>
    listedTitle(service.publicUrl, kind, (i * 7 + week * 3) % 300),
  );
}

export function titleDetail(service: Service, owner: Owner, kind: TitleKind, tmdbId: number): TitleDetailDto {
  const number = titleNumberOf(kind, tmdbId);
  if (number === null) throw new Failure(404, 'not_found', 'errors.not_found');
  const { title, originalTitle, year, overview, genres, runtime, rating, cast, directors } = titleOf(
    kind,
    number,
  );
  const base = service.publicUrl;
  const playlists = playlistsOf(service, owner);
  const playlistIds = playlists.map(({ id }) => id);
  const copies = cardsByTmdb(service, playlistIds, kind, tmdbId);
  // One source per copy. Cards differ in their fields by type, hence the 'in' tests; without a
  // quality tag the playlist's name becomes the label.
  const sources = copies.map((copy): SourceDto => {
    const playlistName = playlists.find(({ id }) => id === copy.playlistId)?.name ?? '';
    return {
      playlistId: copy.playlistId,
      playlistName,
      itemId: copy.id,
      extId: copy.extId,
      kind: kind === 'movie' ? 'movie' : 'episode',
      label: ('qualityTag' in copy && copy.qualityTag) || playlistName,
      containerExt: 'containerExt' in copy ? copy.containerExt : null,
      streamUrl: ('streamUrl' in copy && copy.streamUrl) || null,
      itemName: copy.name,
      groupName: copy.groupName,
      quality: 'qualityTag' in copy ? copy.qualityTag : null,
    };
  });
  // Sixteen candidates in steps of 11, folded into the first 500 titles: number 42 tries 53, 64
  // and so on up to 218. Titles without a card in the owner's playlists drop out, and slice keeps
  // one card for a title held several times.
  const similar = Array.from({ length: 16 }, (_, i) => titleIdOf(kind, (number + 11 * (i + 1)) % 500))
    .flatMap((id) => cardsByTmdb(service, playlistIds, kind, id).slice(0, 1))
    .map((card) => ({
      tmdbId: card.tmdbId,
      itemId: card.id,
      kind,
      name: card.canonicalTitle ?? card.name,
      posterUrl: card.posterUrl,
    }));
  // The character's name is computed from person and cast position: person 100 at position 2 plays
  // (3100 + 14) % 1600 = person name 1514. creditsOf repeats this formula, so change both together
  // or the two pages will disagree about a role.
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
    trailerKey: null,
    cast: cast.map((person, i) => ({
      name: personName(person),
      character: personName((person * 31 + i * 7) % 1600),
      profileUrl: artUrl(base, 'person', person),
      tmdbId: personIdOf(person),
    })),
    directors: directors.map(personName),
    directorsDetailed: directors.map((person) => ({ tmdbId: personIdOf(person), name: personName(person) })),
    ...(kind === 'series' && { seasons: seasonsOf(number) }),
    availability: { inPlaylist: sources.length > 0, sources },
    similarInPlaylist: similar,
  };
}

/**
 * Takes the title's number, not its id; another argument would seed other seasons.
 */
export const seasonsOf = (series: number) =>
  Array.from({ length: between(1, 5, 'seasons', series) }, (_, i) => {
    const episodeCount = between(6, 12, 'episodes', series, i);
    return { season: i + 1, name: null, episodeCount, airedEpisodeCount: episodeCount };
  });

/**
 * Shared by films and series. Films are searched first, so a person with 30 of them gets no
 * series.
 */
const MAX_CREDITS = 30;

export function personDetail(service: Service, owner: Owner, tmdbId: number): PersonDetailDto {
  const person = personNumberOf(tmdbId);
  if (person === null) throw new Failure(404, 'not_found', 'errors.not_found');
  // Days stop at 28 so that the date exists in any month. Building it in UTC keeps toISOString
  // from shifting it to a neighbouring day.
  const birth = new Date(
    Date.UTC(
      between(1946, 2002, 'born', person),
      between(0, 11, 'month', person),
      between(1, 28, 'day', person),
    ),
  );
  const name = personName(person);
  const place = pick(PLACES, 'home', person);
  const playlistIds = playlistsOf(service, owner).map(({ id }) => id);
  // Runs once for cast and once for directors, and looks into the playlists for each credit found.
  const credits = (job: 'cast' | 'directors') =>
    creditsOf(person, job).map(({ kind, number, role }): PersonCreditDto => {
      const { title, year, posterUrl, rating, tmdbId: id } = listedTitle(service.publicUrl, kind, number);
      const copies = cardsByTmdb(service, playlistIds, kind, id);
      return { tmdbId: id, kind, title, year, posterUrl, rating, inPlaylist: copies.length > 0, role };
    });
  return {
    tmdbId,
    name,
    department: chance('job', person) < 0.85 ? 'Acting' : 'Directing',
    profileUrl: artUrl(service.publicUrl, 'person', person),
    biography: `${name} grew up in ${place} and came to the screen by way of a small travelling theatre. Critics praise an eye for the unsaid; colleagues, the patience.`,
    birthday: birth.toISOString().slice(0, 10),
    deathday: null,
    placeOfBirth: place,
    cast: credits('cast'),
    crew: credits('directors'),
  };
}

/** The best known titles are searched; that is enough for a filmography. */
const KNOWN = { movie: 2000, series: 400 };

function creditsOf(person: number, job: 'cast' | 'directors') {
  const found: { kind: TitleKind; number: number; role: string | null }[] = [];
  for (const kind of ['movie', 'series'] as const) {
    // Generates up to 2000 films and 400 series in full for one call, so raising KNOWN slows each
    // person page, which calls this twice.
    for (
      let number = 0;
      number < Math.min(KNOWN[kind], TITLE_COUNT[kind]) && found.length < MAX_CREDITS;
      number++
    ) {
      // The job is also the name of the Title field to search. Someone cast twice is found at the
      // first position, which decides the role.
      const at = titleOf(kind, number)[job].indexOf(person);
      if (at >= 0)
        found.push({
          kind,
          number,
          role: job === 'cast' ? personName((person * 31 + at * 7) % 1600) : 'Director',
        });
    }
  }
  return found;
}
