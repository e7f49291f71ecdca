import { useState } from 'react';
import { api } from '@/api/api';
import type { PlaylistCreateReq } from '@/api/contracts/playlists';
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
export async function addPlaylist(request: PlaylistCreateReq) {
  const { id } = await api.playlists.create(request);
  await queryClient.invalidateQueries({ queryKey: keys.playlists });
  showAddedPlaylist(id);
}

/** For adding a list. `onAdded` is called once the service has it. */
export function usePlaylistForm(onAdded: () => void) {
  const [form, setForm] = useState(EMPTY_FORM);
  const { isBusy, errorKey, attempt, refuse } = useAttempt();

  const submit = () => {
    const request = playlistRequest(form);
    if (!request) return refuse('settings.urlInvalid');
    void attempt(async () => {
      await addPlaylist(request);
      onAdded();
    });
  };
  const change = (changes: Partial<PlaylistForm>) => setForm((known) => ({ ...known, ...changes }));
  const clear = () => {
    setForm(({ type }) => ({ ...EMPTY_FORM, type }));
    refuse(null);
  };
  return { form, change, clear, submit, isBusy, errorKey };
}

/** The form among the lists that there are: whoever closes it finds the type again, and nothing else. */
export function usePlaylistAdding() {
  const [isAdding, setAdding] = useState(false);
  const form = usePlaylistForm(() => close());
  const close = () => {
    form.clear();
    setAdding(false);
  };
  return { isAdding, form, open: () => setAdding(true), close };
}
