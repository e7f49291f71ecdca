/*
 * Gives the titles that the user has begun or saved, limited to one kind, as cards paired with the
 * item each one opens. Both hooks take a query's data, drop what is of another kind or is adult
 * and not to be listed, and pass the rest to withCards. They return the query too, so that a page
 * can tell loading and failure from an empty list.
 */
import { useMemo } from 'react';
import type { TitleKind } from '@/api/contracts/titles';
import { isAdultItem, useAdultListed } from '@/data/adult';
import type { Card } from '@/data/cards';
import type { Library } from '@/data/catalog/catalogIndexes';
import { useFollowsQuery } from '@/data/follows';
import { useHistoryQuery } from '@/data/home/continueWatching';
import { homeCards } from '@/data/home/homeCards';
import type { HomeItem } from '@/data/home/homeModel';
import { favoritesOf } from '@/data/library/favorites';

/** A card, and what it opens. */
export type OwnTitle = { id: string; card: Card; item: HomeItem };

/** The films or series that the user has begun, the latest first, and the query that brings them. */
export function useBegun(kind: TitleKind, library: Library) {
  const query = useHistoryQuery();
  const listsAdult = useAdultListed();
  const { data } = query;
  // The order is that of the query's data; nothing is sorted here.
  const titles = useMemo(() => {
    // A series is begun through its episodes, so the history holds 'episode' where the page says
    // 'series'.
    const wanted = kind === 'movie' ? 'movie' : 'episode';
    // Returning an empty array drops the item, and a plain item is kept as it is. Anything that
    // isn't a 'resume' item goes too.
    const items = (data ?? []).flatMap((item) =>
      item.type === 'resume' && item.data.kind === wanted && (listsAdult || !isAdultItem(item, library))
        ? item
        : [],
    );
    return withCards(items);
  }, [data, kind, listsAdult, library]);
  return { titles, query };
}

/** Those that the user has saved. */
export function useSaved(kind: TitleKind, library: Library) {
  const query = useFollowsQuery();
  const listsAdult = useAdultListed();
  const { data } = query;
  const titles = useMemo(() => {
    const favorites = favoritesOf(data ?? [], listsAdult, library);
    // Another kind or a missing item makes the left side falsy, and the empty array then drops the
    // entry.
    return withCards(favorites.flatMap(({ follow, item }) => (follow.entityType === kind && item) || []));
  }, [data, kind, listsAdult, library]);
  return { titles, query };
}

/**
 * Pairs by position, so homeCards has to return one card for each item in the same order. A card
 * left out would make those after it open the wrong item.
 */
const withCards = (items: readonly HomeItem[]): OwnTitle[] =>
  homeCards(items).map((card, i) => ({ id: card.id, card, item: items[i]! }));
