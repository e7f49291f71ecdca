import type { ChannelDto } from '@/api/contracts/catalog';
import { buildLiveRing } from '@/data/streams/liveRing';
import { fetchStreamAccess } from '@/data/streams/streamAccess';
import type { LivePlayback } from './request';

/** A channel chosen outside the channel list: zapping goes through its category. */
export async function livePlayback(channel: ChannelDto, showsAdult: boolean): Promise<LivePlayback> {
  const streamAccess = await fetchStreamAccess(channel.playlistId);
  return { type: 'live', streamAccess, ...buildLiveRing(channel, showsAdult) };
}
