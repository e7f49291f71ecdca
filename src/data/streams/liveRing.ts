import type { ChannelDto } from '@/api/contracts/catalog';
import {
  adultCategoryIds,
  channelById,
  channelsByCategory,
  sortedChannels,
} from '@/data/catalog/catalogStore';

/** What a live playback zaps through. `channels` can be the catalog's own list: never change it. */
export type LiveRing = { channels: ChannelDto[]; index: number };

/** The channel's category, else the whole list, else the channel alone. */
export function buildLiveRing(wanted: ChannelDto, adultsAllowed: boolean): LiveRing {
  const channel = channelById().get(wanted.id) ?? wanted;
  const ringOf = (channels: ChannelDto[]): LiveRing | null => {
    const index = channels.findIndex(({ id }) => id === channel.id);
    return index < 0 ? null : { channels, index };
  };
  const adult = adultCategoryIds();
  const isAllowed = ({ categoryExtId }: ChannelDto) =>
    adultsAllowed || !categoryExtId || !adult.has(categoryExtId);
  return (
    ringOf(channelsByCategory().get(channel.categoryExtId ?? '') ?? []) ??
    ringOf(sortedChannels().filter(isAllowed)) ?? { channels: [channel], index: 0 }
  );
}
