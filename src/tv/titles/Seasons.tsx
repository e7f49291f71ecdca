/*
 * Draws a row of chips to choose a season and a rail with the episodes of the chosen one. The
 * choice comes from useSeason: a chip passes its number to choose, and chips, heading, count and
 * cards follow from the season returned. The rail is keyed by season, so another season mounts a
 * new rail rather than reusing the old one with its state. A series with a single season gets no
 * chips.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import type { EpisodeDto } from '@/api/contracts/catalog';
import type { TraktLook } from '@/data/links/traktLook';
import { episodeCard, useSeason } from '@/data/titles/useSeason';
import type { SeriesState } from '@/data/titles/useSeriesState';
import { shownWhole } from '@/native/focus/scrollIntoSight';
import { ChipRow } from '@/tv/ui/ChipRow';
import { MediaRail } from '@/tv/ui/MediaRail';
import { theme, tvMetrics } from '@/tv/ui/theme';
import { WatchedMark } from './WatchedMark';

type SeasonsProps = { state: SeriesState; look: TraktLook; onPlay: (episode: EpisodeDto) => void };

/** The choice of a season, and its episodes. */
export function Seasons({ state, look, onPlay }: SeasonsProps) {
  const { t } = useTranslation();
  // Cards are mapped one to one from episodes, and a pressed card finds its episode by index, so
  // both must keep the same order. With 3 of 10 episodes seen, the count gets watched 3 and count
  // 10.
  const { season, choose, episodes, isSeen, complete } = useSeason(state);
  return (
    <View {...shownWhole} style={styles.seasons}>
      {state.seasons.length > 1 && (
        <ChipRow
          width={56}
          inset={tvMetrics.overscanX}
          items={state.seasons.map((number) => ({
            id: `${number}`,
            label: t('tv.series.seasonShort', { number }),
            selected: number === season,
          }))}
          onItemSelect={({ id }) => choose(Number(id))}
          testID="seasons"
        />
      )}
      <MediaRail
        key={season}
        title={t('tv.series.season', { number: season })}
        count={t('tv.detail.seasonWatchedProgress', {
          watched: episodes.filter(isSeen).length,
          count: episodes.length,
        })}
        mark={complete.has(season) && <WatchedMark look={look} size={20} />}
        items={episodes.map((episode) => ({
          ...episodeCard(episode, state.progress.of(episode), t),
          mark: isSeen(episode) && <WatchedMark look={look} size={18} />,
        }))}
        inset={tvMetrics.overscanX}
        onItemSelect={({ index }) => onPlay(episodes[index]!)}
        testID="episodes"
      />
    </View>
  );
}

const styles = StyleSheet.create({ seasons: { gap: theme.spacing.md } });
