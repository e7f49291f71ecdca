import { useEffect } from 'react';
import { create } from 'zustand';
import type { ChannelDto } from '@/api/contracts/catalog';
import { useLibrary } from '@/data/catalog/catalogStore';
import { channelsOfGroup, type GroupId, type LiveGroup } from '@/data/live/liveGroups';
import { useLiveLibrary } from '@/data/live/liveLibrary';
import { usePreferencesQuery } from '@/data/preferences';

/** The group whose channels the guide shows. Outlives the page, and is chosen anew where it has gone. */
const useChosenLane = create<{ id: GroupId | null }>(() => ({ id: null }));

export const chooseLane = (id: GroupId) => useChosenLane.setState({ id });

export type Lanes = {
  lanes: readonly LiveGroup[];
  lane: LiveGroup;
  channels: readonly ChannelDto[];
};

/** Unlike live TV the guide has no lock: adult groups show only where nothing is asked for. */
export function useLanes(): Lanes {
  const { data: preferences } = usePreferencesQuery();
  const showsAdult = preferences?.adultMode === 'open';
  const { groups, lists, indexes } = useLiveLibrary(useLibrary(), showsAdult ? 'open' : 'hidden', showsAdult);
  const lanes = lanesOf(groups);
  const id = useChosenLane((state) => state.id);
  const lane = lanes.find((one) => one.id === id) ?? firstLane(lanes);
  // The one that was found stays, also when the last favorite leaves it.
  useEffect(() => chooseLane(lane.id), [lane.id]);
  return { lanes, lane, channels: channelsOfGroup(lane.id, lists, indexes) };
}

/** The favorites and the categories. Without any, all channels make one. */
export function lanesOf(groups: readonly LiveGroup[]): LiveGroup[] {
  const favorites = groups.filter(({ id }) => id === 'favorites');
  const categories = groups.filter(({ category }) => category);
  return [...favorites, ...(categories.length > 0 ? categories : groups.filter(({ id }) => id === 'all'))];
}

export const firstLane = (lanes: readonly LiveGroup[]): LiveGroup => {
  const favorites = lanes.find(({ id }) => id === 'favorites')!;
  return (favorites.count ?? 0) > 0 ? favorites : (lanes.find(({ id }) => id !== 'favorites') ?? favorites);
};
