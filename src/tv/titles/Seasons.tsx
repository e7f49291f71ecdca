import { useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import type { EpisodeDto } from '@/api/contracts/catalog';
import type { TraktLook } from '@/data/links/traktLook';
import { WATCHED_PERCENT } from '@/data/titles/nextUp';
import type { Progress } from '@/data/titles/progress';
import type { SeriesState } from '@/data/titles/useSeriesState';
import { SpringView } from '@/native/focus/SpringView';
import { CardFace, type CardFaceProps } from '@/tv/ui/CardFace';
import { ChipRow } from '@/tv/ui/ChipRow';
import { railHeight } from '@/tv/ui/MediaRail';
import { Rail } from '@/tv/ui/Rail';
import { theme, tvMetrics } from '@/tv/ui/theme';
import { WatchedMark } from './WatchedMark';

type SeasonsProps = { state: SeriesState; look: TraktLook; onPlay: (episode: EpisodeDto) => void };

/** The choice of a season, and its episodes. Begins with the season to go on with, and stays there. */
export function Seasons({ state, look, onPlay }: SeasonsProps) {
  const { t } = useTranslation();
  const { seasons, episodes, universe, progress, isWatched, target } = state;
  const [chosen, setChosen] = useState(() =>
    target && !isWatched(target.episode) ? target.episode.season : seasons[0],
  );
  const season = seasons.includes(chosen ?? -1) ? chosen! : seasons[0]!;
  const inSeason = useMemo(() => episodes.filter((episode) => episode.season === season), [episodes, season]);
  const isSeen = (episode: EpisodeDto) =>
    isWatched(episode) || (progress.of(episode)?.percent ?? 0) >= WATCHED_PERCENT;
  const cards = inSeason.map((episode) => ({
    id: episode.id,
    ...cardOf(episode, progress.of(episode), t),
    mark: isSeen(episode) && <WatchedMark look={look} size={18} />,
  }));
  const isComplete = universe.filter((episode) => episode.season === season).every(isSeen);

  return (
    <View style={styles.seasons}>
      {seasons.length > 1 && (
        <ChipRow
          width={56}
          inset={tvMetrics.overscanX}
          items={seasons.map((number) => ({
            id: `${number}`,
            label: t('tv.series.seasonShort', { number }),
            selected: number === season,
          }))}
          onItemSelect={({ id }) => setChosen(Number(id))}
          testID="seasons"
        />
      )}
      <Rail
        key={season}
        title={t('tv.series.season', { number: season })}
        count={t('tv.detail.seasonWatchedProgress', {
          watched: inSeason.filter(isSeen).length,
          count: inSeason.length,
        })}
        mark={isComplete && <WatchedMark look={look} size={20} />}
        items={cards}
        inset={tvMetrics.overscanX}
        lineSize={tvMetrics.landscape.width + tvMetrics.landscape.gap}
        height={railHeight.landscape}
        drawItem={drawEpisode}
        onItemSelect={({ index }) => onPlay(inSeason[index]!)}
        testID="episodes"
      />
    </View>
  );
}

type EpisodeCard = Omit<CardFaceProps, 'focused' | 'shape'> & { id: string };

const drawEpisode = (card: EpisodeCard, focused: boolean) => (
  <SpringView scale={focused ? theme.focus.cardScale : 1} style={styles.card}>
    <CardFace {...card} shape="landscape" focused={focused} />
  </SpringView>
);

function cardOf(episode: EpisodeDto, begun: Progress | null, t: ReturnType<typeof useTranslation>['t']) {
  const { season, episode: number, title, stillUrl } = episode;
  const isOpen = !!begun && begun.percent > 0 && begun.percent < WATCHED_PERCENT && begun.durationSec > 0;
  return {
    title: title || t('tv.detail.epLabel', { s: season, e: number }),
    overlayLeft: t('tv.series.episode', { number }),
    overlayRight: isOpen ? `${Math.max(1, Math.round((begun.durationSec - begun.positionSec) / 60))}'` : null,
    progressPercent: begun?.percent,
    imageUrl: stillUrl,
  };
}

const styles = StyleSheet.create({
  seasons: { gap: theme.spacing.md },
  card: { alignSelf: 'flex-start', paddingVertical: theme.focus.ringWidth },
});
