/*
 * Gathers what a film's page needs and hands it to `TitlePage`. The hooks build on each other:
 * `useTitle` finds the title and its copies, `useFilmState` reads from that where the user
 * stopped, and `useFilmPlay` takes both to start it.
 */
import { useTranslation } from 'react-i18next';
import type { MovieCardDto } from '@/api/contracts/catalog';
import { usePhoneLibrary } from '@/data/phoneLists';
import type { TitleStub } from '@/data/titles/titleStub';
import { useFilmState } from '@/data/titles/useFilmState';
import { useTitle } from '@/data/titles/useTitle';
import { useFilmPlay } from '@/playback/useTitlePlay';
import { TitlePage } from './TitlePage';

/** A film: what it is, in which copies the user has it, and where they stopped. */
export function MoviePage({ film }: { film: MovieCardDto | TitleStub }) {
  const { t } = useTranslation();
  const about = useTitle('movie', film, usePhoneLibrary());
  const { detail, shown, isMissing, title } = about;
  const state = useFilmState(about);
  const { canonicalRef, startSec, minutesLeft } = state;
  const { start, preparedId, noteKey } = useFilmPlay(about, state);

  // The detail's runtime comes first. Until it is there the card's own is used, if `film` is of
  // the kind that has one.
  const runtime = detail?.runtime ?? ('runtime' in film ? film.runtime : null);
  const resume = [t('tv.detail.resume'), minutesLeft && t('tv.detail.minLeft', { count: minutesLeft })];
  // `start` stays empty while no copy is shown, which keeps the button disabled. With a start
  // above 0 the label offers to resume, and adds the minutes left unless they are 0 or unknown.
  const play = {
    label: startSec > 0 ? resume.filter(Boolean).join(' · ') : t('tv.detail.play'),
    start: shown && (() => start(shown)),
    isBusy: preparedId !== null,
  };
  return (
    <TitlePage
      about={about}
      qualityTag={shown?.quality ?? film.qualityTag}
      lengths={[!!runtime && t('tv.detail.minutes', { count: runtime })]}
      isWatched={state.isWatched}
      subject={{ kind: 'movie', title, canonicalRef, tmdbId: film.tmdbId }}
      play={isMissing ? null : play}
      noteKey={noteKey}
    />
  );
}
