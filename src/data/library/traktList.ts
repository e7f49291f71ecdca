import { useMemo } from 'react';
import type { TraktWatchlistItemDto } from '@/api/contracts/integrations';
import { isAdultItem, useAdultVisible } from '@/data/adult';
import { useLibrary } from '@/data/catalog/catalogStore';
import { useTraktWatchlist } from '@/data/links/trakt';

/** The user's watchlist at Trakt, as the service has copied it, without what is locked. */
export function useTraktList() {
  const query = useTraktWatchlist();
  const showsAdult = useAdultVisible();
  const library = useLibrary();
  const { items: all = NOTHING, total = 0 } = query.data ?? {};
  const items = useMemo(
    () => all.filter(({ card }) => showsAdult || !card || !isAdultItem(card, library)),
    [all, showsAdult, library],
  );
  // Of a long list the service may send only a part.
  return { items, count: total - (all.length - items.length), query };
}

const NOTHING: readonly TraktWatchlistItemDto[] = [];
