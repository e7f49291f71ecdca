import type { TFunction } from 'i18next';
import type { SeriesCardDto } from '@/api/contracts/catalog';
import type { PersonSummaryDto, SearchRes } from '@/api/contracts/search';
import type { Library } from '@/data/catalog/catalogIndexes';
import { departmentText } from '@/data/titles/people';

const joined = (...parts: (string | number | false | null | undefined)[]) =>
  parts.filter(Boolean).join(' · ') || null;

type Listed = Pick<SeriesCardDto, 'year' | 'playlistId' | 'groupName' | 'categoryExtId'>;

/** The year and the group of a title of a playlist. Each list numbers its groups in its own way. */
export function titleLine({ year, playlistId, groupName, categoryExtId }: Listed, library: Library) {
  const named =
    playlistId === library.playlistId && library.indexes.categoryNameById.get(categoryExtId ?? '');
  const group = groupName ?? (named || '');
  // Providers write them like "|EN| Drama".
  return joined(year, group.replace(/[|[\]\s]+/g, ' ').trim());
}

export const worldTitleLine = ({ year, inPlaylist }: SearchRes['tmdb'][number], t: TFunction) =>
  joined(year, inPlaylist && t('search.inCatalog'));

export const personLine = ({ knownFor, department }: PersonSummaryDto, t: TFunction) =>
  joined(...knownFor.slice(0, 2)) ?? departmentText(department, t);
