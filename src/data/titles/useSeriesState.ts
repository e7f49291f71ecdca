import { useMemo } from 'react';
import type { EpisodeDto } from '@/api/contracts/catalog';
import type { TitleDetailDto } from '@/api/contracts/titles';
import { useHistoryQuery } from '@/data/home/continueWatching';
import { useEpisodes } from '@/data/titles/episodes';
import { episodeUniverse } from '@/data/titles/episodeUniverse';
import { resumeEntries, type SeriesCopy, seriesProgress, seriesTarget } from '@/data/titles/progress';
import { episodeRefOf } from '@/data/titles/watchSubject';
import { useWatched } from '@/data/watched';
import type { OpenTitle } from './useTitle';

const NO_EPISODES: readonly EpisodeDto[] = [];
const NO_SEASONS: NonNullable<TitleDetailDto['seasons']> = [];
/** A title that no playlist holds can be marked all the same. */
export const NO_COPY: SeriesCopy = { playlistId: '', seriesId: '', tmdbId: null };

export type SeriesState = ReturnType<typeof useSeriesState>;

/** The copy that a series is shown in; null while no playlist has it. */
export function useSeriesCopy({ shown, card: { tmdbId } }: OpenTitle): SeriesCopy | null {
  const { playlistId, itemId: seriesId } = shown ?? {};
  const adult = !!shown?.adult;
  return useMemo(
    () => (playlistId && seriesId ? { playlistId, seriesId, tmdbId, adult } : null),
    [playlistId, seriesId, tmdbId, adult],
  );
}

/** The episodes of a copy, what was watched of them, and what comes next. Without one, what was watched elsewhere. */
export function useSeriesState(copy: SeriesCopy | null, tmdbId: number | null, aired = NO_SEASONS) {
  const query = useEpisodes(copy);
  const episodes = query.data ?? NO_EPISODES;
  const { playlistId, seriesId } = copy ?? NO_COPY;
  const universe = useMemo(
    () => episodeUniverse(episodes, aired, tmdbId ?? seriesId),
    [episodes, aired, tmdbId, seriesId],
  );
  const refs = useMemo(
    () => universe.map((episode) => episodeRefOf({ playlistId, seriesId, tmdbId }, episode)),
    [universe, playlistId, seriesId, tmdbId],
  );
  const marks = useWatched(refs);
  const history = useHistoryQuery();
  const entries = useMemo(() => resumeEntries(history.data), [history.data]);
  // Until both are known, Play would name one episode and then another.
  const isSettled = !marks.loading && history.isFetched;
  const { watchedRefs } = marks;
  const derived = useMemo(() => {
    const series = { playlistId, seriesId, tmdbId };
    const progress = seriesProgress(entries, series, episodes);
    const isWatched = (episode: EpisodeDto) => watchedRefs.has(episodeRefOf(series, episode));
    return {
      progress,
      isWatched,
      target: isSettled ? seriesTarget(episodes, progress, isWatched) : null,
      isAllWatched: isSettled && universe.length > 0 && universe.every(isWatched),
    };
  }, [entries, episodes, universe, watchedRefs, isSettled, playlistId, seriesId, tmdbId]);
  const seasons = useMemo(() => [...new Set(episodes.map(({ season }) => season))], [episodes]);
  return {
    ...derived,
    episodes,
    universe,
    seasons,
    isLoading: copy !== null && (query.isLoading || (episodes.length > 0 && !isSettled)),
    isEmpty: query.isSuccess && episodes.length === 0,
    answer: query,
  };
}
