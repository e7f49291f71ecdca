import { type Query, queryOptions, useQuery } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { PlaylistDto } from '@/api/contracts/playlists';
import { readyPlaylistOf } from '@/app/activePlaylist';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { followShownPlaylist, prepareFirstPlaylist } from './catalog/catalogFlows';

/** Home and search show what is in all lists. */
const contentsOf = (playlists: readonly PlaylistDto[]) =>
  playlists.map(({ id, contentHash }) => `${id} ${contentHash}`).join();

/** Which lists there are decides about everything else, even whose matches are told. */
const listsOf = (playlists: readonly PlaylistDto[]) =>
  playlists.map(({ id, contentHash }) => `${id} ${!!contentHash}`).join();

const isOther = ({ queryKey }: Query) => queryKey[0] !== keys.playlists[0];

const options = queryOptions({
  queryKey: keys.playlists,
  queryFn: async () => {
    const playlists = await api.playlists.list();
    if (playlists.length > 0) prepareFirstPlaylist();
    const known = queryClient.getQueryData<PlaylistDto[]>(keys.playlists);
    if (known && contentsOf(known) !== contentsOf(playlists)) {
      followShownPlaylist();
      if (listsOf(known) !== listsOf(playlists)) void queryClient.invalidateQueries({ predicate: isOther });
      else
        for (const queryKey of [keys.home, keys.searches]) void queryClient.invalidateQueries({ queryKey });
    }
    return playlists;
  },
  staleTime: 60_000,
  // The first one may be added on a phone while the television waits for it.
  refetchInterval: ({ state: { data } }) =>
    data?.length === 0 ? 30_000 : isFirstOnItsWay(data) && FOLLOW_MS,
  meta: { isStored: true },
});

export const usePlaylists = () => useQuery(options);

const FOLLOW_MS = 2000;

/** For where they are managed: follows those that the service is taking in. */
export const useFollowedPlaylists = () =>
  useQuery({
    ...options,
    staleTime: 0,
    refetchInterval: ({ state }) => (state.data?.some(isOnItsWay) ? FOLLOW_MS : false),
  });

const isOnItsWay = ({ status }: PlaylistDto) => status === 'pending' || status === 'syncing';

/** Of the user's own. */
const isFirstOnItsWay = (playlists: readonly PlaylistDto[] = []) =>
  !readyPlaylistOf(playlists) && playlists.some((playlist) => !playlist.isSample && isOnItsWay(playlist));
