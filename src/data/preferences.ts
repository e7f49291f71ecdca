import { queryOptions, useQuery } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { PreferencesDto } from '@/api/contracts/userData';
import { editAtOnce } from '@/app/editAtOnce';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';

const options = queryOptions({
  queryKey: keys.preferences,
  queryFn: api.userSync.getPreferences,
  staleTime: 300_000,
  meta: { isStored: true },
});

export const usePreferencesQuery = () => useQuery(options);

/**
 * Changes some of the preferences. The service takes them as a whole, so the change is made again on what
 * it holds by then: another device may have changed the rest.
 */
export async function changePreferences(
  update: (preferences: PreferencesDto) => Partial<PreferencesDto>,
): Promise<void> {
  const known = await queryClient.fetchQuery({ ...options, staleTime: Number.POSITIVE_INFINITY });
  const change = (preferences: PreferencesDto) => ({ ...preferences, ...update(preferences) });
  return editAtOnce<PreferencesDto>(keys.preferences, {
    empty: known,
    change,
    send: async () => api.userSync.putPreferences(change(await api.userSync.getPreferences())),
    thenRefetch: keys.whoShows, // the stations of some countries come first
  });
}

/** Sets the PIN of adult content; the current one is needed once there is one. */
export async function changePin(currentPin: string, newPin: string) {
  const preferences = await api.userSync.getPreferences();
  await api.userSync.putPreferences({ ...preferences, currentPin: currentPin || undefined, newPin });
  queryClient.setQueryData(options.queryKey, { ...preferences, hasPin: true });
}
