import { usePlaylists } from '@/data/playlists';
import { usePlaylistForm } from '@/data/settings/playlistForm';

/**
 * The first list of the user's own. `found` counts those that are there already: they lead on by themselves, but not
 * for whoever came back to the step.
 */
export function useFirstPlaylist(isReturn: boolean, onAdded: () => void) {
  const { data: playlists, isLoading } = usePlaylists();
  const form = usePlaylistForm(onAdded);
  const own = playlists?.filter(({ isSample }) => !isSample) ?? [];
  const count = form.isBusy ? 0 : own.length;
  return { form, found: isReturn ? 0 : count, isWaiting: !isReturn && isLoading };
}
