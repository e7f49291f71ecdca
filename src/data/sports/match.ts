import { queryOptions, useQuery } from '@tanstack/react-query';
import { useEffect, useMemo, useState } from 'react';
import { api } from '@/api/api';
import type { FixtureCardDto, FixtureDetailDto } from '@/api/contracts/sports';
import { oneAtATime } from '@/app/oneAtATime';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { useLiveFixture } from './liveFixtures';
import { byStart } from './matchDay';
import { canonicalSport, isLive } from './sports';

/** What a list has told of a match, or its id alone. */
export type KnownMatch = FixtureCardDto | { id: string };

const options = (fixtureId: string) =>
  queryOptions({
    queryKey: keys.fixture(fixtureId),
    queryFn: () => api.sports.fixture(fixtureId),
    staleTime: 30_000,
    meta: { listsMatches: true },
  });

/** A match with all its details, which follow its score. Until they arrive, what the list has told stands in. */
export function useMatch(known: KnownMatch) {
  const { id } = known;
  const query = useQuery({ ...options(id), placeholderData: 'homeTeam' in known ? bare(known) : undefined });
  const match = useLiveFixture(query.data ?? null);
  const isBehind = match !== (query.data ?? null);
  const [askAgain] = useState(() =>
    oneAtATime(() => queryClient.invalidateQueries({ queryKey: keys.fixture(id), exact: true })),
  );
  const news = isBehind && match && `${match.state} ${match.minute} ${match.scoreHome} ${match.scoreAway}`;
  useEffect(() => {
    if (news) askAgain();
  }, [news, askAgain]);
  return { match, query };
}

const bare = (fixture: FixtureCardDto): FixtureDetailDto => ({
  ...fixture,
  season: null,
  events: [],
  statistics: {},
  lineups: { home: null, away: null },
  h2h: [],
  standings: null,
  broadcasters: [],
  coverage: { events: false, statistics: false, lineups: false, h2h: false, standings: false },
});

/** Sources know the events of other sports too badly to show them. */
export const eventsOf = ({ sport, coverage, events }: FixtureDetailDto) =>
  canonicalSport(sport) === 'football' && coverage.events ? events : [];

export const useBroadcasters = (fixtureId: string) =>
  useQuery({
    queryKey: keys.fixtureBroadcasters(fixtureId),
    queryFn: () => api.sports.fixtureBroadcasters(fixtureId),
    staleTime: 600_000,
  });

const MAX_SESSIONS = 6;

/** What else runs or comes up on a weekend of races; none for other sports. */
export function useSessions({ id, sport }: Pick<FixtureCardDto, 'id' | 'sport'>): readonly FixtureCardDto[] {
  const isRace = canonicalSport(sport) === 'f1';
  const { data } = useQuery({
    queryKey: keys.sessions,
    queryFn: () => api.sports.fixtures({ sport: 'formula1' }),
    staleTime: 60_000,
    enabled: isRace,
    select: upcomingSessions,
  });
  return useMemo(
    () => (isRace && data ? data.filter((session) => session.id !== id).slice(0, MAX_SESSIONS) : []),
    [isRace, data, id],
  );
}

const upcomingSessions = (fixtures: readonly FixtureCardDto[]) =>
  fixtures
    .filter(
      (fixture) => isLive(fixture) || (fixture.state === 'NS' && Date.parse(fixture.startUtc) > Date.now()),
    )
    .sort(byStart);
