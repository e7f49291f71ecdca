import { useMemo } from 'react';
import type { TitleKind } from '@/api/contracts/titles';
import { useAdultVisible } from '@/data/adult';
import { titleCategories } from '@/data/browse/titleLists';
import type { Library } from '@/data/catalog/catalogIndexes';
import { useHiddenCategories } from '@/data/hiddenGroups';
import { usePreferencesQuery } from '@/data/preferences';
import { type OwnTitle, useBegun, useSaved } from './useOwnTitles';

export type BrowseRow = { id: string } & (
  | { own: readonly OwnTitle[]; source: 'continue' | 'favorites' }
  | { category: { id: string; name: string } | null; isLocked: boolean; index: number }
);

/** What is the user's own, then a rail for each category; all titles where the playlist has none. */
export function useBrowseRows(kind: TitleKind, library: Library): readonly BrowseRow[] {
  const categoryKind = kind === 'movie' ? 'vod' : 'series';
  const categories = library.indexes.categoriesByKind[categoryKind];
  const hidden = useHiddenCategories(categoryKind, library);
  const showsAdult = useAdultVisible();
  const adultMode = usePreferencesQuery().data?.adultMode ?? 'pin';
  const { titles: begun } = useBegun(kind, library);
  const { titles: saved } = useSaved(kind, library);
  return useMemo(() => {
    const own = [
      { id: 'begun', own: begun, source: 'continue' } as const,
      { id: 'saved', own: saved, source: 'favorites' } as const,
    ].filter((row) => row.own.length > 0);
    const named = titleCategories({ categories, lists: new Map(), hidden, adultMode, showsAdult }).flatMap(
      ({ id, name, isLocked }) => (name === null ? [] : { category: { id, name }, isLocked }),
    );
    const rails = categories.length > 0 ? named : [{ category: null, isLocked: false }];
    return [
      ...own,
      ...rails.map((rail, i) => ({
        ...rail,
        id: `category ${rail.category?.id ?? ''}`,
        index: own.length + i,
      })),
    ];
  }, [begun, saved, categories, hidden, adultMode, showsAdult]);
}
