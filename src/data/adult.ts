import type { ShelfItem } from '@/api/contracts/home';
import type { PreferencesDto } from '@/api/contracts/userData';
import { useAdultGateStore } from '@/app/adultGate';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { useCatalogStore } from '@/data/catalog/catalogStore';
import { usePreferencesQuery } from './preferences';

/** Whether adult content shows now: always, or once the PIN has been given. */
export function useAdultVisible(): boolean {
  const { data } = usePreferencesQuery();
  const unlocked = useAdultGateStore((state) => state.unlocked);
  return data?.adultMode === 'open' || (data?.adultMode === 'pin' && unlocked);
}

/** The same for code that runs outside drawing. `locked` opens with the PIN, `hidden` not at all. */
export function adultAccess(): 'open' | 'locked' | 'hidden' {
  const mode = queryClient.getQueryData<PreferencesDto>(keys.preferences)?.adultMode;
  if (mode === 'hidden') return 'hidden';
  return mode === 'open' || (mode === 'pin' && useAdultGateStore.getState().unlocked) ? 'open' : 'locked';
}

/**
 * What counts as adult on shelves, which hold items of all playlists. The service marks them; the
 * categories of the loaded catalog count as well, but only for its own items.
 */
export function isAdultItem({ data }: ShelfItem): boolean {
  if ('adult' in data && data.adult) return true;
  const { playlistId, indexes } = useCatalogStore.getState();
  const channelId = 'playRef' in data && data.kind === 'live' ? data.playRef?.itemId : null;
  const item = channelId ? indexes.channelById.get(channelId) : data;
  if (!item || !('categoryExtId' in item) || item.playlistId !== playlistId) return false;
  return !!item.categoryExtId && indexes.adultCategoryIds.has(item.categoryExtId);
}
