import { useMemo } from 'react';
import type { CategoryKind, Library } from './catalog/catalogIndexes';
import { groupKey } from './groupPreferences';
import { usePreferencesQuery } from './preferences';

/**
 * The categories that the user has hidden. They and what stands in them leave every list that one browses;
 * what the user has saved or begun stays in its own lists, and search finds it.
 */
export function useHiddenCategories(
  kind: CategoryKind,
  { playlistId, indexes }: Library,
): ReadonlySet<string> {
  const { data } = usePreferencesQuery();
  const categories = indexes.categoriesByKind[kind];
  const hiddenGroups = data?.hiddenGroups;
  return useMemo(() => {
    const hidden = new Set(hiddenGroups);
    if (hidden.size === 0) return NONE;
    const isHidden = (category: (typeof categories)[number]) => hidden.has(groupKey(playlistId, category));
    return new Set(categories.filter(isHidden).map(({ id }) => id));
  }, [hiddenGroups, playlistId, categories]);
}

const NONE: ReadonlySet<string> = new Set();
