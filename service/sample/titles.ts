import type { TmdbTitle } from '../../src/api/contracts/home';
import type { SourceDto, TitleDetailDto, TitleKind } from '../../src/api/contracts/titles';
import { Failure } from '../failure';
import { playlistIdsOf, playlistsOf } from '../library/playlists';
import { cardsByTmdb } from '../library/reading';
import type { Owner, Service } from '../service';
import { roleOf } from './people';
import { between } from './random';
import {
  artUrl,
  knownTitles,
  listedTitle,
  personIdOf,
  personName,
  sagaOf,
  titleNumberOf,
  titleOf,
} from './titleFacts';

export function trending(service: Service, owner: Owner, kind: TitleKind, limit: number): TmdbTitle[] {
  const week = Math.floor(service.now() / (7 * 86_400_000));
  const playlistIds = playlistIdsOf(service, owner);
  return Array.from({ length: limit }, (_, i) => {
    const title = listedTitle(service.publicUrl, titleOf(kind, (i * 7 + week * 3) % 300));
    return { ...title, inPlaylist: cardsByTmdb(service, playlistIds, kind, title.tmdbId).length > 0 };
  });
}

export function titleDetail(service: Service, owner: Owner, kind: TitleKind, tmdbId: number): TitleDetailDto {
  const number = titleNumberOf(kind, tmdbId);
  if (number === null) throw new Failure(404, 'not_found', 'errors.not_found');
  const known = titleOf(kind, number);
  const { title, originalTitle, year, overview, genres, runtime, rating, cast, directors } = known;
  const base = service.publicUrl;
  const playlists = playlistsOf(service, owner);
  const playlistIds = playlists.map(({ id }) => id);
  const sources = cardsByTmdb(service, playlistIds, kind, tmdbId).map((copy): SourceDto => {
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
      adult: copy.adult,
    };
  });
  const similar = knownTitles()
    .filter((other) => other.kind === kind && other.genres[0] === genres[0] && other.tmdbId !== tmdbId)
    .slice(0, 16)
    .flatMap((other) => cardsByTmdb(service, playlistIds, kind, other.tmdbId).slice(0, 1))
    .map((card) => ({
      tmdbId: card.tmdbId,
      itemId: card.id,
      kind,
      name: card.canonicalTitle ?? card.name,
      posterUrl: card.posterUrl,
    }));
  const trailers = trailersOf(known);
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
    availability: { inPlaylist: sources.length > 0, sources },
    similarInPlaylist: similar,
    collection: saga
      ? {
          id: saga[0]!,
          name: `${titleOf(kind, saga[0]!).title} – The Saga`,
          parts: saga.map((part) => {
            const { tmdbId: id, title: name, year: partYear } = titleOf(kind, part);
            const inLibrary = cardsByTmdb(service, playlistIds, kind, id).length > 0;
            return { tmdbId: id, name, posterUrl: artUrl(base, 'poster', id), year: partYear, inLibrary };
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

export const seasonsOf = (series: number) =>
  Array.from({ length: between(1, 5, 'seasons', series) }, (_, i) => {
    const episodeCount = between(6, 12, 'episodes', series, i);
    return { season: i + 1, name: null, episodeCount, airedEpisodeCount: episodeCount };
  });
