import { useQuery } from '@tanstack/react-query';
import { useMemo, useRef, useState } from 'react';
import { api } from '@/api/api';
import type { WatchedItem } from '@/api/contracts/integrations';
import { queryOwnerScope } from '@/app/ownerScope';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { useAuthStore } from '@/app/session';

export type WatchedState = {
  watchedRefs: ReadonlySet<string>;
  loading: boolean;
  /** Whose marks are being written. */
  busyRefs: ReadonlySet<string>;
  /** These fail with the service's error. */
  set: (item: WatchedItem, watched: boolean) => Promise<void>;
  toggle: (item: WatchedItem) => Promise<void>;
  /** A season or a series, which begins anew when its marks are taken back. */
  setMany: (items: readonly WatchedItem[], watched: boolean) => Promise<void>;
};

const NONE: readonly string[] = [];

/** The watched marks of some films and episodes, named by their canonical refs. */
export function useWatched(refs: readonly string[]): WatchedState {
  const owner = useAuthStore((state) => queryOwnerScope(state.session));
  const asked = useMemo(() => [...new Set(refs)].filter(Boolean).sort(), [refs]);
  const { data = NONE, isLoading } = useQuery({
    queryKey: keys.watchedOf(owner, asked),
    queryFn: () => fetchWatched(asked),
    staleTime: 30_000,
    placeholderData: (former, query) => (shareOne(query?.queryKey.at(-1), asked) ? former : undefined),
    meta: { isStored: true },
    enabled: asked.length > 0,
  });
  const watchedRefs = useMemo(() => new Set(data), [data]);
  const busy = useRef(new Set<string>());
  const [busyRefs, setBusyRefs] = useState<ReadonlySet<string>>(new Set());

  const write = async (
    items: readonly WatchedItem[],
    watched: boolean,
    send: (due: WatchedItem[]) => Promise<unknown>,
  ) => {
    const byRef = new Map(items.map((item) => [item.canonicalRef, item]));
    const due = [...byRef.values()].filter(
      ({ canonicalRef }) => !busy.current.has(canonicalRef) && !(watched && watchedRefs.has(canonicalRef)),
    );
    if (due.length === 0) return;
    const mark = (change: 'add' | 'delete') => {
      for (const { canonicalRef } of due) busy.current[change](canonicalRef);
      setBusyRefs(new Set(busy.current));
    };
    mark('add');
    try {
      await send(due);
    } finally {
      await refreshWatched();
      mark('delete');
    }
  };
  const setMany = (items: readonly WatchedItem[], watched: boolean) =>
    write(items, watched, async (due) => {
      for (const batch of batches(due)) await api.watched.setMany({ items: batch, watched });
    });
  const set = (item: WatchedItem, watched: boolean) =>
    write([item], watched, () => api.watched.set({ ...item, watched }));
  const toggle = (item: WatchedItem) => set(item, !watchedRefs.has(item.canonicalRef));
  return { watchedRefs, loading: isLoading, busyRefs, set, toggle, setMany };
}

/** Facts that come late name more episodes of a series. Until all marks are there, the former ones stay. */
function shareOne(former: unknown, asked: readonly string[]): boolean {
  const refs = new Set<unknown>(asked);
  return Array.isArray(former) && former.some((ref) => refs.has(ref));
}

/** The most that the service takes at once. */
const BATCH = 250;

const batches = <Item>(items: readonly Item[]): Item[][] =>
  Array.from({ length: Math.ceil(items.length / BATCH) }, (_, i) => items.slice(i * BATCH, (i + 1) * BATCH));

async function fetchWatched(refs: readonly string[]): Promise<string[]> {
  const answers = await Promise.all(batches(refs).map(api.watched.status));
  return answers.flatMap(({ watchedRefs }) => watchedRefs);
}

/** What shows that something was watched or marked. */
export const SHOWS_WATCHED = [keys.watched, keys.continueWatching, keys.history, keys.home];

export const refreshWatched = () =>
  Promise.all(SHOWS_WATCHED.map((queryKey) => queryClient.invalidateQueries({ queryKey })));
