import { useEffect, useState } from 'react';
import { useFollowsQuery } from '@/data/follows';
import { useHistoryQuery } from '@/data/home/continueWatching';

const PATIENCE_MS = 1000;

/**
 * Whether a page can open that begins at favorites or at what was watched last. What can't be had counts as
 * empty, also while it is asked for again, and so does what takes long: the library itself is there.
 */
export const useBeginningKnown = () => useKnownSoon([useFollowsQuery(), useHistoryQuery()]);

/** The same for a page that begins at favorites, whatever was watched. */
export const useFavoritesKnown = () => useKnownSoon([useFollowsQuery()]);

function useKnownSoon(answers: readonly { isFetched: boolean }[]): boolean {
  const isKnown = answers.every(({ isFetched }) => isFetched);
  const [isLate, setLate] = useState(false);
  useEffect(() => {
    const timer = setTimeout(setLate, PATIENCE_MS, true);
    return () => clearTimeout(timer);
  }, []);
  return isKnown || isLate;
}
