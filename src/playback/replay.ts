import type { ChannelDto } from '@/api/contracts/catalog';
import type { EpgEntryDto } from '@/api/contracts/guide';
import { fetchStreamAccess } from '@/data/streams/streamAccess';
import { composeCatchup } from '@/data/streams/streams';
import type { VodPlayback } from './request';

/** A programme that is over, from its channel's archive. Null when its playlist has no address for it. */
export async function replayPlayback(
  { playlistId, extId }: Pick<ChannelDto, 'playlistId' | 'extId'>,
  { start, stop, title }: EpgEntryDto,
): Promise<VodPlayback | null> {
  const lengthMin = (Date.parse(stop) - Date.parse(start)) / 60_000;
  const target = composeCatchup(await fetchStreamAccess(playlistId), extId, start, lengthMin);
  return target && { type: 'vod', title, url: target.url, fallbackUrl: target.fallbackUrls[0] };
}
