/*
 * Marks the groups of one playlist as pinned or hidden by looking up their keys in the
 * preferences, and changes those lists. Reading and toggling build the key with the same
 * `groupKey`, which is what lets a saved change show up on its row.
 */
import { useMemo } from 'react';
import type { CategoryDto } from '@/api/contracts/catalog';
import { groupKey, groupsByName, withOrWithout } from '@/data/groupPreferences';
import { usePreferencesEditor } from './usePreferencesEditor';

/** Each with a text `settings.groupsTab_…`. */
export const GROUP_KINDS = ['live', 'vod', 'series'] as const;

export type GroupKind = (typeof GROUP_KINDS)[number];

export type GroupSetting = { id: string; group: CategoryDto; isPinned: boolean; isHidden: boolean };

/**
 * Pins groups of a playlist before the others, and hides those that nobody needs, on all devices.
 * `categories` are those of one kind.
 */
export function useGroupSettings(playlistId: string | null, categories: readonly CategoryDto[]) {
  const { preferences, save, ...editor } = usePreferencesEditor();
  const groups = useMemo(() => groupsByName(categories), [categories]);
  const settings = useMemo(() => {
    // Until the preferences are known, both sets are empty and no group is marked.
    const pinned = new Set(preferences?.pinnedGroups);
    const hidden = new Set(preferences?.hiddenGroups);
    return groups.map((group): GroupSetting => {
      const key = groupKey(playlistId, group);
      return { id: group.id, group, isPinned: pinned.has(key), isHidden: hidden.has(key) };
    });
  }, [groups, preferences, playlistId]);
  const toggle = (list: 'pinnedGroups' | 'hiddenGroups', group: CategoryDto) => {
    const key = groupKey(playlistId, group);
    // Decided once from what the user sees, then applied to the list that `save` hands in.
    // Flipping there would show a group again that another device has just hidden.
    const isWanted = !preferences?.[list].includes(key);
    void save((known) => ({ [list]: withOrWithout(known[list], key, isWanted) }));
  };
  return { ...editor, settings, toggle };
}
