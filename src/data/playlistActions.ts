import { api } from '@/api/api';
import type { PlaylistDto } from '@/api/contracts/playlists';
import { ApiRequestError } from '@/api/http';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';

/** Answered before the list has been taken in; its status tells how that goes. */
export async function refreshPlaylist({ id }: PlaylistDto) {
  await api.playlists.refresh(id);
  await refetchPlaylists();
}

/** `forget` clears what the device keeps of it, and runs only once the service has it no longer. */
export async function removePlaylist({ id }: PlaylistDto, forget: (playlistId: string) => unknown) {
  await api.playlists.remove(id).catch((error) => {
    if (!(error instanceof ApiRequestError && error.status === 404)) throw error;
  });
  await refetchPlaylists();
  await forget(id);
}

export const refetchPlaylists = () => queryClient.invalidateQueries({ queryKey: keys.playlists });
