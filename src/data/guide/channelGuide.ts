import { skipToken, useQuery } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { EpgEntryDto } from '@/api/contracts/guide';
import { keys } from '@/app/queryKeys';

/** The programmes around now of one channel, of whichever playlist. */
export function useChannelGuide(channel: { playlistId: string; extId: string } | null) {
  const { playlistId, extId } = channel ?? { playlistId: '', extId: '' };
  return useQuery<EpgEntryDto[]>({
    queryKey: keys.channelGuide(playlistId, extId),
    queryFn: channel ? () => api.catalog.epg(playlistId, { channelExtId: extId }) : skipToken,
    // The guide of a new list comes some minutes after it.
    staleTime: ({ state }) => (state.data?.length ? 300_000 : 0),
  });
}
