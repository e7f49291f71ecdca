import type { ShelfItem } from '@/api/contracts/home';
import { fetchHistory, useHistoryQuery } from '@/data/home/continueWatching';
import { useWatched } from '@/data/watched';
import { filmProgress, minutesLeft, resumeEntries, startOf } from './progress';
import type { OpenTitle } from './useTitle';

/** Where a film was left, and whether it was watched to its end. */
export function useFilmState({ names, own, copies }: OpenTitle) {
  const progressIn = (items: readonly ShelfItem[] | undefined) =>
    filmProgress(resumeEntries(items), names, own ? [own, ...copies] : copies);
  const progress = progressIn(useHistoryQuery().data);
  const canonicalRef = names[0]!;
  const { watchedRefs } = useWatched([canonicalRef]);
  return {
    canonicalRef,
    startSec: startOf(progress),
    /** Null when its length isn't known. */
    minutesLeft: progress && minutesLeft(progress),
    /** For playing it now: somebody may have gone on with it elsewhere a moment ago. */
    latestStartSec: async () => startOf(progressIn(await fetchHistory())),
    isWatched: watchedRefs.has(canonicalRef),
  };
}
