import { useMemo } from 'react';
import type { PreferencesDto } from '@/api/contracts/userData';
import type { Library } from '@/data/catalog/catalogIndexes';
import { channelRef } from '@/data/channels';
import { useFollowedChannels } from '@/data/follows';
import { useHiddenCategories } from '@/data/hiddenGroups';
import { historyChannelRefs, pickInOrder, useHistoryQuery } from '@/data/home/continueWatching';
import { usePreferencesQuery } from '@/data/preferences';
import { followedChannels, liveGroups, openChannels, withoutAdultChannels } from './liveGroups';

/** The groups of a playlist and their channels. Each screen has its own rule for adult ones. */
export function useLiveLibrary(
  library: Library,
  adultMode: PreferencesDto['adultMode'],
  showsAdult: boolean,
) {
  const { playlistId } = library;
  const indexes = useMemo(
    () => (adultMode === 'hidden' ? withoutAdultChannels(library.indexes) : library.indexes),
    [library, adultMode],
  );
  const { data: preferences } = usePreferencesQuery();
  const followed = useFollowedChannels();
  const { data: watchedItems } = useHistoryQuery();
  const hidden = useHiddenCategories('live', library);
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
  const { pinnedGroups = NONE } = preferences ?? {};
  const groups = useMemo(
    () => liveGroups({ lists, indexes, playlistId, adultMode, showsAdult, pinnedGroups, hidden }),
    [lists, indexes, playlistId, adultMode, showsAdult, pinnedGroups, hidden],
  );
  return { groups, lists, indexes, followed };
}

const NONE: readonly string[] = [];
