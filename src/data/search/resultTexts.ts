import type { TFunction } from 'i18next';
import type { SeriesCardDto } from '@/api/contracts/catalog';
import type { PersonSummaryDto, SearchRes } from '@/api/contracts/search';
import type { CatalogIndexes } from '@/data/catalog/catalogIndexes';
import { departmentText } from '@/data/titles/people';

const joined = (...parts: (string | number | false | null | undefined)[]) =>
  parts.filter(Boolean).join(' · ') || null;

/** The year and the group of a title of a playlist. */
export function titleLine(
  { year, groupName, categoryExtId }: Pick<SeriesCardDto, 'year' | 'groupName' | 'categoryExtId'>,
  { categoryNameById }: CatalogIndexes,
) {
  const group = groupName ?? categoryNameById.get(categoryExtId ?? '') ?? '';
  // Providers write them like "|EN| Drama".
  return joined(year, group.replace(/[|[\]\s]+/g, ' ').trim());
}

export const worldTitleLine = ({ year, inPlaylist }: SearchRes['tmdb'][number], t: TFunction) =>
  joined(year, inPlaylist && t('search.inCatalog'));

export const personLine = ({ knownFor, department }: PersonSummaryDto, t: TFunction) =>
  joined(...knownFor.slice(0, 2)) ?? departmentText(department, t);
