import type { CategoryDto, ChannelDto } from '@/api/contracts/catalog';
import type { PreferencesDto } from '@/api/contracts/userData';
import type { CatalogIndexes } from '@/data/catalog/catalogIndexes';
import { channelRef } from '@/data/channels';
import { pickInOrder } from '@/data/home/continueWatching';
import { followedChannels, type GroupId, type LiveGroup } from '@/data/live/liveGroups';

/** What zapping goes through now. It stands before all others. */
export const RING = 'ring';

type Inputs = {
  indexes: CatalogIndexes;
  /** Null when nothing better is known than that it holds channels. */
  ringLabel: string | null;
  adultMode: PreferencesDto['adultMode'];
  showsAdult: boolean;
  hidden: ReadonlySet<string>;
  hasHistory: boolean;
};

/** The adult ones come last, so that nobody meets them on the way. */
export function panelGroups(inputs: Inputs): LiveGroup[] {
  const { indexes, ringLabel, adultMode, showsAdult, hidden, hasHistory } = inputs;
  const shown = indexes.categoriesByKind.live.filter(({ id }) => !hidden.has(id));
  const ring: CategoryDto | null = ringLabel
    ? { id: RING, kind: 'live', name: ringLabel, adult: false }
    : null;
  const group = (id: GroupId, category: CategoryDto | null = null): LiveGroup => ({
    id,
    category,
    count: (category && indexes.channelsByCategory.get(category.id)?.length) ?? null,
    isPinned: false,
    isLocked: !!category?.adult && !showsAdult,
    startsSection: false,
  });
  const ofCategory = (category: CategoryDto) => group(`cat-${category.id}`, category);
  const open = shown.filter(({ adult }) => !adult).map(ofCategory);
  const adult = adultMode === 'hidden' ? [] : shown.filter(({ adult }) => adult).map(ofCategory);
  return [
    group(RING, ring),
    group('all'),
    group('favorites'),
    ...(hasHistory ? [group('history')] : []),
    ...[open, adult].flatMap(([first, ...others]) =>
      first ? [{ ...first, startsSection: true }, ...others] : [],
    ),
  ];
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
