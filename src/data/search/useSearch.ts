import { useQuery } from '@tanstack/react-query';
import { useDeferredValue, useEffect, useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { api } from '@/api/api';
import type { SearchRes } from '@/api/contracts/search';
import { keys } from '@/app/queryKeys';
import { isAdult } from '@/data/adult';
import type { CatalogSnapshot, Library } from '@/data/catalog/catalogIndexes';
import { foldedNames } from './foldedNames';
import { recordRecent } from './recentSearches';
import { firstMatches, fold, mergeById } from './relevance';

const LOCAL_MIN_CHARS = 2;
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

export type SearchRules = {
  /** What is searched with every letter. */
  atHand: Pick<CatalogSnapshot, 'channels' | 'movies' | 'series'>;
  /** Where hits are looked up. */
  library: Library;
  showsAdult: boolean;
  /** The service is asked from so many letters on, once the typing has rested for as long. */
  asking: { minChars: number; restMs: number };
};

/**
 * Searches what is at hand with every letter, and the service once the user pauses. All of it follows the
 * typing with low priority: a letter never waits for its results.
 */
export function useSearch(typed: string, { atHand, library, showsAdult, asking }: SearchRules) {
  const text = typed.trim();
  const shownText = useDeferredValue(text);
  const askedText = useAskedText(text, asking);
  const { answer, isFetching, isSettled, ...service } = useServiceSearch(askedText, showsAdult, library);
  const shownAnswer = useDeferredValue(answer);
  const isSearching = useDeferredValue(isFetching);
  const channels = useMatches(atHand.channels, library, shownText, MAX_CHANNELS);
  const movies = useMatches(atHand.movies, library, shownText, MAX_TITLES);
  const series = useMatches(atHand.series, library, shownText, MAX_TITLES);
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
    shownText.length < asking.minChars ||
    (askedText === shownText && isSettled && shownAnswer === answer && !isSearching);
  return {
    text: shownText,
    results,
    isSearching: isSearching && isLongEnough,
    /** Why the service didn't answer; what is at hand was searched all the same. */
    error: isLongEnough && !isFetching ? service.error : null,
    askAgain: service.refetch,
    hasNoResults: isLongEnough && !!channels && !!movies && !!series && isAnswered && isEmpty(results),
  };
}

/** What the service is asked for: the text once it has rested, and nothing while it is too short. */
function useAskedText(text: string, { minChars, restMs }: SearchRules['asking']): string {
  const [asked, setAsked] = useState('');
  useEffect(() => {
    if (text.length < minChars) return setAsked('');
    const timer = setTimeout(setAsked, restMs, text);
    return () => clearTimeout(timer);
  }, [text, minChars, restMs]);
  return asked;
}

function useServiceSearch(text: string, showsAdult: boolean, library: Library) {
  const { language } = useTranslation().i18n;
  const { data, isFetching, isSuccess, error, refetch } = useQuery({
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
  return { answer, isFetching, isSettled: isSuccess, error, refetch };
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
function useMatches<Item extends Findable>(
  items: readonly Item[],
  library: Library,
  text: string,
  limit: number,
) {
  const names = useNames(items);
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
