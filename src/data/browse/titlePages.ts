import { queryOptions, useInfiniteQuery, useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import { api } from '@/api/api';
import type { TitleKind } from '@/api/contracts/titles';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { catalogLocale } from '../catalog/catalogDownload';
import type { BrowsedTitle } from './titleLists';

/** A category; all of the playlist's films or series where it has none. */
export type TitlesWanted = { playlistId: string; kind: TitleKind; categoryId: string | null };

type Page = { items: readonly BrowsedTitle[]; nextCursor: string | null };

const RAIL_SIZE = 20;
const PAGE_SIZE = 120;
const KEPT_MS = 300_000;

const ask = ({ playlistId, kind, categoryId }: TitlesWanted, limit: number, cursor?: string): Promise<Page> =>
  api.catalog[kind === 'movie' ? 'movies' : 'series'](playlistId, {
    category: categoryId ?? undefined,
    limit,
    cursor,
    locale: catalogLocale(),
  });

const railOptions = (wanted: TitlesWanted) =>
  queryOptions({
    queryKey: keys.titleRail(wanted.playlistId, wanted.kind, wanted.categoryId),
    queryFn: () => ask(wanted, RAIL_SIZE),
    staleTime: KEPT_MS,
    meta: { isStored: true },
  });

/** The first of them. What is known already is there without being `inReach`. */
export const useTitleRail = (wanted: TitlesWanted, inReach: boolean) =>
  useQuery({ ...railOptions(wanted), enabled: inReach });

/**
 * When the list has changed, and when the user asks for news or again for what failed. Rails out of reach are asked
 * for when they show.
 */
export const renewTitleRails = () => queryClient.invalidateQueries({ queryKey: keys.titleRails });

/** All of them, page by page, after those of the rail. Each opening begins anew. */
export function useTitleWall(wanted: TitlesWanted) {
  const { playlistId, kind, categoryId } = wanted;
  const query = useInfiniteQuery({
    queryKey: keys.titleWall(playlistId, kind, categoryId),
    queryFn: ({ pageParam }) => ask(wanted, PAGE_SIZE, pageParam),
    initialPageParam: undefined as string | undefined,
    getNextPageParam: ({ nextCursor }) => nextCursor,
    initialData: () => {
      const rail = queryClient.getQueryCache().find<Page>({ queryKey: railOptions(wanted).queryKey });
      const first = rail?.isStaleByTime(KEPT_MS) ? undefined : rail?.state.data;
      return first && { pages: [first], pageParams: [undefined] };
    },
    // Asking for all pages again would take one request for each, and move what is looked at.
    staleTime: Number.POSITIVE_INFINITY,
    gcTime: 0,
  });
  const { data } = query;
  const titles = useMemo(() => {
    const items = data?.pages.flatMap((page) => page.items);
    // A list that has changed between two pages can bring one of them again.
    return items && [...new Map(items.map((title) => [title.id, title])).values()];
  }, [data]);
  return { titles, query };
}
