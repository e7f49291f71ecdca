import { useTranslation } from 'react-i18next';
import type { MovieCardDto } from '@/api/contracts/catalog';
import type { SourceDto } from '@/api/contracts/titles';
import { fetchHistory, useHistoryQuery } from '@/data/home/continueWatching';
import { filmProgress, resumeEntries, startOf } from '@/data/titles/progress';
import type { TitleStub } from '@/data/titles/titleStub';
import { useTitle } from '@/data/titles/useTitle';
import { useWatched } from '@/data/watched';
import { filmPlayback } from '@/playback/filmPlayback';
import { TitlePage } from './TitlePage';
import { useTitlePlay } from './useTitlePlay';

/** A film: what it is, in which copies the user has it, and where they stopped. */
export function FilmPage({ film }: { film: MovieCardDto | TitleStub }) {
  const { t } = useTranslation();
  const about = useTitle('movie', film);
  const { detail, copies, own, shown, title, names } = about;
  const { tmdbId } = film;

  const placeIn = (items: Parameters<typeof resumeEntries>[0]) =>
    startOf(filmProgress(resumeEntries(items), names, own ? [own, ...copies] : copies));
  const startSec = placeIn(useHistoryQuery().data);
  const canonicalRef = names[0]!;
  const { watchedRefs } = useWatched([canonicalRef]);

  const { play, noteKey } = useTitlePlay();
  const start = (copy: SourceDto) =>
    play(async () => {
      const [items, playback] = await Promise.all([fetchHistory(), filmPlayback({ ...copy, tmdbId, title })]);
      return playback && { ...playback, startPositionSec: placeIn(items) };
    });

  const runtime = detail?.runtime ?? ('runtime' in film ? film.runtime : null);
  const directors = detail?.directors.join(', ');
  return (
    <TitlePage
      about={about}
      qualityTag={shown?.quality ?? film.qualityTag}
      lastFact={!!runtime && t('tv.detail.minutes', { count: runtime })}
      credits={directors ? t('tv.detail.directors', { names: directors }) : null}
      isWatched={watchedRefs.has(canonicalRef)}
      subject={{ kind: 'movie', title: about.name, canonicalRef, tmdbId }}
      play={
        shown && {
          label: t(startSec > 0 ? 'tv.detail.resume' : 'tv.detail.play'),
          start: () => start(shown),
        }
      }
      noteKey={noteKey}
    />
  );
}
