/*
 * Builds the list of rows for the browse page from the user's own titles and the groups of the
 * playlist. Empty own rows are left out, and the category rows after them carry their position in
 * the whole list, which the page compares with its reach.
 */
import { useMemo } from 'react';
import type { TitleKind } from '@/api/contracts/titles';
import { useAdultVisible } from '@/data/adult';
import type { Library } from '@/data/catalog/catalogIndexes';
import { usePreferencesQuery } from '@/data/preferences';
import { useShownGroups } from '@/data/useShownGroups';
import { type OwnTitle, useBegun, useSaved } from './useOwnTitles';

/**
 * The two shapes are told apart by whether 'own' is present, so a category row must not have that
 * key.
 */
export type BrowseRow = { id: string } & (
  | { own: readonly OwnTitle[]; source: 'continue' | 'favorites' }
  | { category: { id: string; name: string } | null; isLocked: boolean; index: number }
);

/** What is the user's own, then a rail for each category; all titles where the playlist has none. */
export function useBrowseRows(kind: TitleKind, library: Library): readonly BrowseRow[] {
  const categoryKind = kind === 'movie' ? 'vod' : 'series';
  const hasCategories = library.indexes.categoriesByKind[categoryKind].length > 0;
  const showsAdult = useAdultVisible();
  // Until the preferences are here, adult groups are treated as in 'pin' mode.
  const adultMode = usePreferencesQuery().data?.adultMode ?? 'pin';
  const { groups } = useShownGroups(categoryKind, library, { adultMode, showsAdult, isAdultLast: true });
  const { titles: begun } = useBegun(kind, library);
  const { titles: saved } = useSaved(kind, library);
  return useMemo(() => {
    const own = [
      { id: 'begun', own: begun, source: 'continue' } as const,
      { id: 'saved', own: saved, source: 'favorites' } as const,
    ].filter((row) => row.own.length > 0);
    // This asks whether the playlist has categories, not whether any is shown. If all are hidden
    // the result has no rails, rather than one that would show all titles after all.
    const rails = hasCategories ? groups : [{ category: null, isLocked: false }];
    // Own rows come first, so with both of them the first category has index 2, and with none it
    // has 0. The id has no index in it and stays the same when an own row appears.
    return [
      ...own,
      ...rails.map(({ category, isLocked }, i) => ({
        category,
        isLocked,
        id: `category ${category?.id ?? ''}`,
        index: own.length + i,
      })),
    ];
  }, [begun, saved, hasCategories, groups]);
}
