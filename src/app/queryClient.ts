import { type Query, QueryClient } from '@tanstack/react-query';
import type { PersistQueryClientOptions } from '@tanstack/react-query-persist-client';
import { version } from '../../package.json';
import type { OwnerScope } from './ownerScope';
import { queryPersister } from './queryPersister';

const MINUTE_MS = 60_000;
const DAY_MS = 24 * 60 * MINUTE_MS;

/** The one cache of what the service said. */
export const queryClient = new QueryClient({
  defaultOptions: {
    queries: {
      staleTime: 5 * MINUTE_MS,
      gcTime: DAY_MS,
      retry: 1,
      refetchOnWindowFocus: false,
      // Browsers that think they are offline would hold requests back without an error, even to this machine.
      networkMode: 'always',
    },
    mutations: { networkMode: 'always' },
  },
});

/** A stored cache of another owner or another release is never restored. */
export const persistOptionsForOwner = (
  owner: OwnerScope,
): Omit<PersistQueryClientOptions, 'queryClient'> => ({
  persister: queryPersister,
  maxAge: DAY_MS,
  buster: `${version}-rq1|${encodeURIComponent(owner)}`,
  dehydrateOptions: { shouldDehydrateQuery: isPersisted, shouldDehydrateMutation: () => false },
});

/** Short-lived, large, or secret. */
const NOT_PERSISTED = new Set([
  'stream-access',
  'catalog-sync',
  'sports-live',
  'mdSportLive',
  'health',
  'config',
  'integrations',
  'search',
  'tv-search',
  'epg-day',
  'tv-title',
  'tv-hero-epg',
  'tv-movies-cat',
  'tv-series-cat',
  'tv-search-local',
  'tv-episodes',
  'tv-person',
  'fixtures',
  'fixture',
  'fixture-channels',
  'fixture-broadcasters',
  'mdSportUpcoming',
  'mdSportLeagues',
  'mdLeague',
  'mdLeagueSchedule',
  'mdLeagueStandings',
  'mdLeagueTeams',
  'mdSportCountries',
  'mdCountryLeagues',
  'team',
]);

function isPersisted({ queryKey, state }: Pick<Query, 'queryKey' | 'state'>): boolean {
  const [root] = queryKey;
  if (state.status !== 'success') return false;
  if (queryKey.some((part) => typeof part === 'string' && part.includes('link-code'))) return false;
  return typeof root !== 'string' || !(NOT_PERSISTED.has(root) || root.startsWith('auth'));
}
