import { hashKey, type Query, queryOptions, useQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { api } from '@/api/api';
import type { PlaylistDto } from '@/api/contracts/playlists';
import { isPlaybackActive } from '@/app/playbackActivity';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { followShownPlaylist, prepareFirstPlaylist } from './catalog/catalogFlows';

/** Home and search show what is in all lists. */
const contentsOf = (playlists: readonly PlaylistDto[]) =>
  playlists.map(({ id, contentHash }) => `${id} ${contentHash}`).join();

/** Which lists there are decides about everything else, even whose matches are told. */
const listsOf = (playlists: readonly PlaylistDto[]) =>
  playlists.map(({ id, contentHash }) => `${id} ${!!contentHash}`).join();

/** Addresses in titles and episodes can hold a password, and are new once their list has been taken in anew. */
const takeInsOf = (playlists: readonly PlaylistDto[]) =>
  playlists.map(({ id, lastSyncAt }) => `${id} ${lastSyncAt}`).join();

const isOther = ({ queryHash }: Query) => queryHash !== hashKey(keys.playlists);

function renewWhatIsOld(known: readonly PlaylistDto[], playlists: readonly PlaylistDto[]) {
  const differ = (told: typeof contentsOf) => told(known) !== told(playlists);
  if (differ(contentsOf)) followShownPlaylist();
  if (differ(listsOf)) return void queryClient.invalidateQueries({ predicate: isOther });
  const old = [
    ...(differ(contentsOf) ? [keys.home, keys.searches] : []),
    ...(differ(takeInsOf) ? [keys.titles, keys.allEpisodes] : []),
  ];
  for (const queryKey of old) void queryClient.invalidateQueries({ queryKey });
}

const options = queryOptions({
  queryKey: keys.playlists,
  queryFn: async () => {
    const playlists = await api.playlists.list();
    if (playlists.length > 0) prepareFirstPlaylist();
    const known = queryClient.getQueryData<PlaylistDto[]>(keys.playlists);
    if (known) renewWhatIsOld(known, playlists);
    return playlists;
  },
  staleTime: 60_000,
  refetchInterval: ({ state: { data } }) => {
    // The first one may be added on a phone while the television waits for it.
    if (data?.length === 0) return 30_000;
    return !!data?.some(isNewOnItsWay) && (isPlaybackActive() ? CALM_MS : FOLLOW_MS);
  },
  meta: { isStored: true },
});

export const usePlaylists = () => useQuery(options);

const FOLLOW_MS = 2000;
/** While something plays: after each answer, the device stores its cache. */
const CALM_MS = 10_000;

/**
 * The playlist of something that has been opened. It is gone only when an answer since then says so: another device may
 * have added it after the lists at hand were told.
 */
export function usePlaylistOf(playlistId: string | undefined) {
  const answer = usePlaylists();
  const { data, refetch } = answer;
  const [openedAt] = useState(Date.now);
  const playlist = data?.find(({ id }) => id === playlistId);
  const isUnnamed = !!data && !!playlistId && !playlist;
  const isGone = isUnnamed && answer.dataUpdatedAt >= openedAt;
  useEffect(() => {
    if (isUnnamed && !isGone) void refetch({ cancelRefetch: false });
  }, [isUnnamed, isGone, refetch]);
  return { playlist, isGone };
}

/** For where they are managed: follows those that the service is taking in. */
export const useFollowedPlaylists = () =>
  useQuery({
    ...options,
    staleTime: 0,
    refetchInterval: ({ state }) => (state.data?.some(isOnItsWay) ? FOLLOW_MS : false),
  });

const isOnItsWay = ({ status }: PlaylistDto) => status === 'pending' || status === 'syncing';

/** One of the user's own that can't be shown yet. */
const isNewOnItsWay = (playlist: PlaylistDto) =>
  !playlist.isSample && !playlist.contentHash && isOnItsWay(playlist);
