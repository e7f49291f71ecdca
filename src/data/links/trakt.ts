/*
 * Holds the link's queries and the cache writes that belong to them, each under a key for the user
 * id or for a guest. Status and watchlist are fetched from the service, while the sync snapshot
 * lives only in the query cache: `noteTraktSync` merges facts into it and `useTraktSyncSnapshot`
 * reads them. Disconnecting goes through the service first, then resets the status, then clears
 * the data that came from the link.
 */
import { type QueryClient, useQuery } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { HomeRes } from '@/api/contracts/home';
import type { TraktStatusDto, TraktWatchlistDto } from '@/api/contracts/integrations';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { useAuthStore } from '@/app/session';

/** The link belongs to the account; a guest is told only whether the service offers it. */
export const useTraktUser = () => useAuthStore((state) => state.session?.userId ?? null);

const GUEST = 'guest';

export const traktStatusOptions = (userId: string | null) => ({
  queryKey: keys.traktStatus(userId ?? GUEST),
  queryFn: api.integrations.trakt.status,
  staleTime: 30_000,
});

export const useTraktStatus = () => useQuery(traktStatusOptions(useTraktUser()));

/** After linking, the service takes a while to copy the list. */
const SNAPSHOT_MS = 3000;

export function useTraktWatchlist() {
  const userId = useTraktUser();
  return useQuery({
    queryKey: keys.traktWatchlist(userId ?? GUEST),
    queryFn: api.integrations.trakt.watchlist,
    staleTime: 60_000,
    enabled: userId !== null,
    // Asks again every three seconds only while the account is linked but no copy exists; the
    // first answer with a `snapshotAt` ends it.
    refetchInterval: ({ state: { data } }) => (data?.connected && !data.snapshotAt ? SNAPSHOT_MS : false),
  });
}

/** Where the code stands filled in already, to open or to show as a picture. */
export function traktPrefilledVerificationUrl(url: string, code: string): string {
  // Splits the address before its query or fragment, so the code joins the path:
  // "/activate/?lang=de" with "A/1" becomes "/activate/A%2F1?lang=de". A blank address leaves
  // `page` empty, and the result is empty too.
  const [, page = '', rest = ''] = /^([^?#]*)(.*)$/.exec(url.trim()) ?? [];
  return page && `${page.replace(/\/+$/, '')}/${encodeURIComponent(code)}${rest}`;
}

/** What this device knows of the last checks and syncs. */
export type TraktSyncSnapshot = {
  lastCheckedAt: string | null;
  lastSyncedAt: string | null;
  watchedImported: number | null;
  progressImported: number | null;
  lastErrorKey: string | null;
};

const NO_SNAPSHOT: TraktSyncSnapshot = {
  lastCheckedAt: null,
  lastSyncedAt: null,
  watchedImported: null,
  progressImported: null,
  lastErrorKey: null,
};

export function useTraktSyncSnapshot(): TraktSyncSnapshot {
  const queryKey = keys.traktSnapshot(useTraktUser() ?? GUEST);
  // Never fetches; it only subscribes to the cache entry, so whoever calls `noteTraktSync` makes
  // this render again.
  return useQuery<TraktSyncSnapshot>({ queryKey, enabled: false }).data ?? NO_SNAPSHOT;
}

export function noteTraktSync(userId: string | null, facts: Partial<TraktSyncSnapshot>) {
  // Later spreads win: noting only `lastErrorKey` keeps the import counts already known, and a
  // first note fills the rest with null.
  queryClient.setQueryData<TraktSyncSnapshot>(keys.traktSnapshot(userId ?? GUEST), (known) => ({
    ...NO_SNAPSHOT,
    ...known,
    ...facts,
  }));
}

/** After anything that Trakt may have changed. */
export const refreshTraktData = () =>
  Promise.all(
    [keys.watched, keys.continueWatching, keys.traktWatchlists, keys.home].map((queryKey) =>
      queryClient.invalidateQueries({ queryKey }),
    ),
  );

const SHELF_ID = 'trakt_watchlist';
const hasShelf = (home: HomeRes | undefined) => !!home?.shelves.some(({ id }) => id === SHELF_ID);

/** Whether anything of a link is still shown, for instance restored after it was removed elsewhere. */
export function hasTraktData(userId: string, client: QueryClient = queryClient): boolean {
  const watchlist = client.getQueryData<TraktWatchlistDto>(keys.traktWatchlist(userId));
  return (
    client.getQueriesData<HomeRes>({ queryKey: keys.home }).some(([, home]) => hasShelf(home)) ||
    !!watchlist?.connected ||
    !!watchlist?.items.length ||
    client.getQueryData(keys.traktSnapshot(userId)) !== undefined
  );
}

export async function removeTraktData(userId: string): Promise<void> {
  const watchlistKey = keys.traktWatchlist(userId);
  // Must come first: a fetch still under way could otherwise land after the edits below and bring
  // the old shelf or list back.
  await Promise.all([keys.home, watchlistKey].map((queryKey) => queryClient.cancelQueries({ queryKey })));
  // Entries without the shelf are returned as they are, and undefined leaves an entry without data
  // alone.
  queryClient.setQueriesData<HomeRes>({ queryKey: keys.home }, (home) =>
    home && hasShelf(home) ? { ...home, shelves: home.shelves.filter(({ id }) => id !== SHELF_ID) } : home,
  );
  // With `connected` false and no items, `hasTraktData` no longer finds a list here, and the
  // polling for a first copy stays off.
  const empty: TraktWatchlistDto = { connected: false, snapshotAt: null, total: 0, items: [] };
  queryClient.setQueryData(watchlistKey, empty);
  queryClient.removeQueries({ queryKey: keys.traktSnapshot(userId) });
  await Promise.all([keys.home, watchlistKey].map((queryKey) => queryClient.invalidateQueries({ queryKey })));
}

export async function disconnectTrakt(userId: string | null): Promise<void> {
  // If this throws, nothing in the cache has been touched and the link still shows as connected.
  await api.integrations.trakt.disconnect();
  const queryKey = keys.traktStatus(userId ?? GUEST);
  queryClient.setQueryData<TraktStatusDto>(queryKey, (status) => ({
    available: status?.available ?? true,
    connected: false,
    username: null,
    initialSyncComplete: false,
    lastSyncedAt: null,
  }));
  // The status already says disconnected by now, so screens need not wait for the refetches in
  // here.
  if (userId) await removeTraktData(userId);
  await queryClient.invalidateQueries({ queryKey, exact: true });
}
