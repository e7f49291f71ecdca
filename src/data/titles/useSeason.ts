import type { TFunction } from 'i18next';
import { useCallback, useMemo, useState } from 'react';
import type { EpisodeDto } from '@/api/contracts/catalog';
import type { Card } from '@/data/cards';
import { firstSeason, WATCHED_PERCENT } from './nextUp';
import { minutesLeft, type Progress } from './progress';
import type { SeriesState } from './useSeriesState';

/** One season at a time. Begins with the one to go on with, and stays at what was chosen. */
export function useSeason({ seasons, episodes, universe, progress, isWatched, target }: SeriesState) {
  const [chosen, choose] = useState<number | null>(null);
  const first = firstSeason(seasons)!;
  if (chosen === null && target) choose(isWatched(target.episode) ? first : target.episode.season);
  const season = seasons.includes(chosen ?? -1) ? chosen! : first;
  const inSeason = useMemo(() => episodes.filter((episode) => episode.season === season), [episodes, season]);
  const isSeen = useCallback(
    (episode: EpisodeDto) => isWatched(episode) || (progress.of(episode)?.percent ?? 0) >= WATCHED_PERCENT,
    [isWatched, progress],
  );
  /** Of which everything was watched. Those that the playlist lacks count as well. */
  const complete = useMemo(() => {
    const open = new Set(universe.filter((episode) => !isSeen(episode)).map((episode) => episode.season));
    return new Set(seasons.filter((number) => !open.has(number)));
  }, [universe, seasons, isSeen]);
  return { season, choose, episodes: inSeason, isSeen, complete };
}

/** With the minutes that are left of one that was begun. */
export function episodeCard(episode: EpisodeDto, begun: Progress | null, t: TFunction): Card {
  const { id, season, episode: number, title, stillUrl } = episode;
  const isOpen = !!begun && begun.percent > 0 && begun.percent < WATCHED_PERCENT;
  const minutes = isOpen ? minutesLeft(begun) : null;
  return {
    id,
    shape: 'landscape',
    title: title || t('tv.detail.epLabel', { s: season, e: number }),
    overlayLeft: t('tv.series.episode', { number }),
    overlayRight: minutes === null ? null : `${minutes}'`,
    progressPercent: begun?.percent,
    imageUrl: stillUrl,
  };
}
