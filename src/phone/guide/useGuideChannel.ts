import { useState } from 'react';
import type { ChannelDto } from '@/api/contracts/catalog';
import { useFollowsQuery } from '@/data/follows';

type Lists = { all: readonly ChannelDto[]; favorites: readonly ChannelDto[] };

/** The channel whose guide shows, beginning with a favorite; null while that isn't known. */
export function useGuideChannel({ all, favorites }: Lists) {
  const [channelId, choose] = useState<string | null>(null);
  const { isFetched } = useFollowsQuery(); // what can't be had counts as none
  const isChosen = ({ id }: ChannelDto) => id === channelId;
  const chosen = all.find(isChosen) ?? favorites.find(isChosen) ?? null;
  const first = isFetched ? (favorites[0] ?? all[0]) : undefined;
  if (!chosen && first) choose(first.id);
  return [chosen, choose] as const;
}
