import type { ChannelDto } from '@/api/contracts/catalog';
import { isAdult } from '@/data/adult';
import type { Library } from '@/data/catalog/catalogIndexes';
import { channelById } from '@/data/channels';

/** What a live playback zaps through. `channels` can be the catalog's own list: never change it. */
export type LiveRing = {
  channels: readonly ChannelDto[];
  index: number;
  /** The name of the group that it was chosen from. */
  label?: string;
};

/** The channel's category, else the whole list, else the channel alone. */
export function buildLiveRing(wanted: ChannelDto, library: Library, showsAdult: boolean): LiveRing {
  const { channelsByCategory, sortedChannels } = library.indexes;
  const channel = channelById(sortedChannels, wanted.id) ?? wanted;
  const ringOf = (channels: readonly ChannelDto[]): LiveRing | null => {
    const index = channels.findIndex(({ id }) => id === channel.id);
    return index < 0 ? null : { channels, index };
  };
  return (
    ringOf(channelsByCategory.get(channel.categoryExtId ?? '') ?? []) ??
    ringOf(sortedChannels.filter((other) => showsAdult || !isAdult(other, library))) ?? {
      channels: [channel],
      index: 0,
    }
  );
}
