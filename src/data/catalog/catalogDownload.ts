import { api } from '@/api/api';
import type { PlaylistDto } from '@/api/contracts/playlists';
import { ApiRequestError } from '@/api/http';
import { i18n } from '@/i18n/i18n';
import type { CatalogSnapshot } from './catalogIndexes';

/**
 * The playlist's catalog in the app's language. `since` is the service's version of a copy at hand;
 * null means that this copy is still the current one.
 */
export async function downloadSnapshot(
  playlist: PlaylistDto,
  signal: AbortSignal,
  since?: string,
  onProgress: (pct: number) => void = () => {},
): Promise<CatalogSnapshot | null> {
  const locale = catalogLocale();
  onProgress(5);
  try {
    const answer = await api.catalog.snapshot(playlist.id, since, locale, signal);
    if (answer.current) return null;
    onProgress(80);
    const { version, categories, channels, movies, series } = answer;
    return { playlistId: playlist.id, version: `${version}@${locale}`, categories, channels, movies, series };
  } catch (error) {
    if (error instanceof ApiRequestError && error.status === 404)
      return downloadPages(playlist, signal, locale, onProgress);
    throw error;
  }
}

/** The catalog's text names its language too, so that a change of language counts as a new catalog. */
export const catalogLocale = () => i18n.language.slice(0, 2).toLowerCase() || 'en';

/** For services that don't offer the whole catalog in one answer. */
async function downloadPages(
  playlist: PlaylistDto,
  signal: AbortSignal,
  locale: string,
  onProgress: (pct: number) => void,
): Promise<CatalogSnapshot> {
  const first = await api.catalog.sync(playlist.id, undefined, locale);
  onProgress(30);
  const movies = [...first.moviesPage.items];
  const series = [...first.seriesPage.items];
  const expected = Math.max(1, playlist.counts.movies + playlist.counts.series);
  const rest = async <Item>(
    items: Item[],
    cursor: string | null,
    page: (params: object) => Promise<{ items: Item[]; nextCursor: string | null }>,
  ) => {
    for (let next = cursor; next; ) {
      signal.throwIfAborted();
      const { items: more, nextCursor } = await page({ cursor: next, limit: 1000, locale });
      for (const item of more) items.push(item);
      next = nextCursor;
      onProgress(Math.min(80, 30 + Math.round((50 * (movies.length + series.length)) / expected)));
    }
  };
  await rest(movies, first.moviesPage.nextCursor, (params) => api.catalog.movies(playlist.id, params));
  await rest(series, first.seriesPage.nextCursor, (params) => api.catalog.series(playlist.id, params));
  const { version, categories, channels } = first;
  return { playlistId: playlist.id, version: `${version}@${locale}`, categories, channels, movies, series };
}
