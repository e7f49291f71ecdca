import { useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import type { FixtureCardDto } from '@/api/contracts/sports';
import { localDate, useCoarseNow } from '@/app/clocks';
import { dayText } from '@/data/clockText';
import { type Bell, useBells } from './bells';
import { isLive } from './sports';

export type DayOfMatches = {
  isoDay: string;
  title: string;
  matches: { match: FixtureCardDto; bell: Bell | null }[];
};

/** With bells for what hasn't begun, if the matches are those ahead. */
export function useMatchesByDay(fixtures: readonly FixtureCardDto[], isAhead: boolean): DayOfMatches[] {
  const { t, i18n } = useTranslation();
  const { language } = i18n;
  const now = useCoarseNow();
  const bellOf = useBells();
  return useMemo(
    () =>
      groupByDay(fixtures, now).map(([isoDay, matches]) => ({
        isoDay,
        title: dayText(Date.parse(`${isoDay}T00:00`), now, language, t),
        matches: matches.map((match) => ({ match, bell: isAhead && !isLive(match) ? bellOf(match) : null })),
      })),
    [fixtures, isAhead, bellOf, now, language, t],
  );
}

/** By local days, in the order in which they come up. What runs belongs to today, whenever it began. */
export function groupByDay(
  fixtures: readonly FixtureCardDto[],
  now: number,
): [isoDay: string, FixtureCardDto[]][] {
  const days = new Map<string, FixtureCardDto[]>();
  for (const fixture of fixtures) {
    const day = localDate(isLive(fixture) ? now : Date.parse(fixture.startUtc));
    days.set(day, [...(days.get(day) ?? []), fixture]);
  }
  return [...days];
}
