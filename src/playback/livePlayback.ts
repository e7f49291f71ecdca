import type { ChannelDto } from '@/api/contracts/catalog';
import type { Library } from '@/data/catalog/catalogIndexes';
import { buildLiveRing } from '@/data/live/liveRing';
import { fetchStreamAccess } from '@/data/streams/streamAccess';
import type { LivePlayback } from './request';

/** A channel chosen outside the channel list: zapping goes through its category. */
export async function livePlayback(
  channel: ChannelDto,
  library: Library,
  showsAdult: boolean,
): Promise<LivePlayback> {
  const streamAccess = await fetchStreamAccess(channel.playlistId);
  return { type: 'live', streamAccess, ...buildLiveRing(channel, library, showsAdult) };
}
