/*
 * Checks that a change of preferences reaches a faked service and marks the cached answers about
 * who shows a match as outdated.
 */
import { expect, test, vi } from 'vitest';
import type { PreferencesDto } from '@/api/contracts/userData';

const service = vi.hoisted(() => ({ sportsCountries: ['GB'] }));
vi.mock('@/api/api', () => ({
  api: {
    userSync: {
      getPreferences: async () => service,
      // Merges into the object that `getPreferences` hands out, so the test can read the outcome
      // from `service`.
      putPreferences: async (preferences: PreferencesDto) => void Object.assign(service, preferences),
    },
  },
}));

const { queryClient } = await import('@/app/queryClient');
const { keys } = await import('@/app/queryKeys');
const { changePreferences } = await import('./preferences');

test('once other countries come first, who shows a match is asked again', async () => {
  const answers = [keys.fixtureChannels('1'), keys.fixtureBroadcasters('1')];
  // Only a query that is in the cache has a state: without these entries `isInvalidated` would be
  // undefined.
  for (const key of answers) queryClient.setQueryData(key, []);
  await changePreferences(() => ({ sportsCountries: ['FR'] }));
  expect(service.sportsCountries).toEqual(['FR']);
  expect(answers.map((key) => queryClient.getQueryState(key)?.isInvalidated)).toEqual([true, true]);
});
