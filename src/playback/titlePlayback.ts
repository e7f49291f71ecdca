/*
 * Turns a film, a series or a catalog title into a request that the player can load. A catalog
 * title is first narrowed to its best copy, then takes the same path as a film or series picked
 * from a playlist. Null means that there is nothing to play, while a failed fetch rejects, so
 * callers must handle both.
 */
import type { MovieCardDto, SeriesCardDto } from '@/api/contracts/catalog';
import { filmRef } from '@/api/contracts/refs';
import { pickBestCopy } from '@/data/streams/quality';
import { fetchStreamAccess } from '@/data/streams/streamAccess';
import { composeStream } from '@/data/streams/streams';
import { fetchTitleDetail, type TitleRef } from '@/data/titleDetails';
import { fetchEpisodeQueue, type SeriesRef } from './episodeQueue';
import type { VodPlayback } from './request';

type Film = Pick<MovieCardDto, 'playlistId' | 'extId' | 'tmdbId' | 'containerExt' | 'streamUrl'> & {
  title: string;
};

/** Null when its playlist has no address for it. */
export async function filmPlayback(film: Film): Promise<VodPlayback | null> {
  const { playlistId, streamUrl, title } = film;
  // The playlist's access is fetched only for a film without an address of its own.
  const access = streamUrl ? null : await fetchStreamAccess(playlistId);
  const target = composeStream(access, 'movie', film);
  return target && { type: 'vod', title, url: target.url, canonicalRef: filmRef(film) };
}

/** From its first episode on. */
export async function seriesPlayback(series: SeriesRef): Promise<VodPlayback | null> {
  const found = await fetchEpisodeQueue(series, () => true);
  const first = found?.queue[0];
  // An empty queue gives null. Where both have a field, the one from the queue's result wins over
  // the episode's, because it is spread last.
  return first ? { type: 'vod', ...first, ...found } : null;
}

/** The best copy in any of the user's playlists; null when none has the title. */
export async function catalogTitlePlayback(title: TitleRef): Promise<VodPlayback | null> {
  const detail = await fetchTitleDetail(title);
  const copy = pickBestCopy(detail.availability.sources);
  if (!copy) return null;
  return title.kind === 'movie'
    ? filmPlayback({ ...copy, tmdbId: title.tmdbId, title: detail.title })
    : seriesPlayback({ ...copy, seriesId: copy.itemId, tmdbId: title.tmdbId, name: detail.title });
}

/**
 * An empty canonical title falls back to the playlist's name too, which `??` would not do.
 */
export const filmOf = (movie: MovieCardDto): Film => ({
  ...movie,
  title: movie.canonicalTitle || movie.name,
});

export const seriesOf = (series: SeriesCardDto): SeriesRef => ({
  playlistId: series.playlistId,
  seriesId: series.id,
  tmdbId: series.tmdbId,
  name: series.canonicalTitle || series.name,
});
