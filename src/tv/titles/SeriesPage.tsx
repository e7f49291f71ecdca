/*
 * Puts together the page of a series from the shared title page and its own seasons. The hooks
 * build on one another: the title gives the copy, the copy gives the state of the episodes, and
 * that gives the target for the play button. Without a copy the page still stands, and the watch
 * subject carries an empty copy with the tmdbId.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { SeriesCardDto } from '@/api/contracts/catalog';
import { useLibrary } from '@/data/catalog/catalogStore';
import { useTraktLook } from '@/data/links/traktLook';
import type { TitleStub } from '@/data/titles/titleStub';
import { NO_COPY, useSeriesCopy, useSeriesState } from '@/data/titles/useSeriesState';
import { useTitle } from '@/data/titles/useTitle';
import { useEpisodePlay } from '@/playback/useTitlePlay';
import { text, theme, tvMetrics } from '@/tv/ui/theme';
import { Seasons } from './Seasons';
import { TitleMissing } from './TitleMissing';
import { TitlePage } from './TitlePage';

/** A series: its seasons, and the episode to go on with. */
export function SeriesPage({ series }: { series: SeriesCardDto | TitleStub }) {
  const { t } = useTranslation();
  const about = useTitle('series', series, useLibrary());
  const { detail, name, title } = about;
  const { tmdbId } = series;
  const copy = useSeriesCopy(about);
  const state = useSeriesState(copy, tmdbId, detail?.seasons);
  const { episodes, seasons, target, isAllWatched } = state;
  const look = useTraktLook(tmdbId);

  const { start, noteKey } = useEpisodePlay(name, copy, episodes);
  // Undefined without a target. A startSec of 0 reads as play and one of 754 as resume. The parts
  // are joined with a dot further down.
  const playLabel = target && [
    t(target.startSec > 0 ? 'tv.detail.resume' : 'tv.detail.play'),
    t('tv.detail.epLabel', { s: target.episode.season, e: target.episode.episode }),
  ];
  // While the episodes load, a null start keeps the button in place, and a press on it is
  // remembered by TitleActions.
  const waitingPlay = state.isLoading ? { label: t('tv.detail.play'), start: null } : null;

  // The || also skips a count of 0: an empty list in the detail with 3 seasons in the state gives
  // 3. If both are 0, the fact is left out.
  const seasonCount = detail?.seasons?.length || seasons.length;
  return (
    <TitlePage
      about={about}
      lastFact={seasonCount > 0 && t('tv.detail.seasonsCount', { count: seasonCount })}
      isWatched={isAllWatched}
      subject={{ kind: 'series', title, copy: copy ?? { ...NO_COPY, tmdbId } }}
      play={playLabel ? { label: playLabel.join(' · '), start: () => start(target.episode) } : waitingPlay}
      noteKey={noteKey}
    >
      <View style={styles.episodes}>
        <TitleMissing answer={state.answer} />
        {state.isLoading && <Text style={styles.note}>{t('tv.series.loadingEpisodes')}</Text>}
        {state.isEmpty && <Text style={styles.note}>{t('tv.detail.noEpisodes')}</Text>}
        {copy && episodes.length > 0 && !state.isLoading && (
          <Seasons key={`${copy.playlistId} ${copy.seriesId}`} state={state} look={look} onPlay={start} />
        )}
      </View>
    </TitlePage>
  );
}

const styles = StyleSheet.create({
  episodes: { marginBottom: theme.spacing.sm },
  note: { ...text.small, marginLeft: tvMetrics.overscanX, marginBottom: theme.spacing.md },
});
