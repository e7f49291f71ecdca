/*
 * Joins the catalog store, follows, history and preferences into the lists by which one kind of
 * title is browsed. Adult titles drop out first unless they may show, so the lists made afterwards
 * all inherit that. Favorites and begun titles then join the categories in one map, from which the
 * category rows take their counts.
 */
import { useMemo } from 'react';
import type { TitleKind } from '@/api/contracts/titles';
import { useAdultVisible } from '@/data/adult';
import { useCatalogStore, useLibrary } from '@/data/catalog/catalogStore';
import { useFollowsQuery } from '@/data/follows';
import { useHistoryQuery } from '@/data/home/continueWatching';
import { usePreferencesQuery } from '@/data/preferences';
import { useShownGroups } from '@/data/useShownGroups';
import {
  begunTitles,
  CONTINUE,
  FAVORITES,
  listsToBrowse,
  savedTitles,
  type TitleLists,
  titleCategories,
  unlockedTitles,
} from './titleLists';

/** The loaded library's films or series as they may be shown now, by category. */
export function useTitleLibrary(kind: TitleKind) {
  const categoryKind = kind === 'movie' ? 'vod' : 'series';
  const titles = useCatalogStore((state) => (kind === 'movie' ? state.movies : state.series));
  const library = useLibrary();
  const { indexes } = library;
  const showsAdult = useAdultVisible();
  // Counts as `pin` until the preferences have loaded.
  const adultMode = usePreferencesQuery().data?.adultMode ?? 'pin';
  const { groups, hidden } = useShownGroups(categoryKind, library, {
    adultMode,
    showsAdult,
    isAdultLast: true,
  });
  const { data: follows } = useFollowsQuery();
  const { data: watched } = useHistoryQuery();

  // Each on its own: a new favorite must not cost another walk through 100,000 films for the rest.
  const unlocked = useMemo(() => unlockedTitles(titles, library, showsAdult), [titles, library, showsAdult]);
  // With group `7` hidden, its titles leave the list of all as well; a title without a category
  // stays.
  const browsed = useMemo(() => listsToBrowse(unlocked, hidden), [unlocked, hidden]);
  // From `unlocked`, not `browsed`: a favorite in a hidden group still shows here.
  const saved = useMemo(() => savedTitles(unlocked, follows, kind), [unlocked, follows, kind]);
  const begun = useMemo(() => begunTitles(unlocked, watched, kind), [unlocked, watched, kind]);
  // Without these two entries their rows would count 0.
  const lists: TitleLists = useMemo(
    () => new Map([...browsed, [FAVORITES, saved], [CONTINUE, begun]]),
    [browsed, saved, begun],
  );
  return {
    lists,
    categories: useMemo(() => titleCategories(groups, lists), [groups, lists]),
    /** Categories of the catalog that don't show now. */
    isWithheld: (id: string) => hidden.has(id) || (!showsAdult && indexes.adultCategoryIds.has(id)),
  };
}
