/*
 * Gathers a series' data and lays it out in `TitlePage`, with the season choice as its children
 * and the episodes drawn through `drawEpisode`. The hooks run in a chain: the title leads to the
 * copy, the copy to the state of all its episodes, and that state to the chosen season. The main
 * button and the rows start episodes through the same `play`.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { SeriesCardDto } from '@/api/contracts/catalog';
import { useSteady } from '@/app/useSteady';
import { useTraktLook } from '@/data/links/traktLook';
import { usePhoneLibrary } from '@/data/phoneLists';
import type { TitleStub } from '@/data/titles/titleStub';
import { useSeason } from '@/data/titles/useSeason';
import { NO_COPY, useSeriesCopy, useSeriesState } from '@/data/titles/useSeriesState';
import { useTitle } from '@/data/titles/useTitle';
import { space, text } from '@/phone/ui/theme';
import { useEpisodePlay } from '@/playback/useTitlePlay';
import { EpisodeRow } from './EpisodeRow';
import { SeasonChips } from './SeasonChips';
import { TitleMissing } from './TitleMissing';
import { TitlePage } from './TitlePage';

/** A series: the episode to go on with, and all others by season. */
export function SeriesPage({ series }: { series: SeriesCardDto | TitleStub }) {
  const { t } = useTranslation();
  const { tmdbId } = series;
  const about = useTitle('series', series, usePhoneLibrary());
  const { detail, isMissing, name, title } = about;
  // May be absent. The section of episodes is then left out, and the subject falls back to
  // `NO_COPY` with the series' `tmdbId`.
  const copy = useSeriesCopy(about);
  const state = useSeriesState(copy, tmdbId, detail?.seasons);
  // `seasons`, `target` and `progress` span the whole series, while `episodes` from `useSeason`
  // are those of the chosen season only. The count in the heading is therefore per season.
  const { seasons, target, progress } = state;
  const { season, choose, episodes, isSeen, complete } = useSeason(state);
  const look = useTraktLook(tmdbId);
  // `preparedId` is the id of the episode about to play. It is compared with the target for the
  // main button and with each row's episode, so both can show as busy at once.
  const { start, preparedId, noteKey } = useEpisodePlay(name, copy, state.episodes);

  // Goes to each memoised `EpisodeRow` as `onPlay`. A function that was new at every render would
  // draw all rows again.
  const play = useSteady(start);

  // Without a target this is empty: the label is then the plain one for playing, and `start` is
  // empty too, so the button waits. With season 2, episode 5 stopped at 300 seconds, it is the
  // resume text followed by the label of that episode.
  const next = target && [
    t(target.startSec > 0 ? 'tv.detail.resume' : 'tv.detail.play'),
    t('tv.detail.epLabel', { s: target.episode.season, e: target.episode.episode }),
  ];
  // `||` lets an empty list in the detail fall back as well. If the detail knows 5 seasons and the
  // lists have 2, it says 5; without a detail it says 2, and at 0 the entry is dropped.
  const seasonCount = detail?.seasons?.length || seasons.length;
  return (
    <TitlePage
      about={about}
      lengths={[
        seasonCount > 0 && t('tv.detail.seasonsCount', { count: seasonCount }),
        // Of what a source knows, the lists often have a part only.
        tmdbId === null &&
          state.episodes.length > 0 &&
          t('tv.series.episodesCount', { count: state.episodes.length }),
      ]}
      isWatched={state.isAllWatched}
      subject={{ kind: 'series', title, copy: copy ?? { ...NO_COPY, tmdbId } }}
      play={
        isMissing
          ? null
          : {
              label: next ? next.join(' · ') : t('tv.detail.play'),
              start: target && (() => play(target.episode)),
              isBusy: !!target && preparedId === target.episode.id,
            }
      }
      noteKey={noteKey}
      episodes={state.isLoading ? null : episodes}
      drawEpisode={(episode) => (
        <EpisodeRow
          episode={episode}
          progress={progress.of(episode)}
          isSeen={isSeen(episode)}
          look={look}
          isPrepared={preparedId === episode.id}
          onPlay={play}
        />
      )}
    >
      {copy && (
        <View style={styles.episodes}>
          <View style={styles.heading}>
            <Text role="heading" style={text.section}>
              {t('tv.detail.episodes')}
            </Text>
            {episodes.length > 0 && (
              <Text style={text.small}>
                {t('tv.detail.seasonWatchedProgress', {
                  watched: episodes.filter(isSeen).length,
                  count: episodes.length,
                })}
              </Text>
            )}
          </View>
          <TitleMissing answer={state.answer} failure="m.series.episodesError" />
          {state.answer.isLoading && <Text style={styles.note}>{t('tv.series.loadingEpisodes')}</Text>}
          {state.isEmpty && <Text style={styles.note}>{t('tv.detail.noEpisodes')}</Text>}
          {seasons.length > 1 && !state.isLoading && (
            <SeasonChips
              seasons={seasons}
              season={season}
              isComplete={(number) => complete.has(number)}
              look={look}
              onChoose={choose}
            />
          )}
        </View>
      )}
    </TitlePage>
  );
}

/**
 * The section has no side margin of its own. Heading and notes set theirs, and the chips are left
 * to bring their own.
 */
const styles = StyleSheet.create({
  episodes: { marginTop: space.lg },
  heading: { flexDirection: 'row', alignItems: 'baseline', gap: space.sm, marginHorizontal: space.md },
  note: { ...text.small, marginTop: space.sm, marginHorizontal: space.md },
});
