import { queryOptions, useQuery } from '@tanstack/react-query';
import { useEffect, useMemo, useState } from 'react';
import { api } from '@/api/api';
import type { FixtureCardDto, FixtureDetailDto } from '@/api/contracts/sports';
import { oneAtATime } from '@/app/oneAtATime';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import type { Followable } from '@/data/follows';
import { upgradeTmdbSize } from '@/data/images/images';
import { scheduleOptions } from './leagues';
import { useLiveFixture } from './liveFixtures';
import { byStart } from './matchDay';
import { canonicalSport, isLive, isSingleEvent } from './sports';

/** What a list has told of a match, or its id alone. */
export type KnownMatch = FixtureCardDto | { id: string };

const options = (fixtureId: string) =>
  queryOptions({
    queryKey: keys.fixture(fixtureId),
    queryFn: () => api.sports.fixture(fixtureId),
    staleTime: 30_000,
    meta: { listsMatches: true },
  });

/**
 * A match with all its details, which follow its score. Until they arrive, and if they don't, what the list has
 * told stands in.
 */
export function useMatch(known: KnownMatch) {
  const { id } = known;
  const told = useMemo(() => ('homeTeam' in known ? bare(known) : null), [known]);
  const query = useQuery({ ...options(id), placeholderData: told ?? undefined });
  const current = query.data ?? told;
  const match = useLiveFixture(current);
  const isBehind = match !== current;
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

/** In its full size, whichever the source names. */
export const matchArtUrl = ({ heroImageUrl }: FixtureDetailDto) =>
  upgradeTmdbSize(heroImageUrl?.replace(/\/(?:medium|small|tiny)$/, ''));

/** How the two sides last met, or null. */
export function previousMeeting(match: FixtureDetailDto): FixtureDetailDto['h2h'][number] | null {
  const [meeting] = match.h2h;
  if (!meeting || meeting.scoreHome === null || meeting.scoreAway === null) return null;
  return isSingleEvent(match) ? null : meeting;
}

type Tally = { home: number; draws: number; away: number };

/** Who won how many of the meetings that are known, or null without any result. */
export function tallyOf({
  h2h,
  homeTeam,
  awayTeam,
}: Pick<FixtureDetailDto, 'h2h' | 'homeTeam' | 'awayTeam'>): Tally | null {
  const tally: Tally = { home: 0, draws: 0, away: 0 };
  for (const meeting of h2h) {
    const { scoreHome, scoreAway } = meeting;
    if (scoreHome === null || scoreAway === null) continue;
    const winner = scoreHome > scoreAway ? meeting.homeTeam : meeting.awayTeam;
    if (scoreHome === scoreAway) tally.draws += 1;
    else if (isSameName(winner, homeTeam)) tally.home += 1;
    else if (isSameName(winner, awayTeam)) tally.away += 1;
  }
  return tally.home + tally.draws + tally.away > 0 ? tally : null;
}

const isSameName = (a: string, b: string) => a.trim().toLowerCase() === b.trim().toLowerCase();

/** One side of a match as something to follow: by its name, where the match knows no more of it. */
export const sideToFollow = (id: string | null | undefined, name: string): Followable => ({
  entityType: 'team',
  entityRef: id || name,
  names: [name],
  label: name,
});

export const useBroadcasters = (fixtureId: string) =>
  useQuery({
    queryKey: keys.fixtureBroadcasters(fixtureId),
    queryFn: () => api.sports.fixtureBroadcasters(fixtureId),
    staleTime: 600_000,
  });

const MAX_SESSIONS = 6;
/** A weekend of races begins on a Thursday. */
const WEEKEND_MS = 4 * 86_400_000;

/** What else runs or comes up on a weekend of races; none for other sports. */
export function useSessions(match: FixtureCardDto): readonly FixtureCardDto[] {
  const { sport, leagueId } = match;
  const isRace = canonicalSport(sport) === 'f1' && !!leagueId;
  const { data } = useQuery({ ...scheduleOptions(leagueId ?? '', 'next'), enabled: isRace });
  return useMemo(
    () => (isRace && data ? sessionsAround(match, data, Date.now()) : []),
    [isRace, data, match],
  );
}

export function sessionsAround(match: FixtureCardDto, fixtures: readonly FixtureCardDto[], now: number) {
  const isAhead = ({ state, startUtc }: FixtureCardDto) => state === 'NS' && Date.parse(startUtc) > now;
  const isNear = ({ startUtc }: FixtureCardDto) =>
    Math.abs(Date.parse(startUtc) - Date.parse(match.startUtc)) < WEEKEND_MS;
  return fixtures
    .filter((fixture) => fixture.id !== match.id && isNear(fixture) && (isLive(fixture) || isAhead(fixture)))
    .sort(byStart)
    .slice(0, MAX_SESSIONS);
}

/** Without the race that all sessions are named after, which would leave no room for the rest. */
export function shortNames(names: readonly string[]): string[] {
  const split = names.map((name) => name.split(' '));
  let common = 0;
  while (split.every((words) => words[common] && words[common] === split[0]![common])) common += 1;
  while (common > 0 && split.some((words) => /^\d/.test(words[common] ?? ''))) common -= 1; // "Practice 2"
  return split.map((words, i) => {
    const rest = words.slice(common).join(' ');
    return rest.replace(/^[^\p{L}\d]+/u, '') || names[i]!;
  });
}
