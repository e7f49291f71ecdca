import type { TFunction } from 'i18next';
import { useMemo } from 'react';
import type { ShelfItem } from '@/api/contracts/home';
import type { TraktWatchlistItemDto } from '@/api/contracts/integrations';
import { isAdultItem } from '@/data/adult';
import type { Library } from '@/data/catalog/catalogIndexes';
import { useTraktWatchlist } from '@/data/links/trakt';
import { worldItem } from './worldItem';

/** The user's watchlist at Trakt, as the service has copied it. */
export function useTraktList(library: Library, showsAdult: boolean) {
  const query = useTraktWatchlist();
  const { items: all = NOTHING, total = 0 } = query.data ?? {};
  const items = useMemo(
    () => all.filter(({ card }) => showsAdult || !card || !isAdultItem(card, library)),
    [all, showsAdult, library],
  );
  // Of a long list the service may send only a part.
  return { items, count: total - (all.length - items.length), query };
}

/** What it opens; null where neither a list nor TMDB knows it. */
export const traktItem = ({ card, kind, tmdbId, title, year }: TraktWatchlistItemDto): ShelfItem | null =>
  card ?? (tmdbId === null ? null : worldItem(kind, { tmdbId, title, year }));

/** Its year, and whether a list has it. */
export const traktLine = ({ year, playable }: TraktWatchlistItemDto, t: TFunction) =>
  [year, !playable && t('watchlist.unavailable')].filter(Boolean).join(' · ');

const NOTHING: readonly TraktWatchlistItemDto[] = [];
