import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { MovieCardDto } from '@/api/contracts/catalog';
import { namesOfTitle, tmdbRef } from '@/api/contracts/refs';
import type { SourceDto, TitleDetailDto } from '@/api/contracts/titles';
import { fetchHistory, useHistoryQuery } from '@/data/home/continueWatching';
import { upgradeTmdbSize } from '@/data/images/images';
import { useTraktLook } from '@/data/links/traktLook';
import { pickBestCopy } from '@/data/streams/quality';
import { filmProgress, resumeEntries, startOf } from '@/data/titles/progress';
import { useTitleQuery } from '@/data/titles/titleDetails';
import { titleNameOf } from '@/data/titles/titleName';
import type { TitleStub } from '@/data/titles/titleStub';
import { trailersOf } from '@/data/titles/trailers';
import { useWatched } from '@/data/watched';
import { filmPlayback } from '@/playback/filmPlayback';
import { launch } from '@/tv/shell/launch';
import { openPage, startPlayback } from '@/tv/shell/shell';
import { buildMetaChips } from '@/tv/ui/MetaRow';
import { CollectionRail } from './CollectionRail';
import { PeopleRails } from './PeopleRails';
import { SourceLine } from './SourceLine';
import { TitleActions } from './TitleActions';
import { TitleFrame } from './TitleFrame';
import { TitleMissing } from './TitleMissing';
import { TitlePanels } from './TitlePanels';
import { TrailersRail } from './TrailersRail';
import { useCopies } from './useCopies';
import { useTitlePanel } from './useTitlePanel';
import { WatchedMark } from './WatchedMark';

/** A film: what it is, in which copies the user has it, and where they stopped. */
export function FilmPage({ film }: { film: MovieCardDto | TitleStub }) {
  const { t } = useTranslation();
  const listed = 'playlistId' in film ? film : null;
  const { tmdbId } = film;
  const facts = useTitleQuery(tmdbId === null ? null : { kind: 'movie', tmdbId });
  const detail = facts.data;
  const { copies, own } = useCopies(detail, listed);
  const [picked, setPicked] = useState<SourceDto | null>(null);
  const shown = picked ?? own ?? pickBestCopy(copies);
  const { panel, setPanel, closePanel, firstButton } = useTitlePanel();
  const [noteKey, setNoteKey] = useState<string | null>(null);

  const title = detail?.title ?? nameOf(film);
  const names = listed ? namesOfTitle(listed) : [tmdbRef(film.tmdbId!)];
  const placeIn = (items: Parameters<typeof resumeEntries>[0]) =>
    startOf(filmProgress(resumeEntries(items), names, own ? [own, ...copies] : copies));
  const startSec = placeIn(useHistoryQuery().data);
  const { watchedRefs } = useWatched([names[0]!]);
  const isWatched = watchedRefs.has(names[0]!);
  const look = useTraktLook(tmdbId);

  const play = (copy: SourceDto) =>
    void launch(
      async () => {
        const [items, playback] = await Promise.all([
          fetchHistory(),
          filmPlayback({ ...copy, tmdbId, title }).catch(() => null),
        ]);
        return playback && { ...playback, startPositionSec: placeIn(items) };
      },
      (playback) => {
        setNoteKey(playback ? null : 'tv.detail.noSource');
        if (playback) startPlayback(playback);
      },
    );

  const trailers = trailersOf(detail);
  return (
    <>
      <TitleFrame
        title={title}
        originalTitle={detail?.originalTitle}
        mark={isWatched && <WatchedMark look={look} size={25} />}
        art={upgradeTmdbSize(detail?.backdropUrl ?? film.backdropUrl ?? film.posterUrl)}
        isPoster={!detail?.backdropUrl && !film.backdropUrl}
        facts={factsOf(film, detail, shown, t)}
        credits={
          detail?.directors.length ? t('tv.detail.directors', { names: detail.directors.join(', ') }) : null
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
                shown && {
                  label: t(startSec > 0 ? 'tv.detail.resume' : 'tv.detail.play'),
                  start: () => play(shown),
                }
              }
              onTrailer={trailers[0] && (() => setPanel(trailers[0]!))}
              watched={{
                isWatched,
                look,
                manage: () =>
                  openPage('watchState', {
                    subject: { kind: 'movie', title: nameOf(film), canonicalRef: names[0]!, tmdbId },
                  }),
              }}
              favorite={{ entityType: 'movie', entityRef: names[0]!, names, label: nameOf(film) }}
            />
          </>
        }
      >
        {!listed && <TitleMissing answer={facts} />}
        {trailers.length > 1 && <TrailersRail trailers={trailers} fallbackTitle={title} onOpen={setPanel} />}
        <PeopleRails detail={detail} />
        <CollectionRail collection={detail?.collection} />
      </TitleFrame>
      <TitlePanels
        panel={panel}
        title={title}
        copies={copies}
        shown={shown}
        onPick={(copy) => {
          setPicked(copy);
          setPanel(null);
        }}
        onClose={closePanel}
      />
    </>
  );
}

const nameOf = (film: MovieCardDto | TitleStub) => ('name' in film ? titleNameOf(film) : film.title);

function factsOf(
  film: MovieCardDto | TitleStub,
  detail: TitleDetailDto | undefined,
  shown: SourceDto | null,
  t: ReturnType<typeof useTranslation>['t'],
) {
  const chips = buildMetaChips({
    rating: detail?.rating ?? film.rating,
    year: detail?.year ?? film.year,
    quality: { tag: shown?.quality ?? film.qualityTag, name: shown?.itemName ?? nameOf(film) },
    genres: detail?.genres ?? ('genres' in film ? film.genres : null),
    maxGenres: 3,
  });
  const runtime = detail?.runtime ?? ('runtime' in film ? film.runtime : null);
  return runtime ? [...chips, { label: t('tv.detail.minutes', { count: runtime }) }] : chips;
}
