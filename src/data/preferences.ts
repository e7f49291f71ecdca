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

/** Changes some of the preferences. The service takes them as a whole, so they have to be known first. */
export async function changePreferences(changes: Partial<PreferencesDto>): Promise<void> {
  const known = await queryClient.fetchQuery({ ...options, staleTime: Number.POSITIVE_INFINITY });
  return editAtOnce<PreferencesDto>(keys.preferences, {
    empty: known,
    change: (preferences) => ({ ...preferences, ...changes }),
    send: api.userSync.putPreferences,
  });
}
