import { useQuery } from '@tanstack/react-query';
import { useMemo, useState } from 'react';
import { api } from '@/api/api';
import { activePlaylistOf, useActivePlaylistId } from '@/app/activePlaylist';
import { messageKeyOf } from '@/app/messageKeyOf';
import { keys } from '@/app/queryKeys';
import { usePhoneList } from '@/data/phoneLists';
import { usePlaylists } from '@/data/playlists';
import type { GroupKind } from './groupSettings';

/** The groups of any of the user's lists, for a phone, which holds only those of the active one. It begins there. */
export function usePlaylistGroups(kind: GroupKind) {
  const { data: playlists, error: listError, refetch: refetchLists } = usePlaylists();
  const activeId = useActivePlaylistId();
  const [chosenId, choose] = useState<string | null>(null);
  const shownId = activePlaylistOf(playlists ?? [], activeId)?.id ?? null;
  const playlistId = chosenId ?? shownId;
  const isShown = playlistId === shownId;
  const shown = usePhoneList();
  const other = useQuery({
    queryKey: keys.groupsOf(playlistId),
    // The answer holds all channels as well, which nobody needs here.
    queryFn: async () => (await api.catalog.sync(playlistId!)).categories,
    staleTime: 60_000,
    enabled: !isShown,
  });
  const { error, refetch } = isShown ? shown : other;
  const data = isShown ? shown.data?.categories : other.data;
  const failure = (!playlists && listError) || (!data && error);
  return {
    playlists,
    playlistId,
    choose,
    /** Undefined until they are known. */
    categories: useMemo(() => data?.filter((category) => category.kind === kind), [data, kind]),
    problemKey: failure ? messageKeyOf(failure) : null,
    retry: () => void (playlists ? refetch() : refetchLists()),
  };
}
