/*
 * Gathers the ring, the library, the follows and the history into the panel's groups and the
 * channels of the open one. The groups need only names and whether there is a history, so they are
 * made without the long lists. Those are built at the first call that needs them and shared from
 * then on.
 */
import { useCallback, useMemo } from 'react';
import { useAdultVisible } from '@/data/adult';
import { useLibrary } from '@/data/catalog/catalogStore';
import { useFollowedChannels } from '@/data/follows';
import { historyChannelRefs, useHistoryQuery } from '@/data/home/continueWatching';
import { channelsOfCategory, followedChannels, type GroupId, openChannels } from '@/data/live/liveGroups';
import { useLiveCategories } from '@/data/live/liveLibrary';
import { usePreferencesQuery } from '@/data/preferences';
import { usePlaying } from '@/playback/usePlaying';
import { labelOfRing, panelGroups, RING, watchedChannels } from './panelGroups';

/** The groups and the channels of the open one. Of the others no channel is looked at: there can be 50,000. */
export function usePanelLibrary(openId: GroupId) {
  const ring = usePlaying((state) => state.ring);
  const givenLabel = usePlaying((state) => state.ringLabel);
  const showsAdult = useAdultVisible();
  // Until the preferences are there, 'pin' holds.
  const adultMode = usePreferencesQuery().data?.adultMode ?? 'pin';
  const { indexes, categories, hidden } = useLiveCategories(useLibrary(), {
    adultMode,
    showsAdult,
    isAdultLast: true,
  });
  const followed = useFollowedChannels();
  const { data: begun } = useHistoryQuery();
  const watched = useMemo(() => historyChannelRefs(begun), [begun]);

  // A label that was given wins. Otherwise the whole ring may have to be walked, hence the memo.
  const ringLabel = useMemo(() => givenLabel ?? labelOfRing(ring, indexes), [givenLabel, ring, indexes]);
  const hasHistory = watched.length > 0;
  const groups = useMemo(
    () => panelGroups({ ringLabel, hasHistory, categories }),
    [ringLabel, hasHistory, categories],
  );

  const open = useMemo(() => once(() => openChannels(indexes, showsAdult)), [indexes, showsAdult]);
  // Only 'all' leaves out the hidden categories: favourites and history read `open` and still find
  // their channels.
  const browsed = useMemo(
    () => once(() => open().filter(({ categoryExtId }) => !hidden.has(categoryExtId ?? ''))),
    [open, hidden],
  );
  // The fixed ids are tested first, and whatever remains is taken for a category.
  const channelsOf = useCallback(
    (id: GroupId) => {
      if (id === RING) return ring;
      if (id === 'all') return browsed();
      if (id === 'favorites') return followedChannels(open(), followed);
      if (id === 'history') return watchedChannels(open(), watched);
      return channelsOfCategory(id, indexes);
    },
    [ring, browsed, open, followed, watched, indexes],
  );
  const channels = useMemo(() => channelsOf(openId), [channelsOf, openId]);
  return { groups, channels, channelsOf, followed };
}

/** Opening the panel needs none of the long lists. */
function once<Value>(make: () => Value): () => Value {
  // The object around the value lets a result of null or undefined count as made too.
  let made: { value: Value } | undefined;
  return () => {
    made ??= { value: make() };
    return made.value;
  };
}
