import { useQuery } from '@tanstack/react-query';
import { useMemo, useState } from 'react';
import type { FixtureCardDto } from '@/api/contracts/sports';
import { scheduleOptions, useStandings, useTeamsOfLeague } from './leagues';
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

/** The part to begin with. */
export const firstPart = ({ upcoming }: Schedule): keyof Schedule =>
  upcoming.length > 0 ? 'upcoming' : 'finished';

/** The parts of a league's page, with their names. */
const LEAGUE_PARTS = {
  upcoming: 'matchday.tabst_upcoming',
  finished: 'matchday.tabst_finished',
  standings: 'matchday.tab_standings',
  teams: 'matchday.teamsTitle',
};
export type LeaguePart = keyof typeof LEAGUE_PARTS;
const PARTS = Object.entries(LEAGUE_PARTS) as [LeaguePart, string][];

/**
 * What is played in a league, and which part of its page shows. Its table and its teams are questions of their own,
 * which a page asks only when it shows them.
 */
export function useLeaguePage(leagueId: string) {
  const [chosen, choose] = useState<LeaguePart | null>(null);
  const next = useQuery(scheduleOptions(leagueId, 'next'));
  const past = useQuery(scheduleOptions(leagueId, 'past'));
  const schedule = useSchedule(next.data, past.data);
  const isKnown = !!next.data && !!past.data;
  const hasNoMatch = isKnown && schedule.upcoming.length + schedule.finished.length === 0;
  const hasNoTable = useStandings(leagueId, hasNoMatch).data?.length === 0;
  const hasNoTeams = useTeamsOfLeague(leagueId, hasNoMatch && hasNoTable).data?.length === 0;

  const firstOne = (): LeaguePart => {
    // It would change under the user's eyes if what comes next arrived last.
    if (next.isPending || !(next.data ?? past.data)) return 'upcoming';
    if (!hasNoMatch) return firstPart(schedule);
    return !hasNoTable ? 'standings' : !hasNoTeams ? 'teams' : 'upcoming';
  };
  const part = chosen ?? firstOne();
  const empty: unknown[] = [hasNoTable && 'standings', hasNoTeams && 'teams'];
  return {
    schedule,
    part,
    /** Those that have something, with the keys of their names. One that shows stays, and says that it has nothing. */
    parts: PARTS.filter(([offered]) => offered === part || !empty.includes(offered)),
    choose,
    isKnown,
    isError: next.isError || past.isError,
    error: next.error ?? past.error,
    refetch: () => Promise.all([next.refetch(), past.refetch()]),
  };
}

/** What runs now stands before what is to come, the latest result first. What has begun may be in either list. */
export function scheduleOf(next: readonly FixtureCardDto[], past: readonly FixtureCardDto[]): Schedule {
  const isOver = ({ state }: FixtureCardDto) => state === 'FT';
  const named = new Set(past.flatMap(({ id, state }) => (state === 'NS' ? [] : id)));
  const others = next.filter(({ id }) => !named.has(id));
  const ahead = others.filter((fixture) => !isLive(fixture) && !isOver(fixture));
  const behind = [...past.filter((fixture) => !isLive(fixture)), ...others.filter(isOver)];
  return {
    upcoming: onceEach([...[...others, ...past].filter(isLive), ...ahead.sort(byStart)]),
    finished: onceEach(behind.sort((a, b) => byStart(b, a))),
  };
}
