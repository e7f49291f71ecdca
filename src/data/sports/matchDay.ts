import { queryOptions, useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import { api } from '@/api/api';
import type { FixtureCardDto, SportCatalogItemDto } from '@/api/contracts/sports';
import { keys } from '@/app/queryKeys';
import { type Day, dayBounds } from '@/data/guide/days';
import { useLiveFixtures } from './liveFixtures';
import { canonicalSport, isLive, sportQueryValue } from './sports';

/** All matches of a local day, with their scores as they change; today those as well that still run. */
export function useMatchesOfDay(isoDay: string, isToday: boolean) {
  const day = useQuery(dayOptions(isoDay));
  const live = useQuery({ ...liveOptions, enabled: isToday });
  const matches = useMemo(
    () => onceEach([...(day.data ?? []), ...(isToday ? (live.data ?? []).filter(isLive) : [])]),
    [day.data, live.data, isToday],
  );
  // With half of them, the leagues would change their places a moment later.
  const isReady = day.data !== undefined && !(isToday && live.isLoading);
  return { query: day, isReady, matches: useLiveFixtures(matches) };
}

const MAX_UPCOMING = 12;

/** What runs in one sport, and what comes next today. */
export function useMatchesOfSport(sport: string, today: string) {
  const live = useQuery({
    ...liveOptions,
    select: (fixtures) => fixtures.filter((fixture) => canonicalSport(fixture.sport) === sport),
  });
  const upcoming = useQuery({ ...dayOptions(today, sportQueryValue(sport)), select: nextOnes });
  return {
    live: useLiveFixtures(live.data ?? NONE),
    upcoming: useLiveFixtures(upcoming.data ?? NONE),
    isPending: live.isPending || upcoming.isPending,
    refetch: () => Promise.all([live.refetch(), upcoming.refetch()]),
  };
}

const NONE: readonly FixtureCardDto[] = [];

const nextOnes = (fixtures: readonly FixtureCardDto[]) =>
  fixtures
    .filter(({ state, startUtc }) => state === 'NS' && Date.parse(startUtc) > Date.now())
    .sort(byStart)
    .slice(0, MAX_UPCOMING);

/** The service writes all its times in one form, which sorts as text. */
export const byStart = (a: FixtureCardDto, b: FixtureCardDto) =>
  a.startUtc < b.startUtc ? -1 : Number(a.startUtc > b.startUtc);

/** The first of those with the same id. */
export function onceEach(fixtures: readonly FixtureCardDto[]): FixtureCardDto[] {
  const seen = new Set<string>();
  return fixtures.filter(({ id }) => !seen.has(id) && seen.add(id));
}

const catalogOptions = queryOptions({
  queryKey: keys.sportsCatalog,
  queryFn: api.sports.catalog,
  staleTime: 30_000,
  meta: { isOfToday: true, listsMatches: true },
});

export const useSportsCatalog = () => useQuery(catalogOptions);

/** The sports that have a page with something on it. */
export const useSportsToOpen = () => useQuery({ ...catalogOptions, select: withContent });

const withContent = (sports: readonly SportCatalogItemDto[]) =>
  sports.filter(({ leagueCount, liveCount, upcomingCount }) => leagueCount + liveCount + upcomingCount > 0);

const liveOptions = queryOptions({
  queryKey: keys.liveMatches,
  queryFn: api.sports.live,
  staleTime: 20_000,
  meta: { isOfToday: true, listsMatches: true },
});

const dayOptions = (isoDay: string, sport?: string) =>
  queryOptions({
    queryKey: keys.matchesOfDay(isoDay, sport),
    queryFn: () => fetchDay(isoDay, sport),
    staleTime: 30_000,
    meta: { isOfToday: true, listsMatches: true },
  });

async function fetchDay(isoDay: string, sport?: string): Promise<FixtureCardDto[]> {
  const day = dayBounds(0, Date.parse(`${isoDay}T12:00`));
  const answers = await Promise.all(
    utcDaysOf(day).map((date) => api.sports.fixtures({ date, sport, scope: 'all' })),
  );
  return onceEach(answers.flat()).filter(({ startUtc }) => {
    const start = Date.parse(startUtc);
    return start >= day.startMs && start < day.endMs;
  });
}

/** The service's days are those of UTC, and a local day touches up to two of them. */
export function utcDaysOf({ startMs, endMs }: Day): string[] {
  const days = [startMs, endMs - 1].map((ms) => new Date(ms).toISOString().slice(0, 10));
  return [...new Set(days)];
}
