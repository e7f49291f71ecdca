/*
 * Gathers what is known of a film and hands it to TitlePage. The result of useTitle feeds
 * useFilmState, and both feed useFilmPlay, so the hooks depend on this order. Facts from the
 * loaded detail come first; the film passed in fills the gaps until then.
 */
import { useTranslation } from 'react-i18next';
import type { MovieCardDto } from '@/api/contracts/catalog';
import { useLibrary } from '@/data/catalog/catalogStore';
import type { TitleStub } from '@/data/titles/titleStub';
import { useFilmState } from '@/data/titles/useFilmState';
import { useTitle } from '@/data/titles/useTitle';
import { useFilmPlay } from '@/playback/useTitlePlay';
import { TitlePage } from './TitlePage';

/** A film: what it is, in which copies the user has it, and where they stopped. */
export function FilmPage({ film }: { film: MovieCardDto | TitleStub }) {
  const { t } = useTranslation();
  const about = useTitle('movie', film, useLibrary());
  const { detail, shown, title } = about;
  const { tmdbId } = film;
  const state = useFilmState(about);
  const { canonicalRef, startSec } = state;
  const { start, noteKey } = useFilmPlay(about, state);

  // Only one of the two film types has a runtime, hence the check with 'in'. A runtime of 0 or
  // null shows no fact.
  const runtime = detail?.runtime ?? ('runtime' in film ? film.runtime : null);
  const directors = detail?.directors.join(', ');
  return (
    <TitlePage
      about={about}
      qualityTag={shown?.quality ?? film.qualityTag}
      lastFact={!!runtime && t('tv.detail.minutes', { count: runtime })}
      credits={directors ? t('tv.detail.directors', { names: directors }) : about.isAwaited && KEEPS_THE_LINE}
      isWatched={state.isWatched}
      subject={{ kind: 'movie', title, canonicalRef, tmdbId }}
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

/**
 * A non-breaking space gives the credits line its height while the details are awaited, so the
 * page does not shift when the directors arrive.
 */
const KEEPS_THE_LINE = '\u00a0';
