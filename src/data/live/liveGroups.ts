import type { CategoryDto, ChannelDto } from '@/api/contracts/catalog';
import { isAdultHere } from '@/data/adult';
import type { CatalogIndexes } from '@/data/catalog/catalogIndexes';
import { channelRef } from '@/data/channels';
import type { ShownGroup } from '@/data/shownGroups';

/** `all`, `favorites`, `history`, or `cat-` and the id of a category. */
export type GroupId = string;

export type LiveGroup = Omit<ShownGroup, 'category'> & {
  id: GroupId;
  /** Null for the groups that every library has. */
  category: CategoryDto | null;
  /** Null where nobody has counted. */
  count: number | null;
};

export type ChannelLists = Record<'all' | 'favorites' | 'history', readonly ChannelDto[]>;

/** By number, without the adult ones while they are locked. */
export const openChannels = (indexes: CatalogIndexes, showsAdult: boolean): readonly ChannelDto[] =>
  showsAdult
    ? indexes.sortedChannels
    : indexes.sortedChannels.filter((channel) => !isAdultHere(channel, indexes));

/** For who hides what is adult: an ordinary group can hold such a channel, too. */
export function withoutAdultChannels(indexes: CatalogIndexes): CatalogIndexes {
  const isOpen = ({ adult }: ChannelDto) => !adult;
  if (indexes.sortedChannels.every(isOpen)) return indexes;
  const openOnes = (groups: ReadonlyMap<string, ChannelDto[]>) =>
    new Map([...groups].map(([id, channels]) => [id, channels.filter(isOpen)]));
  return {
    ...indexes,
    channelsByCategory: openOnes(indexes.channelsByCategory),
    sortedChannelsByCategory: openOnes(indexes.sortedChannelsByCategory),
  };
}

/** `refs` as `<playlistId>:<extId>`. */
export const followedChannels = (all: readonly ChannelDto[], refs: ReadonlySet<string>) =>
  refs.size > 0 ? all.filter((channel) => refs.has(channelRef(channel))) : NO_CHANNELS;

export const channelsOfGroup = (id: GroupId, lists: ChannelLists, indexes: CatalogIndexes) =>
  id in lists ? lists[id as keyof ChannelLists] : channelsOfCategory(id, indexes);

export const channelsOfCategory = (id: GroupId, { sortedChannelsByCategory }: CatalogIndexes) =>
  sortedChannelsByCategory.get(id.slice('cat-'.length)) ?? NO_CHANNELS;

const NO_CHANNELS: readonly ChannelDto[] = [];

/** The fixed groups, then the playlist's own. */
export const liveGroups = (lists: ChannelLists, categories: readonly LiveGroup[]): LiveGroup[] => [
  ...(['all', 'favorites', 'history'] as const).map((id) => fixedGroup(id, lists[id].length)),
  ...categories,
];

export const fixedGroup = (id: GroupId, count: number | null = null): LiveGroup => ({
  id,
  category: null,
  count,
  isPinned: false,
  isLocked: false,
  startsSection: false,
});

export const categoryGroup = (group: ShownGroup, { channelsByCategory }: CatalogIndexes) => {
  const { id, count = 0 } = group.category;
  return { ...group, id: `cat-${id}`, count: channelsByCategory.get(id)?.length ?? count };
};

/** Where a first visit begins: at what was watched, else at what there is to watch. */
export function firstGroup(groups: readonly LiveGroup[]): GroupId {
  const withChannels = (id: GroupId) => groups.some((group) => group.id === id && !!group.count);
  const begun = ['history', 'favorites'].find(withChannels);
  return begun ?? groups.find(({ category }) => category && !category.adult)?.id ?? 'all';
}

/** A group that has gone, or been locked again, gives way to all channels. */
export const isGroupOpen = (id: GroupId, groups: readonly LiveGroup[]) =>
  groups.some((group) => group.id === id && !group.isLocked);
