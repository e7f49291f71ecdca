import type { TFunction } from 'i18next';
import { useMemo } from 'react';
import type { TraktWatchlistItemDto } from '@/api/contracts/integrations';
import { isAdultItem, useAdultVisible } from '@/data/adult';
import type { Library } from '@/data/catalog/catalogIndexes';
import { useTraktWatchlist } from '@/data/links/trakt';

/** The user's watchlist at Trakt, as the service has copied it, without what is locked. */
export function useTraktList(library: Library) {
  const query = useTraktWatchlist();
  const showsAdult = useAdultVisible();
  const { items: all = NOTHING, total = 0 } = query.data ?? {};
  const items = useMemo(
    () => all.filter(({ card }) => showsAdult || !card || !isAdultItem(card, library)),
    [all, showsAdult, library],
  );
  // Of a long list the service may send only a part.
  return { items, count: total - (all.length - items.length), query };
}

/** Its year, and whether a list has it. */
export const traktLine = ({ year, playable }: TraktWatchlistItemDto, t: TFunction) =>
  [year, !playable && t('watchlist.unavailable')].filter(Boolean).join(' · ');

const NOTHING: readonly TraktWatchlistItemDto[] = [];
