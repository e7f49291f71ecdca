/*
 * Fetches the composed home for the current language, keeps it fresh and turns it into the model
 * that the screen draws. Before each fetch the kept places are sent, and after it the pictures of
 * the first items are warmed. The cache holds the answer as it came; episode lines and the adult
 * lock are applied on reading, so a change of either needs no new request.
 */
import { type QueryState, useQuery } from '@tanstack/react-query';
import type { TFunction } from 'i18next';
import { useCallback, useEffect, useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { api } from '@/api/api';
import type { HomeRes, ShelfItem } from '@/api/contracts/home';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { useAdultVisible } from '@/data/adult';
import type { Library } from '@/data/catalog/catalogIndexes';
import { warmCardImages, warmLandscapeImages, warmLogos } from '@/data/images/imageWarming';
import { sendKeptPlaces } from '@/data/keptPlaces';
import { withEpisodeLine } from '@/data/titles/episodeLine';
import { useScreenRefetch } from '@/data/useScreenRefetch';
import { onAppStateChange } from '@/native/appState';
import { homeModel } from './homeModel';

const STALE_MS = 60_000;

/** The shelves that the service has composed for the user. */
export function useHomeShelves(refetchOnFocus = true) {
  const { t, i18n } = useTranslation();
  const { language } = i18n;
  // Initial data is used only while this language has nothing cached. Its time of 0 makes it count
  // as stale, so the borrowed home shows at once while the right one is fetched.
  const query = useQuery({
    queryKey: keys.homeIn(language),
    queryFn: () => fetchHome(language),
    select: useCallback((home: HomeRes) => withEpisodeLines(home, t), [t]),
    staleTime: STALE_MS,
    initialData: latestHome,
    initialDataUpdatedAt: 0,
    meta: { isStored: true, isOfToday: true, listsMatches: true },
  });
  const { refetch } = query;
  useScreenRefetch(refetch, refetchOnFocus);
  useEffect(
    () =>
      onAppStateChange((active) => {
        // Read from the cache when the app returns, so the listener needn't be renewed after each
        // fetch. Back 40 seconds after the last answer nothing is asked; after 60 or more it is.
        const { dataUpdatedAt = 0 } = queryClient.getQueryState(keys.homeIn(language)) ?? {};
        if (active && Date.now() - dataUpdatedAt >= STALE_MS) void refetch();
      }),
    [language, refetch],
  );
  return query;
}

/** What a language begins with that home wasn't seen in: without the service, another one is better than nothing. */
const latestHome = () =>
  queryClient
    .getQueryCache()
    .findAll({ queryKey: keys.home })
    .map(({ state }) => state as QueryState<HomeRes>)
    .sort((a, b) => b.dataUpdatedAt - a.dataUpdatedAt)[0]?.data;

const withEpisodeLines = ({ shelves }: HomeRes, t: TFunction): HomeRes => ({
  shelves: shelves.map((shelf) => ({ ...shelf, items: shelf.items.map((item) => withEpisodeLine(item, t)) })),
});

/** What the home shows of the service's answer, and the query that brings it. */
export function useHomeModel(library: Library) {
  // Passes false for refetching on focus; the listener for the app's return works all the same.
  const query = useHomeShelves(false);
  const showsAdult = useAdultVisible();
  const { data } = query;
  // `homeModel` builds new arrays on each call, so the memo keeps them the same between renders
  // until an input changes.
  const model = useMemo(() => homeModel(data, showsAdult, library), [data, showsAdult, library]);
  return { ...model, query };
}

async function fetchHome(language: string): Promise<HomeRes> {
  // Awaited first, so that the home is asked for only after the places have been sent.
  await sendKeptPlaces();
  const home = await api.discovery.home(language);
  warmFirstItems(home);
  return home;
}

const ITEMS_PER_SHELF = 10;
const ITEMS_WARMED = 80;

/** The pictures that the first screens will show. */
function warmFirstItems({ shelves }: HomeRes) {
  // Two cuts: ten full shelves give 100 items, of which the first 80 stay, that is, eight shelves.
  const items = shelves.flatMap((shelf) => shelf.items.slice(0, ITEMS_PER_SHELF)).slice(0, ITEMS_WARMED);
  // Gives one entry per item, empty where the item has no picture of that sort.
  const art = (pick: (item: ShelfItem) => string | null | undefined) => items.map(pick);
  warmCardImages(art((item) => ('posterUrl' in item.data ? item.data.posterUrl : null)));
  warmLandscapeImages(art((item) => (item.type === 'resume' ? item.data.imageUrl : null)));
  warmLogos(art((item) => (item.type === 'channel' ? item.data.logoUrl : null)));
}
