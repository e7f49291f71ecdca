import { useQuery } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { StreamAccess } from '@/api/contracts/playlists';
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

/** What the service said last, however long ago. */
export const knownStreamAccess = (playlistId: string): StreamAccess | null =>
  queryClient.getQueryData(options(playlistId).queryKey) ?? null;

/** Asks anew whatever is known. Over when there is an answer, or none in time. */
export async function renewStreamAccess(playlistId: string): Promise<void> {
  const wanted = options(playlistId);
  const deadline = setTimeout(() => void queryClient.cancelQueries(wanted), PATIENCE_MS);
  await queryClient.fetchQuery({ ...wanted, staleTime: 0 }).catch(() => {}); // what is known tells
  clearTimeout(deadline);
}

const PATIENCE_MS = 15_000;
