/*
 * Shows the details of the film below its picture. The id in the film's ref leads to the looked-up
 * details, and whatever those lack is left out, except for the title, which falls back to the
 * film's own.
 */
import { useTranslation } from 'react-i18next';
import { parseRef } from '@/api/contracts/refs';
import { useTitleDetail } from '@/data/titles/titleDetails';
import { PeopleRail } from '@/phone/person/PeopleRail';
import type { VodPlayback } from '@/playback/request';
import { TitleDetails } from './TitleDetails';

/** Of a film that TMDB doesn't know, its title. */
export function FilmDock({ film }: { film: VodPlayback }) {
  const { t } = useTranslation();
  const ref = parseRef(film.canonicalRef ?? '');
  // Null unless the ref is that of a title and carries a TMDB id; the check with "in" also narrows
  // the type.
  const tmdbId = ref?.type === 'title' && 'tmdbId' in ref.title ? ref.title.tmdbId : null;
  // Called with null and not skipped, because hooks have to run in the same order on each render.
  const detail = useTitleDetail(tmdbId === null ? null : { kind: 'movie', tmdbId });
  return (
    <TitleDetails
      canonicalRef={film.canonicalRef}
      title={detail?.title || film.title}
      fact={detail?.year}
      overview={detail?.overview}
    >
      {detail && <PeopleRail title={t('tv.detail.cast')} people={detail.cast} />}
    </TitleDetails>
  );
}
