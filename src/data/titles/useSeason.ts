import type { TFunction } from 'i18next';
import { useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { EpisodeDto } from '@/api/contracts/catalog';
import type { Card } from '@/data/cards';
import { WATCHED_PERCENT } from './nextUp';
import type { Progress } from './progress';
import type { SeriesState } from './useSeriesState';

/** One season at a time. Begins with the one to go on with, and stays at what was chosen. */
export function useSeason({ seasons, episodes, universe, progress, isWatched, target }: SeriesState) {
  const { t } = useTranslation();
  const [chosen, choose] = useState(() =>
    target && !isWatched(target.episode) ? target.episode.season : seasons[0],
  );
  const season = seasons.includes(chosen ?? -1) ? chosen! : seasons[0]!;
  const inSeason = useMemo(() => episodes.filter((episode) => episode.season === season), [episodes, season]);
  const isSeen = (episode: EpisodeDto) =>
    isWatched(episode) || (progress.of(episode)?.percent ?? 0) >= WATCHED_PERCENT;
  return {
    season,
    choose,
    episodes: inSeason,
    cards: inSeason.map((episode) => ({
      ...episodeCard(episode, progress.of(episode), t),
      isSeen: isSeen(episode),
    })),
    /** Those that the playlist lacks count as well. */
    isComplete: universe.filter((episode) => episode.season === season).every(isSeen),
  };
}

/** With the minutes that are left of one that was begun. */
function episodeCard(episode: EpisodeDto, begun: Progress | null, t: TFunction): Card {
  const { id, season, episode: number, title, stillUrl } = episode;
  const isOpen = !!begun && begun.percent > 0 && begun.percent < WATCHED_PERCENT && begun.durationSec > 0;
  return {
    id,
    shape: 'landscape',
    title: title || t('tv.detail.epLabel', { s: season, e: number }),
    overlayLeft: t('tv.series.episode', { number }),
    overlayRight: isOpen ? `${Math.max(1, Math.round((begun.durationSec - begun.positionSec) / 60))}'` : null,
    progressPercent: begun?.percent,
    imageUrl: stillUrl,
  };
}
