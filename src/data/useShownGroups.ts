/*
 * Brings together a library's categories, the user's pinned and hidden groups and the adult rules,
 * and has shownGroups make the list from them.
 */
import { useMemo } from 'react';
import type { CategoryKind, Library } from './catalog/catalogIndexes';
import { useHiddenCategories } from './hiddenGroups';
import { usePreferencesQuery } from './preferences';
import { type AdultRules, shownGroups } from './shownGroups';

/** The groups of a library as the user wants them. `hidden` are the categories that they don't want. */
export function useShownGroups(kind: CategoryKind, library: Library, adult: AdultRules) {
  const { playlistId, indexes } = library;
  // Taken apart so that the memo compares values, and a new `adult` object with the same rules
  // costs nothing.
  const { adultMode, showsAdult, isAdultLast } = adult;
  const categories = indexes.categoriesByKind[kind];
  const pinnedGroups = usePreferencesQuery().data?.pinnedGroups ?? NONE;
  const hidden = useHiddenCategories(kind, library);
  const groups = useMemo(
    () => shownGroups(categories, { playlistId, pinnedGroups, hidden, adultMode, showsAdult, isAdultLast }),
    [categories, playlistId, pinnedGroups, hidden, adultMode, showsAdult, isAdultLast],
  );
  return { groups, hidden };
}

/**
 * One shared list, as a new empty one on each render would defeat the memo.
 */
const NONE: readonly string[] = [];
