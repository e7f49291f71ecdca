import { create } from 'zustand';
import { keyValueStore } from '@/native/keyValueStore';
import { createWriteChain } from './writeChain';

const KEY = 'tesk.playlist.active';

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
