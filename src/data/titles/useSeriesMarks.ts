/*
 * Joins the episodes of a series' playlist with the seasons that the service lists, gives each the
 * mark that is sent for it, and reads and writes those marks through useWatched. The refs, the
 * seasons and the season filter all derive from this one list, and the canonical ref ties an
 * episode to its watched and busy state.
 */
import { useMemo, useState } from 'react';
import type { EpisodeDto } from '@/api/contracts/catalog';
import type { WatchedItem } from '@/api/contracts/integrations';
import { useWatched } from '@/data/watched';
import { useEpisodes } from './episodes';
import { episodeUniverse } from './episodeUniverse';
import { firstSeason } from './nextUp';
import type { SeriesCopy } from './progress';
import { useTitleDetail } from './titleDetails';
import { watchedEpisode } from './watchSubject';

export type MarkableEpisode = { id: string; episode: EpisodeDto; mark: WatchedItem };

/** What can be marked of a series, also episodes that its playlist lacks, with one season chosen. */
export function useSeriesMarks(copy: SeriesCopy) {
  const detail = useTitleDetail(copy.tmdbId === null ? null : { kind: 'series', tmdbId: copy.tmdbId });
  const query = useEpisodes(copy.playlistId ? copy : null);
  // `copy` counts by identity here: a caller that builds a new one on each render has the items,
  // refs and seasons built anew each time.
  const items = useMemo(
    () =>
      episodeUniverse(query.data ?? [], detail?.seasons ?? [], copy.tmdbId ?? copy.seriesId).map(
        (episode): MarkableEpisode => {
          const mark = watchedEpisode(copy, episode);
          return { id: mark.canonicalRef, episode, mark };
        },
      ),
    [query.data, detail, copy],
  );
  const refs = useMemo(() => items.map(({ mark }) => mark.canonicalRef), [items]);
  const { watchedRefs, busyRefs, loading, toggle, setMany } = useWatched(refs);
  // A Set keeps the order of first sight: episodes of seasons 2, 2 and 1 give [2, 1].
  const seasons = useMemo(() => [...new Set(items.map(({ episode }) => episode.season))], [items]);
  const [chosen, choose] = useState<number | null>(null);
  const isMarked = ({ mark }: MarkableEpisode) => watchedRefs.has(mark.canonicalRef);
  const isBusy = ({ mark }: MarkableEpisode) => busyRefs.has(mark.canonicalRef);
  return {
    query,
    isLoading: query.isLoading || loading,
    items,
    seasons,
    /** None while there is nothing to mark. */
    season: chosen ?? firstSeason(seasons),
    choose,
    inSeason: (season: number) => items.filter(({ episode }) => episode.season === season),
    isMarked,
    isBusy,
    /** Like the watched marks themselves, these fail with the service's error. */
    toggle: ({ mark }: MarkableEpisode) => toggle(mark),
    // A whole season may be passed, since setMany leaves out what is being written and, when
    // `watched` is true, what is marked already: of ten episodes with four marked, six are sent.
    markAll: (some: readonly MarkableEpisode[], watched: boolean) =>
      setMany(
        some.map(({ mark }) => mark),
        watched,
      ),
  };
}
