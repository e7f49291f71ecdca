import { useInfiniteQuery, useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import { api } from '@/api/api';
import { keys } from '@/app/queryKeys';
import { useAdultVisible } from '@/data/adult';

const PAGE_SIZE = 40;

/** Everything that was watched to its end, newest first and page by page, without what is locked. */
export function useWatchHistory() {
  const showsAdult = useAdultVisible();
  const query = useInfiniteQuery({
    queryKey: keys.history,
    queryFn: ({ pageParam }) => api.userSync.history({ cursor: pageParam ?? undefined, limit: PAGE_SIZE }),
    initialPageParam: null as string | null,
    getNextPageParam: ({ nextCursor }) => nextCursor,
    staleTime: 60_000,
  });
  const { data } = query;
  const items = useMemo(
    () => (data?.pages ?? []).flatMap((page) => page.items).filter(({ adult }) => showsAdult || !adult),
    [data, showsAdult],
  );
  return { items, query };
}

/** Only a single entry is counted: how long a longer history is, just its pages would tell. */
export function useHistoryCount(): number | undefined {
  const { data } = useQuery({
    queryKey: keys.historyCount,
    queryFn: () => api.userSync.history({ limit: 2 }),
  });
  return data?.items.length === 1 ? 1 : undefined;
}
