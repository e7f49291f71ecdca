import type { ShelfItem } from '@/api/contracts/home';
import type { TitleKind } from '@/api/contracts/titles';

type Known = { tmdbId: number; title: string; year?: number | null };

/** A title that is in none of the user's lists has a page all the same if TMDB knows it. */
export function worldItem(
  kind: TitleKind,
  { tmdbId, title, year = null }: Known,
): Extract<ShelfItem, { type: 'tmdbMovie' | 'tmdbSeries' }> {
  const data = { tmdbId, title, year, posterUrl: null, backdropUrl: null, rating: null, inPlaylist: false };
  return kind === 'series' ? { type: 'tmdbSeries', data } : { type: 'tmdbMovie', data };
}
