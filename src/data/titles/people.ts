/*
 * Loads a person and prepares what is shown of them: rails of credits, cards, and lines of text.
 * The query is cached for ten minutes per person and language. The other functions are pure and
 * work on its answer; they leave out what isn't known, so that no empty rail or separator is
 * shown.
 */
import { queryOptions, useQuery } from '@tanstack/react-query';
import type { TFunction } from 'i18next';
import { useTranslation } from 'react-i18next';
import { api } from '@/api/api';
import type { PersonCreditDto, PersonDetailDto } from '@/api/contracts/search';
import { keys } from '@/app/queryKeys';
import { type Card, worldCard } from '@/data/cards';

const options = (tmdbId: number, language: string) =>
  queryOptions({
    queryKey: keys.person(tmdbId, language),
    queryFn: () => api.discovery.person(tmdbId, language),
    staleTime: 600_000,
  });

export const usePerson = (tmdbId: number) => useQuery(options(tmdbId, useTranslation().i18n.language));

export type CreditRail = { id: 'inlist' | 'cast' | 'crew'; titleKey: string; credits: PersonCreditDto[] };

/**
 * The rails overlap: a title in the library stands in the first one and again under cast or crew.
 */
export function creditRails({ cast, crew }: PersonDetailDto): CreditRail[] {
  // Acting and crew get names of their own only when there are both. With one of them the other
  // rail is empty and dropped below, so "filmography" never shows twice.
  const hasBoth = cast.length > 0 && crew.length > 0;
  const rails: CreditRail[] = [
    { id: 'inlist', titleKey: 'person.secInList', credits: inLibrary([...cast, ...crew]) },
    { id: 'cast', titleKey: hasBoth ? 'person.secActing' : 'person.secFilmography', credits: cast },
    { id: 'crew', titleKey: hasBoth ? 'person.secCrew' : 'person.secFilmography', credits: crew },
  ];
  return rails.filter(({ credits }) => credits.length > 0);
}

/** Each title once, whatever they did in it. */
const inLibrary = (credits: readonly PersonCreditDto[]) =>
  credits.filter(
    ({ inPlaylist, kind, tmdbId }, i) =>
      inPlaylist && credits.findIndex((other) => other.kind === kind && other.tmdbId === tmdbId) === i,
  );

/**
 * The index keeps ids apart when a title comes twice in a rail, say for two jobs on one film. `id`
 * and `subtitle` follow the spread, so they replace those of `worldCard`.
 */
export const creditCard = (credit: PersonCreditDto, i: number): Card => ({
  ...worldCard(credit),
  id: `${credit.kind}:${credit.tmdbId}:${i}`,
  subtitle: [credit.year, credit.role].filter(Boolean).join(' · ') || null,
});

/** A department that has no text of its own keeps its name. */
export function departmentText(department: string | null, t: TFunction): string | null {
  if (!department) return null;
  // Only the letters a to z are left: "Visual Effects" looks up `person.dept_visualeffects`.
  const key = department.toLowerCase().replace(/[^a-z]/g, '');
  return t(`person.dept_${key}`, { defaultValue: department });
}

/** When and where they were born, and when they died, as far as it is known. */
export function lifeText(
  { birthday, deathday, placeOfBirth }: PersonDetailDto,
  language: string,
  t: TFunction,
): string {
  const born = lifeDateText(birthday, language);
  const died = lifeDateText(deathday, language);
  const facts = [
    born && t('person.born', { date: born }),
    died && t('person.died', { date: died }),
    placeOfBirth,
  ];
  // Unknown facts are null or empty and drop out here, so the separator stands only between known
  // ones; with none the text is empty.
  return facts.filter(Boolean).join(' · ');
}

/** "1970" is known to the year only, and stays as it is. */
export function lifeDateText(date: string | null, language: string): string | null {
  // Anything but a full date is returned untouched, and an empty text becomes null.
  if (!date || !/^\d{4}-\d{2}-\d{2}$/.test(date)) return date || null;
  // The time makes this local midnight. A bare date would be read as UTC, and west of Greenwich
  // the day before would show.
  const day = new Date(`${date}T00:00:00`);
  // Month 13 passes the pattern above but gives an invalid date.
  if (Number.isNaN(day.getTime())) return date;
  return day.toLocaleDateString(language, { day: 'numeric', month: 'long', year: 'numeric' });
}
