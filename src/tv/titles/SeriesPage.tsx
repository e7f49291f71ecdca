import { useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { EpisodeDto, SeriesCardDto } from '@/api/contracts/catalog';
import { namesOfTitle, tmdbRef } from '@/api/contracts/refs';
import type { SourceDto } from '@/api/contracts/titles';
import { upgradeTmdbSize } from '@/data/images/images';
import { useTraktLook } from '@/data/links/traktLook';
import { pickBestCopy } from '@/data/streams/quality';
import { startOf } from '@/data/titles/progress';
import { useTitleQuery } from '@/data/titles/titleDetails';
import { titleNameOf } from '@/data/titles/titleName';
import type { TitleStub } from '@/data/titles/titleStub';
import { trailersOf } from '@/data/titles/trailers';
import { fetchEpisodeQueue } from '@/playback/episodeQueue';
import { launch } from '@/tv/shell/launch';
import { openPage, startPlayback } from '@/tv/shell/shell';
import { buildMetaChips } from '@/tv/ui/MetaRow';
import { text, theme, tvMetrics } from '@/tv/ui/theme';
import { PeopleRails } from './PeopleRails';
import { Seasons } from './Seasons';
import { SourceLine } from './SourceLine';
import { TitleActions } from './TitleActions';
import { TitleFrame } from './TitleFrame';
import { TitleMissing } from './TitleMissing';
import { TitlePanels } from './TitlePanels';
import { TrailersRail } from './TrailersRail';
import { useCopies } from './useCopies';
import { NO_COPY, useSeriesState } from './useSeriesState';
import { useTitlePanel } from './useTitlePanel';
import { WatchedMark } from './WatchedMark';

/** A series: its seasons, and the episode to go on with. */
export function SeriesPage({ series }: { series: SeriesCardDto | TitleStub }) {
  const { t } = useTranslation();
  const listed = 'playlistId' in series ? series : null;
  const { tmdbId } = series;
  const facts = useTitleQuery(tmdbId === null ? null : { kind: 'series', tmdbId });
  const detail = facts.data;
  const { copies, own } = useCopies(detail, listed);
  const [picked, setPicked] = useState<SourceDto | null>(null);
  const shown = picked ?? own ?? pickBestCopy(copies);
  const { panel, setPanel, closePanel, firstButton } = useTitlePanel();
  const [noteKey, setNoteKey] = useState<string | null>(null);

  const { playlistId, itemId: seriesId } = shown ?? {};
  const copy = useMemo(
    () => (playlistId && seriesId ? { playlistId, seriesId, tmdbId } : null),
    [playlistId, seriesId, tmdbId],
  );
  const state = useSeriesState(copy, detail?.seasons);
  const { episodes, seasons, progress, target, isAllWatched } = state;
  const look = useTraktLook(tmdbId);

  const name = 'name' in series ? titleNameOf(series) : series.title;
  const title = detail?.title ?? name;
  const names = listed ? namesOfTitle(listed) : [tmdbRef(series.tmdbId!)];
  const play = (episode: EpisodeDto, startPositionSec: number) =>
    copy &&
    void launch(
      () => fetchEpisodeQueue({ ...copy, name }, ({ id }) => id === episode.id).catch(() => null),
      (found) => {
        setNoteKey(found ? null : 'tv.detail.noSource');
        const item = found?.queue[found.queueIndex];
        if (item) startPlayback({ type: 'vod', ...item, ...found, startPositionSec });
      },
    );
  const playLabel = target && [
    t(target.startSec > 0 ? 'tv.detail.resume' : 'tv.detail.play'),
    t('tv.detail.epLabel', { s: target.episode.season, e: target.episode.episode }),
  ];

  const trailers = trailersOf(detail);
  const seasonCount = detail?.seasons?.length || seasons.length;
  const chips = buildMetaChips({
    rating: detail?.rating ?? series.rating,
    year: detail?.year ?? series.year,
    quality: { name: shown?.itemName ?? name },
    genres: detail?.genres ?? ('genres' in series ? series.genres : null),
    maxGenres: 3,
  });
  return (
    <>
      <TitleFrame
        title={title}
        originalTitle={detail?.originalTitle}
        mark={isAllWatched && <WatchedMark look={look} size={25} />}
        art={upgradeTmdbSize(detail?.backdropUrl ?? series.backdropUrl ?? series.posterUrl)}
        isPoster={!detail?.backdropUrl && !series.backdropUrl}
        facts={
          seasonCount > 0 ? [...chips, { label: t('tv.detail.seasonsCount', { count: seasonCount }) }] : chips
        }
        overview={detail?.overview ?? listed?.overview}
        notes={[
          tmdbId === null && t('tv.detail.unmatched'),
          !listed && detail && copies.length === 0 && t('tv.detail.notInPlaylist'),
          noteKey && t(noteKey),
        ]}
        actions={
          <>
            {shown && (
              <SourceLine source={shown} count={copies.length} onChange={() => setPanel('sources')} />
            )}
            <TitleActions
              ref={firstButton}
              play={
                playLabel && {
                  label: playLabel.join(' · '),
                  start: () => play(target.episode, target.startSec),
                }
              }
              watched={{
                isWatched: isAllWatched,
                look,
                manage: () =>
                  openPage('watchState', {
                    subject: { kind: 'series', title: name, copy: copy ?? { ...NO_COPY, tmdbId } },
                  }),
              }}
              favorite={{ entityType: 'series', entityRef: names[0]!, names, label: name }}
            />
          </>
        }
      >
        {!listed && <TitleMissing answer={facts} />}
        <TitleMissing answer={state.answer} />
        {state.isLoading && <Text style={styles.note}>{t('tv.series.loadingEpisodes')}</Text>}
        {state.isEmpty && <Text style={styles.note}>{t('tv.detail.noEpisodes')}</Text>}
        {copy && episodes.length > 0 && !state.isLoading && (
          <Seasons
            key={`${copy.playlistId} ${copy.seriesId}`}
            state={state}
            look={look}
            onPlay={(episode) => play(episode, startOf(progress.of(episode)))}
          />
        )}
        <View style={styles.rails}>
          <TrailersRail trailers={trailers} fallbackTitle={title} onOpen={setPanel} />
          <PeopleRails detail={detail} />
        </View>
      </TitleFrame>
      <TitlePanels
        panel={panel}
        title={title}
        copies={copies}
        shown={shown}
        onPick={(source) => {
          setPicked(source);
          closePanel();
        }}
        onClose={closePanel}
      />
    </>
  );
}

const styles = StyleSheet.create({
  note: { ...text.small, marginLeft: tvMetrics.overscanX, marginBottom: theme.spacing.md },
  rails: { marginTop: theme.spacing.sm },
});
