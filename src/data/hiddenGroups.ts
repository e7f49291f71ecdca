import { useMemo } from 'react';
import type { CategoryKind } from './catalog/catalogIndexes';
import { useCatalogStore } from './catalog/catalogStore';
import { groupKey } from './groupPreferences';
import { usePreferencesQuery } from './preferences';

/**
 * The categories that the user has hidden. They and what stands in them leave every list that one browses;
 * what the user has saved or begun stays in its own lists, and search finds it.
 */
export function useHiddenCategories(kind: CategoryKind): ReadonlySet<string> {
  const { data } = usePreferencesQuery();
  const playlistId = useCatalogStore((state) => state.playlistId);
  const categories = useCatalogStore(({ indexes }) => indexes.categoriesByKind[kind]);
  const hiddenGroups = data?.hiddenGroups;
  return useMemo(() => {
    const hidden = new Set(hiddenGroups);
    if (hidden.size === 0) return NONE;
    const isHidden = (category: (typeof categories)[number]) => hidden.has(groupKey(playlistId, category));
    return new Set(categories.filter(isHidden).map(({ id }) => id));
  }, [hiddenGroups, playlistId, categories]);
}

const NONE: ReadonlySet<string> = new Set();
