import type { ShelfItem } from '@/api/contracts/home';
import { fetchHistory, useHistoryQuery } from '@/data/home/continueWatching';
import { useWatched } from '@/data/watched';
import { filmProgress, resumeEntries, startOf } from './progress';
import type { OpenTitle } from './useTitle';

/** Where a film was left, and whether it was watched to its end. */
export function useFilmState({ names, own, copies }: OpenTitle) {
  const placeIn = (items: readonly ShelfItem[] | undefined) =>
    startOf(filmProgress(resumeEntries(items), names, own ? [own, ...copies] : copies));
  const canonicalRef = names[0]!;
  const { watchedRefs } = useWatched([canonicalRef]);
  return {
    canonicalRef,
    startSec: placeIn(useHistoryQuery().data),
    /** For playing it now: somebody may have gone on with it elsewhere a moment ago. */
    latestStartSec: async () => placeIn(await fetchHistory()),
    isWatched: watchedRefs.has(canonicalRef),
  };
}
