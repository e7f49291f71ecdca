import { useMemo } from 'react';
import type { FixtureCardDto } from '@/api/contracts/sports';
import { localDate } from '@/app/clocks';
import { useLiveFixtures } from './liveFixtures';
import { byStart, onceEach } from './matchDay';
import { isLive } from './sports';

export type Schedule = Record<'upcoming' | 'finished', readonly FixtureCardDto[]>;

/** The matches of a league or a team, sorted as their scores change. */
export function useSchedule(next = NONE, past = NONE): Schedule {
  const [ahead, behind] = [useLiveFixtures(next), useLiveFixtures(past)];
  return useMemo(() => scheduleOf(ahead, behind), [ahead, behind]);
}

const NONE: readonly FixtureCardDto[] = [];

/** What runs now stands before what is to come, the latest result first. */
export function scheduleOf(next: readonly FixtureCardDto[], past: readonly FixtureCardDto[]): Schedule {
  const isAhead = (fixture: FixtureCardDto) => !isLive(fixture) && fixture.state !== 'FT';
  return {
    upcoming: onceEach([...[...next, ...past].filter(isLive), ...next.filter(isAhead).sort(byStart)]),
    finished: onceEach(past.filter((fixture) => !isLive(fixture)).sort((a, b) => byStart(b, a))),
  };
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
