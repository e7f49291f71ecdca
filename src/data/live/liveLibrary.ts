import { useMemo } from 'react';
import type { PreferencesDto } from '@/api/contracts/userData';
import type { Library } from '@/data/catalog/catalogIndexes';
import { channelRef } from '@/data/channels';
import { useFollowedChannels } from '@/data/follows';
import { historyChannelRefs, pickInOrder, useHistoryQuery } from '@/data/home/continueWatching';
import type { AdultRules } from '@/data/shownGroups';
import { useShownGroups } from '@/data/useShownGroups';
import {
  categoryGroup,
  followedChannels,
  liveGroups,
  openChannels,
  withoutAdultChannels,
} from './liveGroups';

/** The groups of a playlist and their channels. Each screen has its own rule for adult ones. */
export function useLiveLibrary(
  library: Library,
  adultMode: PreferencesDto['adultMode'],
  showsAdult: boolean,
) {
  const { indexes, categories, hidden } = useLiveCategories(library, {
    adultMode,
    showsAdult,
    isAdultLast: false,
  });
  const followed = useFollowedChannels();
  const { data: watchedItems } = useHistoryQuery();
  const watched = useMemo(() => historyChannelRefs(watchedItems), [watchedItems]);
  // Each on its own: a new favorite must not cost another walk through 50,000 channels for the rest.
  const open = useMemo(() => openChannels(indexes, showsAdult), [indexes, showsAdult]);
  const all = useMemo(
    () => (hidden.size > 0 ? open.filter(({ categoryExtId }) => !hidden.has(categoryExtId ?? '')) : open),
    [open, hidden],
  );
  const favorites = useMemo(() => followedChannels(open, followed), [open, followed]);
  const history = useMemo(() => pickInOrder(open, watched, channelRef), [open, watched]);
  const lists = useMemo(() => ({ all, favorites, history }), [all, favorites, history]);
  const groups = useMemo(() => liveGroups(lists, categories), [lists, categories]);
  return { groups, lists, indexes, followed };
}

/** The playlist's own groups, with what shows of their channels. `hidden` are those that the user doesn't want. */
export function useLiveCategories(library: Library, adult: AdultRules) {
  const isHidden = adult.adultMode === 'hidden';
  const indexes = useMemo(
    () => (isHidden ? withoutAdultChannels(library.indexes) : library.indexes),
    [library, isHidden],
  );
  const { groups, hidden } = useShownGroups('live', library, adult);
  const categories = useMemo(() => groups.map((group) => categoryGroup(group, indexes)), [groups, indexes]);
  return { indexes, categories, hidden };
}
