import type { ShelfItem } from '@/api/contracts/home';
import type { PreferencesDto } from '@/api/contracts/userData';
import { useAdultGateStore } from '@/app/adultGate';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import type { CatalogIndexes, Library } from './catalog/catalogIndexes';
import { channelById } from './channels';
import { usePreferencesQuery } from './preferences';

/** Whether adult content shows now: always, or once the PIN has been given. */
export function useAdultVisible(): boolean {
  const { data } = usePreferencesQuery();
  const unlocked = useAdultGateStore((state) => state.unlocked);
  return data?.adultMode === 'open' || (data?.adultMode === 'pin' && unlocked);
}

/** Whether it stands among what is the user's own all the same: choosing it there asks for the PIN. */
export function useAdultListed(): boolean {
  const mode = usePreferencesQuery().data?.adultMode;
  return mode === 'open' || mode === 'pin';
}

/** How far it can be reached, for code that runs outside drawing. `locked` opens with the PIN, `hidden` not at all. */
export function adultAccess(): 'open' | 'locked' | 'hidden' {
  const mode = queryClient.getQueryData<PreferencesDto>(keys.preferences)?.adultMode;
  if (mode === 'hidden') return 'hidden';
  return mode === 'open' || (mode === 'pin' && useAdultGateStore.getState().unlocked) ? 'open' : 'locked';
}

type Listed = { playlistId?: string; adult?: boolean; categoryExtId?: string | null };

/** By its own mark, which the service sets for all playlists, or by its category in the library at hand. */
export const isAdult = (listed: Listed, { playlistId, indexes }: Library): boolean =>
  listed.playlistId === playlistId ? isAdultHere(listed, indexes) : !!listed.adult;

/** The same for what is known to be of this catalog. */
export const isAdultHere = ({ adult, categoryExtId }: Listed, { adultCategoryIds }: CatalogIndexes) =>
  !!adult || (!!categoryExtId && adultCategoryIds.has(categoryExtId));

/** The same for a shelf, where a channel that was watched stands for the channel itself. */
export function isAdultItem({ type, data }: ShelfItem, library: Library): boolean {
  if (type === 'fixture' || type === 'tmdbMovie' || type === 'tmdbSeries') return false; // of no playlist
  if (isAdult(data, library)) return true;
  const watchedId = type === 'resume' && data.kind === 'live' && data.playRef?.itemId;
  const channel = watchedId && channelById(library.indexes.sortedChannels, watchedId);
  return !!channel && isAdult(channel, library);
}
