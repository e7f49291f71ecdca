/*
 * Supplies the playlists with the active one marked, and for a single list its texts and actions.
 * Refreshing and removing first ask the service, then have the cached lists fetched again, so what
 * is shown follows the service's answer rather than a guess made here.
 */
import { useTranslation } from 'react-i18next';
import { api } from '@/api/api';
import type { PlaylistDto } from '@/api/contracts/playlists';
import { ApiRequestError } from '@/api/http';
import { activePlaylistOf, useActivePlaylistId } from '@/app/activePlaylist';
import { EXPIRY_WARN_DAYS, expiryOf } from '@/app/expiry';
import { messageKeyOf } from '@/app/messageKeyOf';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { useAttempt } from '@/app/useAttempt';
import { forgetPlaylist } from '@/data/catalog/catalogFlows';
import { useFollowedPlaylists } from '@/data/playlists';

/**
 * The promise lasts until the lists in use have been fetched again, so whoever awaits it goes on
 * with the new ones.
 */
export const refetchPlaylists = () => queryClient.invalidateQueries({ queryKey: keys.playlists });

/** All lists, and which of them shows; null where there is nothing to choose. */
export function usePlaylistSettings() {
  const { data: playlists, isPending, isFetching, error } = useFollowedPlaylists();
  const chosenId = useActivePlaylistId();
  // A single list gets no mark, as there is no other to switch to.
  const active = playlists && playlists.length > 1 ? activePlaylistOf(playlists, chosenId) : null;
  return {
    playlists,
    activeId: active?.id ?? null,
    isPending,
    isFetching,
    problemKey: !playlists && error ? messageKeyOf(error) : null,
  };
}

/** How a list does, and what can be done with it. */
export function usePlaylistItem(playlist: PlaylistDto) {
  const { t } = useTranslation();
  const { id, status, syncError, counts } = playlist;
  // An error of the user's own action is shown before the one from the last sync.
  const { isBusy, errorKey, attempt } = useAttempt();
  const { channels: c, movies: m, series: s } = counts;
  return {
    countsText: t('settings.plCounts', { c, m, s }),
    expiry: useExpiryText(playlist),
    problemKey: errorKey ?? (status === 'error' ? syncError : null),
    isBusy: isBusy || status === 'syncing',
    /** Answered before the list has been taken in; its status tells how that goes. */
    refresh: () =>
      attempt(async () => {
        // Must come before fetching the lists, or they could still carry the old status.
        await api.playlists.refresh(id);
        await refetchPlaylists();
      }),
    remove: () => attempt(() => removePlaylist(id)),
  };
}

/** The device forgets it only once the service has it no longer. */
async function removePlaylist(id: string) {
  await api.playlists.remove(id).catch((error) => {
    // A 404 means that the list is already gone, so removing goes on as if it had worked. Other
    // errors end it here, and the device keeps what it has.
    if (!(error instanceof ApiRequestError && error.status === 404)) throw error;
  });
  await refetchPlaylists();
  await forgetPlaylist(id);
}

function useExpiryText(playlist: PlaylistDto) {
  const { t, i18n } = useTranslation();
  const expiry = expiryOf(playlist);
  if (!expiry) return null;
  const { expiresAt, days, expired } = expiry;
  // Written in the language of the interface, not that of the device.
  const date = expiresAt.toLocaleDateString(i18n.language, DATE);
  return {
    isSoon: days <= EXPIRY_WARN_DAYS,
    text: expired ? t('settings.plExpired', { date }) : t('settings.plExpires', { date, count: days }),
  };
}

/**
 * Read only when the hook runs, after the module has loaded, so it may stand below its use.
 */
const DATE = { day: 'numeric', month: 'long', year: 'numeric' } as const;
