import { type InfiniteData, useInfiniteQuery, useQuery } from '@tanstack/react-query';
import { useEffect, useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { api } from '@/api/api';
import type { HistoryItemDto, HistoryListRes } from '@/api/contracts/userData';
import { useCoarseNow } from '@/app/clocks';
import { editAtOnce } from '@/app/editAtOnce';
import { keys } from '@/app/queryKeys';
import { useAdultVisible } from '@/data/adult';
import { episodeLine } from '@/data/titles/episodeLine';
import { historyDays } from './historyDays';

const PAGE_SIZE = 40;

/** Below this many rows, the next page comes by itself. */
const MIN_ROWS = 12;
/** The list asks as well as its end comes near. */
const ONCE = { cancelRefetch: false };

/** Everything that was watched to its end, by days and page by page, without what is locked. */
export function useWatchHistory() {
  const { t, i18n } = useTranslation();
  const now = useCoarseNow();
  const showsAdult = useAdultVisible();
  const query = useInfiniteQuery({
    queryKey: keys.history,
    queryFn: ({ pageParam }) => api.userSync.history({ cursor: pageParam ?? undefined, limit: PAGE_SIZE }),
    initialPageParam: null as string | null,
    getNextPageParam: ({ nextCursor }) => nextCursor,
    staleTime: 60_000,
  });
  const { data, hasNextPage, isFetching, isFetchNextPageError, fetchNextPage, isError, error, refetch } =
    query;
  const items = useMemo(
    () =>
      (data?.pages ?? [])
        .flatMap((page) => page.items)
        .filter(({ adult }) => showsAdult || !adult)
        .map((item) => ({ ...item, subtitle: item.subtitle && episodeLine(item.subtitle, t) })),
    [data, showsAdult, t],
  );
  const days = useMemo(() => historyDays(items, now, i18n.language, t), [items, now, i18n.language, t]);
  const rowCount = days.reduce((count, { entries }) => count + entries.length, 0);
  const canAsk = hasNextPage && !isFetching;
  const fills = rowCount < MIN_ROWS && canAsk && !isFetchNextPageError;
  useEffect(() => {
    if (fills) void fetchNextPage(ONCE);
  }, [fills, fetchNextPage]);
  return {
    days,
    /** The end of the list comes near. */
    askForMore: () => canAsk && void fetchNextPage(ONCE),
    isPending: isFetching || fills,
    /** The next page didn't come. It is asked for again only when the user wants it. */
    hasFailedMore: isFetchNextPageError,
    hasMore: hasNextPage,
    error,
    isError,
    refetch,
  };
}

/** They go at once, and return when the service refuses. */
export const removeFromHistory = (items: readonly HistoryItemDto[]): Promise<void> =>
  editAtOnce<InfiniteData<HistoryListRes>>(keys.history, {
    empty: { pages: [], pageParams: [] },
    change: ({ pages, pageParams }) => ({
      pageParams,
      pages: pages.map((page) => ({
        ...page,
        items: page.items.filter(({ id }) => !items.some((item) => item.id === id)),
      })),
    }),
    send: () => api.userSync.historyRemoveMany(items.map(({ id }) => id)),
  });

/** Only a single entry is counted: how long a longer history is, just its pages would tell. */
export function useHistoryCount(): number | undefined {
  const { data } = useQuery({
    queryKey: keys.historyCount,
    queryFn: () => api.userSync.history({ limit: 2 }),
  });
  return data?.items.length === 1 ? 1 : undefined;
}
