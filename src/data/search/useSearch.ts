import { useQuery } from '@tanstack/react-query';
import { useDeferredValue, useEffect, useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { api } from '@/api/api';
import type { SearchRes } from '@/api/contracts/search';
import { keys } from '@/app/queryKeys';
import { isAdult, useAdultVisible } from '@/data/adult';
import type { Library } from '@/data/catalog/catalogIndexes';
import { useCatalogStore, useLibrary } from '@/data/catalog/catalogStore';
import { foldedNames } from './foldedNames';
import { recordRecent } from './recentSearches';
import { firstMatches, fold, mergeById } from './relevance';

const LOCAL_MIN_CHARS = 2;
const SERVICE_MIN_CHARS = 3;
const DEBOUNCE_MS = 500;
const MAX_CHANNELS = 15;
const MAX_TITLES = 20;

export type SearchResults = Required<SearchRes>;

const NOTHING: SearchResults = {
  channels: [],
  movies: [],
  series: [],
  sports: [],
  tmdb: [],
  persons: [],
  leagues: [],
  teams: [],
};

const isEmpty = (results: SearchResults) => Object.values(results).every((list) => list.length === 0);

/**
 * Searches the library at hand with every letter, and the service once the user pauses. All of it follows
 * the typing with low priority: a letter never waits for its results.
 */
export function useSearch(typed: string) {
  const text = typed.trim();
  const shownText = useDeferredValue(text);
  const askedText = useAskedText(text);
  const { answer, isFetching, isSettled } = useServiceSearch(askedText);
  const shownAnswer = useDeferredValue(answer);
  const isSearching = useDeferredValue(isFetching);
  const channels = useMatches(
    useCatalogStore((state) => state.channels),
    shownText,
    MAX_CHANNELS,
  );
  const movies = useMatches(
    useCatalogStore((state) => state.movies),
    shownText,
    MAX_TITLES,
  );
  const series = useMatches(
    useCatalogStore((state) => state.series),
    shownText,
    MAX_TITLES,
  );
  const results = useMemo((): SearchResults => {
    const query = fold(shownText);
    return {
      ...shownAnswer,
      channels: mergeById(channels ?? [], shownAnswer.channels, query),
      movies: mergeById(movies ?? [], shownAnswer.movies, query),
      series: mergeById(series ?? [], shownAnswer.series, query),
    };
  }, [shownText, shownAnswer, channels, movies, series]);

  const isLongEnough = shownText.length >= LOCAL_MIN_CHARS;
  const isAnswered =
    shownText.length < SERVICE_MIN_CHARS ||
    (askedText === shownText && isSettled && shownAnswer === answer && !isSearching);
  return {
    text: shownText,
    results,
    isSearching: isSearching && isLongEnough,
    hasNoResults: isLongEnough && !!channels && !!movies && !!series && isAnswered && isEmpty(results),
  };
}

/** What the service is asked for: the text once it has rested, and nothing while it is too short. */
function useAskedText(text: string): string {
  const [asked, setAsked] = useState('');
  useEffect(() => {
    if (text.length < SERVICE_MIN_CHARS) return setAsked('');
    const timer = setTimeout(setAsked, DEBOUNCE_MS, text);
    return () => clearTimeout(timer);
  }, [text]);
  return asked;
}

function useServiceSearch(text: string) {
  const { language } = useTranslation().i18n;
  const showsAdult = useAdultVisible();
  const library = useLibrary();
  const { data, isFetching, isSuccess } = useQuery({
    queryKey: keys.search(text, language),
    queryFn: ({ signal }) => api.discovery.search(text, language, { signal }),
    staleTime: 30_000,
    enabled: text !== '',
  });
  const answer = useMemo(
    () => (data ? openAnswer(data, showsAdult, library) : NOTHING),
    [data, showsAdult, library],
  );
  useEffect(() => {
    if (!isEmpty(answer)) recordRecent(text);
  }, [answer, text]);
  return { answer, isFetching, isSettled: isSuccess };
}

/** The service knows nothing of the lock on this device. */
export function openAnswer(answer: SearchRes, showsAdult: boolean, library: Library): SearchResults {
  const isOpen = (item: Parameters<typeof isAdult>[0]) => showsAdult || !isAdult(item, library);
  return {
    ...NOTHING,
    ...answer,
    channels: answer.channels.filter(isOpen),
    movies: answer.movies.filter(isOpen),
    series: answer.series.filter(isOpen),
  };
}

type Findable = {
  id: string;
  name: string;
  playlistId: string;
  adult?: boolean;
  categoryExtId?: string | null;
};

/**
 * Null until the names are ready. Adult titles are never among these, not even unlocked: they come with the
 * service's answer.
 */
function useMatches<Item extends Findable>(items: readonly Item[], text: string, limit: number) {
  const names = useNames(items);
  const library = useLibrary();
  return useMemo(() => {
    if (text.length < LOCAL_MIN_CHARS) return [];
    const isOpen = (item: Item) => !isAdult(item, library);
    return names && firstMatches(items, names, fold(text), { limit, isOpen });
  }, [items, names, library, text, limit]);
}

function useNames(items: readonly { name: string }[]): readonly string[] | null {
  const [known, setKnown] = useState<{ items: typeof items; names: readonly string[] } | null>(null);
  useEffect(() => {
    let isWanted = true;
    void foldedNames(items).then((names) => isWanted && setKnown({ items, names }));
    return () => {
      isWanted = false;
    };
  }, [items]);
  return known?.items === items ? known.names : null;
}
