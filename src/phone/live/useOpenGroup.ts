import { useState } from 'react';
import { useFollowsQuery } from '@/data/follows';
import { useHistoryQuery } from '@/data/home/continueWatching';
import { firstGroup, type GroupId, isGroupOpen, type LiveGroup } from '@/data/live/liveGroups';

/**
 * The group whose channels show; null until a first one has been found. One that has gone, with another playlist
 * for instance, or that was locked again gives way to all channels.
 */
export function useOpenGroup(groups: readonly LiveGroup[], isReady: boolean) {
  const [openId, setOpenId] = useState<GroupId | null>(null);
  // Where it begins depends on them. What can't be had counts as empty.
  const isKnown = [useFollowsQuery(), useHistoryQuery()].every(({ isFetched }) => isFetched);
  if (isReady && isKnown) {
    const wantedId = openId ?? firstGroup(groups);
    const id = isGroupOpen(wantedId, groups) ? wantedId : 'all';
    if (id !== openId) setOpenId(id);
  }
  return [openId, setOpenId] as const;
}
