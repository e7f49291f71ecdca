import type { CategoryDto, ChannelDto } from '@/api/contracts/catalog';
import type { CatalogIndexes } from '@/data/catalog/catalogIndexes';
import { channelRef } from '@/data/channels';
import { pickInOrder } from '@/data/home/continueWatching';
import { fixedGroup, followedChannels, type LiveGroup } from '@/data/live/liveGroups';

/** What zapping goes through now. It stands before all others. */
export const RING = 'ring';

type Inputs = {
  /** Null when nothing better is known than that it holds channels. */
  ringLabel: string | null;
  hasHistory: boolean;
  categories: readonly LiveGroup[];
};

export function panelGroups({ ringLabel, hasHistory, categories }: Inputs): LiveGroup[] {
  const ring: CategoryDto | null = ringLabel
    ? { id: RING, kind: 'live', name: ringLabel, adult: false }
    : null;
  const fixed = ['all', 'favorites', ...(hasHistory ? ['history'] : [])];
  return [{ ...fixedGroup(RING), category: ring }, ...fixed.map((id) => fixedGroup(id)), ...categories];
}

/** Of a ring that came without a name: its only channel or the category that all of it belongs to. */
export function labelOfRing(
  ring: readonly ChannelDto[],
  { categoryNameById }: CatalogIndexes,
): string | null {
  const category = ring[0]?.categoryExtId;
  const name = category ? categoryNameById.get(category) : undefined;
  if (name && ring.every(({ categoryExtId }) => categoryExtId === category)) return name;
  return ring.length === 1 ? ring[0]!.name : null;
}

/** `refs` by the time they were watched. */
export const watchedChannels = (all: readonly ChannelDto[], refs: readonly string[]) =>
  pickInOrder(followedChannels(all, new Set(refs)), refs, channelRef);
