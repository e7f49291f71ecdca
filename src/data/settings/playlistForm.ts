import { useEffect, useRef, useState } from 'react';
import { api } from '@/api/api';
import type { PlaylistCreateReq } from '@/api/contracts/playlists';
import { beginPlaybackActivity } from '@/app/playbackActivity';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { useAttempt } from '@/app/useAttempt';
import { showAddedPlaylist } from '@/data/catalog/catalogFlows';

export type PlaylistForm = {
  type: 'xtream' | 'm3u';
  name: string;
  url: string;
  username: string;
  password: string;
};

export const EMPTY_FORM: PlaylistForm = { type: 'xtream', name: '', url: '', username: '', password: '' };

/** Both types are called so in every language. */
export const TYPE_NAMES: Record<PlaylistForm['type'], string> = { xtream: 'Xtream', m3u: 'M3U' };

/** The service takes no longer one. */
const MAX_NAME = 80;

/** Null when the address can't be one. What the other type needs stays in the form, and here. */
export function playlistRequest({
  type,
  name,
  url,
  username,
  password,
}: PlaylistForm): PlaylistCreateReq | null {
  // With a port, a name alone can be read as an address, too.
  if (!/^https?:/i.test(url.trim()) || !URL.canParse(url.trim())) return null;
  return {
    name: name.trim().slice(0, MAX_NAME) || TYPE_NAMES[type],
    type,
    url: url.trim(),
    ...(type === 'xtream' && { username: username.trim(), password: password.trim() }),
  };
}

/** Over once the service has it; taking it in goes on by itself. */
export const addPlaylist = async (request: PlaylistCreateReq) =>
  showAddedPlaylist(await sendPlaylist(request));

async function sendPlaylist(request: PlaylistCreateReq): Promise<string> {
  const { id } = await api.playlists.create(request);
  await queryClient.invalidateQueries({ queryKey: keys.playlists });
  return id;
}

/** For adding a list. `onAdded` is called once the service has it. */
export function usePlaylistForm(onAdded: () => void) {
  const [form, setForm] = useState(EMPTY_FORM);
  const { isBusy, errorKey, attempt, refuse } = useAttempt();
  /** What comes late is only listed: the user may be typing again. */
  const stopWaiting = useRef(() => {});

  const submit = () => {
    const request = playlistRequest(form);
    if (!request) return refuse('settings.urlInvalid');
    void attempt(async () => {
      const givenUp = new Promise<null>((resolve) => {
        stopWaiting.current = () => resolve(null);
      });
      const id = await Promise.race([sendPlaylist(request), givenUp]);
      if (id === null) return;
      showAddedPlaylist(id);
      onAdded();
    });
  };
  const change = (changes: Partial<PlaylistForm>) => setForm((known) => ({ ...known, ...changes }));
  const clear = () => {
    stopWaiting.current();
    setForm(({ type }) => ({ ...EMPTY_FORM, type }));
    refuse(null);
  };
  return { form, change, clear, submit, isBusy, errorKey };
}

/** The form among the lists that there are: whoever closes it finds the type again, and nothing else. */
export function usePlaylistAdding() {
  const [isAdding, setAdding] = useState(false);
  const form = usePlaylistForm(() => close());
  // The first list, from a phone or from a form that was given up, would take the screen to prepare its library.
  useEffect(() => (isAdding ? beginPlaybackActivity() : undefined), [isAdding]);
  const close = () => {
    form.clear();
    setAdding(false);
  };
  return { isAdding, form, open: () => setAdding(true), close };
}
