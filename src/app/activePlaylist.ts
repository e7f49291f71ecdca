import { create } from 'zustand';
import type { PlaylistDto } from '@/api/contracts/playlists';
import { keyValueStore } from '@/native/keyValueStore';
import { createWriteChain } from './writeChain';

const KEY = 'tesk.playlist.active';
/** A television keeps what just came first under the other key, too. */
const CHOSEN_KEY = 'tesk.playlist.chosen';

const useActivePlaylist = create<{ activeId: string | null }>(() => ({ activeId: null }));

export const getActivePlaylistId = () => useActivePlaylist.getState().activeId;
export const useActivePlaylistId = () => useActivePlaylist((state) => state.activeId);

/** Counts at once and is stored in the order of the calls. */
export function setActivePlaylistId(activeId: string | null) {
  if (known && activeId === getActivePlaylistId()) return;
  known = true;
  useActivePlaylist.setState({ activeId });
  writes(() => (activeId ? keyValueStore.set(KEY, activeId) : keyValueStore.remove(KEY))).catch(() => {}); // the choice stands for this run
}

/** The one that the user has chosen, else the first, or what there is while that is being taken in. */
export const activePlaylistOf = (
  playlists: readonly PlaylistDto[],
  activeId: string | null,
): PlaylistDto | null =>
  playlists.find(({ id }) => id === activeId) ?? playlists.find(isTakenIn) ?? playlists[0] ?? null;

const isTakenIn = ({ contentHash }: PlaylistDto) => !!contentHash;

/** Of the user's own, one that can be shown. */
export const readyPlaylistOf = (playlists: readonly PlaylistDto[]) =>
  playlists.find((playlist) => !playlist.isSample && isTakenIn(playlist));

export const noteChoice = (playlistId: string) =>
  void keyValueStore.set(CHOSEN_KEY, playlistId).catch(() => {}); // it stands until the next start

export const isNotedChoice = async (playlistId: string) =>
  (await keyValueStore.get(CHOSEN_KEY)) === playlistId;

/** Loads the stored choice once; all callers wait for the same load. */
export function hydrateActivePlaylist(): Promise<void> {
  hydrated ??= keyValueStore.get(KEY).then(
    (activeId) => {
      if (activeId && !known) useActivePlaylist.setState({ activeId });
      known = true;
    },
    () => {}, // the first playlist serves as well
  );
  return hydrated;
}

const writes = createWriteChain('activePlaylist');
let hydrated: Promise<void> | undefined;
/** Loaded, or set before that, which a late load must not undo. */
let known = false;
