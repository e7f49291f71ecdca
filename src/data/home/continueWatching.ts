import { queryOptions, useQuery } from '@tanstack/react-query';
import { useCallback } from 'react';
import { useTranslation } from 'react-i18next';
import { api } from '@/api/api';
import type { ContinueWatchingRes, ShelfItem } from '@/api/contracts/home';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { sendKeptPlaces } from '@/data/keptPlaces';
import { withEpisodeLine } from '@/data/titles/episodeLine';

const options = queryOptions({
  queryKey: keys.continueWatching,
  queryFn: async () => {
    await sendKeptPlaces();
    return api.userSync.continueWatching();
  },
  staleTime: 60_000,
  meta: { isStored: true },
});

/** What the user has begun, channels included, newest first. */
export function useHistoryQuery(enabled = true) {
  const { t } = useTranslation();
  const select = useCallback(
    ({ items }: ContinueWatchingRes) => items.map((item) => withEpisodeLine(item, t)),
    [t],
  );
  return useQuery({ ...options, select, enabled });
}

/** For playing something now: somebody may have gone on with it elsewhere a moment ago. */
export async function fetchHistory(): Promise<ShelfItem[]> {
  const known = queryClient.getQueryData(options.queryKey);
  const latest = queryClient.fetchQuery({ ...options, staleTime: 0 }).catch(() => known);
  const patience = new Promise<typeof known>((resolve) => {
    if (known) setTimeout(resolve, PATIENCE_MS, known);
  });
  return (await Promise.race([latest, patience]))?.items ?? [];
}

const PATIENCE_MS = 2000;

/** The channels watched last, as `<playlistId>:<extId>`. */
export const historyChannelRefs = (items: readonly ShelfItem[] = []): string[] =>
  playRefs(items, 'live', ({ playlistId, extId }) => (playlistId && extId ? `${playlistId}:${extId}` : null));

/** The films begun, or the series whose episodes were, by their item ids. */
export const historyVodIds = (items: readonly ShelfItem[] = [], kind: 'movie' | 'series'): string[] =>
  kind === 'movie'
    ? playRefs(items, 'movie', ({ itemId, extId }) => itemId ?? extId)
    : playRefs(items, 'episode', ({ seriesItemId, itemId }) => seriesItemId ?? itemId);

/** The items in the order of the refs; refs without an item are passed over. */
export function pickInOrder<Item>(
  items: readonly Item[],
  refs: readonly string[],
  keyOf: (item: Item) => string,
): Item[] {
  if (refs.length === 0) return [];
  const byKey = new Map(items.map((item) => [keyOf(item), item]));
  return refs.flatMap((ref) => byKey.get(ref) ?? []);
}

type ResumeData = Extract<ShelfItem, { type: 'resume' }>['data'];
type PlayRef = NonNullable<ResumeData['playRef']>;

function playRefs(
  items: readonly ShelfItem[],
  kind: ResumeData['kind'],
  refOf: (playRef: PlayRef) => string | null | undefined,
): string[] {
  const refs = items.flatMap((item) =>
    item.type === 'resume' && item.data.kind === kind && item.data.playRef
      ? (refOf(item.data.playRef) ?? [])
      : [],
  );
  return [...new Set(refs)];
}
