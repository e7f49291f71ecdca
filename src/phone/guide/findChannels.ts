import type { ChannelDto } from '@/api/contracts/catalog';
import { fold } from '@/data/search/relevance';

/** Those whose name or number holds the text, in their order. */
export function findChannels(channels: readonly ChannelDto[], query: string): readonly ChannelDto[] {
  const wanted = fold(query.trim());
  if (!wanted) return channels;
  return channels.filter(
    ({ name, number }) => fold(name).includes(wanted) || `${number ?? ''}`.includes(wanted),
  );
}
