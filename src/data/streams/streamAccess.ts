import { useQuery } from '@tanstack/react-query';
import { api } from '@/api/api';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';

const options = (playlistId: string) => ({
  queryKey: keys.streamAccess(playlistId),
  queryFn: () => api.playlists.streamAccess(playlistId),
  staleTime: 300_000,
});

/** What the playlist's stream addresses are made of. Kept in memory only. */
export const useStreamAccess = (playlistId: string | null) =>
  useQuery({ ...options(playlistId ?? ''), enabled: playlistId !== null });

/** For playing something now; fails when the service can't say. */
export const fetchStreamAccess = (playlistId: string) => queryClient.fetchQuery(options(playlistId));
