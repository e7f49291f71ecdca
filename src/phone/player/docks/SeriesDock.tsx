/*
 * Shows two tabs below a playing series: its episodes, or details of the one that plays. The
 * playing episode is found by comparing references, and both tabs build on that result. On the
 * episodes tab, episodes at hand come before the spinner, the error and the empty text, so a list
 * that is there stays up whatever else the query reports.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, StyleSheet, Text } from 'react-native';
import type { EpisodeDto } from '@/api/contracts/catalog';
import { episodeRef } from '@/api/contracts/refs';
import { useEpisodes } from '@/data/titles/episodes';
import { FailedState } from '@/phone/ui/EmptyState';
import { colors, space, text } from '@/phone/ui/theme';
import { currentItem } from '@/playback/playerState';
import type { SeriesRef } from '@/playback/request';
import { usePlaying } from '@/playback/usePlaying';
import { SeasonEpisodes } from './SeasonEpisodes';
import { Tabs } from './Tabs';
import { TitleDetails } from './TitleDetails';

/** The other episodes, and what this one is about. */
export function SeriesDock({ series }: { series: SeriesRef }) {
  const { t } = useTranslation();
  const [tab, setTab] = useState<'episodes' | 'details'>('episodes');
  const playingRef = usePlaying((state) => currentItem(state)?.canonicalRef);
  const answer = useEpisodes(series);
  const { data: episodes = NONE } = answer;
  // Built from the series and the episode, to be compared as it is with the canonicalRef of the
  // current item.
  const refOf = (episode: EpisodeDto) =>
    episodeRef({ tmdbId: series.tmdbId, itemId: series.seriesId }, episode);
  // Undefined until the episodes have come, or when none matches. The details then show the
  // series' name without fact, overview or picture, and the list opens at its first season.
  const playing = episodes.find((episode) => refOf(episode) === playingRef);
  // With as const the ids keep their literal types, so Tabs hands setTab exactly the two values it
  // accepts.
  const tabs = [
    { id: 'episodes', label: t('m.player.episodes') },
    { id: 'details', label: t('m.player.details') },
  ] as const;
  return (
    <>
      <Tabs tabs={tabs} shownId={tab} onChange={setTab} />
      {tab === 'details' ? (
        <TitleDetails
          canonicalRef={playingRef}
          title={series.name}
          fact={playing && t('m.player.episodeLabel', { s: playing.season, e: playing.episode })}
          overview={playing?.overview}
          stillUrl={playing?.stillUrl}
        />
      ) : episodes.length > 0 ? (
        <SeasonEpisodes episodes={episodes} playing={playing} />
      ) : answer.isPending ? (
        <ActivityIndicator size="large" color={colors.accent} style={styles.waiting} />
      ) : answer.error ? (
        <FailedState title={t('m.series.episodesError')} error={answer.error} onRetry={answer.refetch} />
      ) : (
        <Text style={styles.empty}>{t('m.series.noEpisodes')}</Text>
      )}
    </>
  );
}

const NONE: readonly EpisodeDto[] = [];

const styles = StyleSheet.create({
  waiting: { flex: 1 },
  empty: { ...text.body, padding: space.xl, color: colors.textSecondary, textAlign: 'center' },
});
