import { QueryClient } from '@tanstack/react-query';
import type { PersistQueryClientOptions } from '@tanstack/react-query-persist-client';
import { version } from '../../package.json';
import type { OwnerScope } from './ownerScope';
import { queryPersister } from './queryPersister';

const MINUTE_MS = 60_000;
const DAY_MS = 24 * 60 * MINUTE_MS;

/** What a query's options say of its answer, as their `meta`. All that ask for it share these options. */
export type QueryRules = {
  /** Kept on the device for the next start. Never for secrets. */
  isStored?: true;
  /** Asked for again at midnight. */
  isOfToday?: true;
  /** Asked for again when a match has ended. */
  listsMatches?: true;
};

declare module '@tanstack/react-query' {
  interface Register {
    queryMeta: QueryRules;
  }
}

/** Asks again for all answers with one of these marks. */
export const refetchMarked = (rule: keyof QueryRules, refetchType: 'active' | 'all' = 'active') =>
  queryClient.invalidateQueries({ predicate: ({ meta }) => meta?.[rule] === true, refetchType });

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
  dehydrateOptions: {
    // Also when it couldn't be had anew.
    shouldDehydrateQuery: ({ state, meta }) => state.data !== undefined && meta?.isStored === true,
    shouldDehydrateMutation: () => false,
  },
});
