import { queryOptions, useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import { api } from '@/api/api';
import type { LeagueDto } from '@/api/contracts/sports';
import { keys } from '@/app/queryKeys';
import { useFollowMarks } from '@/data/follows';
import { fold } from '@/data/search/relevance';
import { leagueCrestUrl, sportQueryValue } from './sports';

/** Of thousands of leagues only the crests are kept, by id. */
const badgeOptions = queryOptions({
  queryKey: keys.leagueBadges,
  queryFn: async (): Promise<Record<string, string>> => {
    const leagues = await api.sports.leagues();
    return Object.fromEntries(
      leagues.flatMap((league) => {
        const crest = leagueCrestUrl(league);
        return crest ? [[league.id, crest]] : [];
      }),
    );
  },
  staleTime: 1_800_000,
});

/** For matches and follows that bring no crest of their league. */
export const useLeagueBadges = (isNeeded: boolean): Record<string, string> =>
  useQuery({ ...badgeOptions, enabled: isNeeded }).data ?? NO_BADGES;

const NO_BADGES = {};

export const useLeaguesOfSport = (sport: string) =>
  useQuery({
    queryKey: keys.leaguesOfSport(sport),
    queryFn: () => api.sports.leagues({ sport: sportQueryValue(sport) }),
    staleTime: 60_000,
  });

/** All leagues of a sport that are called so or belong to such a country, those first that the user follows. */
export function useLeaguesCalled(sport: string, text: string) {
  const query = useLeaguesOfSport(sport);
  const isFollowed = useFollowMarks('league');
  const leagues = useMemo(() => {
    const all = leaguesCalled(query.data ?? [], text).map((league) => ({
      ...league,
      isFollowed: isFollowed(league),
    }));
    return all.sort((a, b) => Number(b.isFollowed) - Number(a.isFollowed));
  }, [query.data, text, isFollowed]);
  return { query, leagues };
}

/** Whoever types on a phone leaves the accents out. */
export function leaguesCalled(leagues: readonly LeagueDto[], text: string): readonly LeagueDto[] {
  const wanted = withoutAccents(text.trim());
  return wanted
    ? leagues.filter(({ name, country }) => withoutAccents(`${name} ${country ?? ''}`).includes(wanted))
    : leagues;
}

const withoutAccents = (text: string) => fold(text).normalize('NFD').replace(/\p{M}/gu, '');

const MAX_POPULAR = 14;

/** The leagues of a sport that the user follows, and the first of the others. */
export function useChosenLeagues(sport: string) {
  const query = useLeaguesOfSport(sport);
  const isFollowed = useFollowMarks('league');
  const chosen = useMemo(() => {
    const all = query.data ?? [];
    return {
      followed: all.filter(isFollowed),
      popular: all.filter((league) => !isFollowed(league)).slice(0, MAX_POPULAR),
    };
  }, [query.data, isFollowed]);
  return { query, ...chosen };
}

/** Where a sport has leagues. */
export const useCountriesOfSport = (sport: string) =>
  useQuery({
    queryKey: keys.countriesOfSport(sport),
    queryFn: () => api.sports.sportCountries(sportQueryValue(sport)),
    staleTime: 1_800_000,
  });

/** `country` as the service named it, which may be empty. */
export const useLeaguesOfCountry = (sport: string, country: string) =>
  useQuery({
    queryKey: keys.leaguesOfCountry(sport, country),
    queryFn: () => api.sports.sportCountryLeagues(sportQueryValue(sport), country),
    staleTime: 1_800_000,
  });

export const useLeague = (leagueId: string) =>
  useQuery({ queryKey: keys.league(leagueId), queryFn: () => api.sports.league(leagueId) });

/** What comes or came last; the live ones stand in either. */
export const scheduleOptions = (leagueId: string, which: 'next' | 'past') =>
  queryOptions({
    queryKey: keys.leagueSchedule(leagueId, which),
    queryFn: () => api.sports.leagueSchedule(leagueId, which),
    meta: { isOfToday: true, listsMatches: true },
  });

/** Unless it is wanted, this only tells what is known already. A table that was empty may have come since. */
export const useStandings = (leagueId: string, isWanted = true) =>
  useQuery({
    queryKey: keys.leagueStandings(leagueId),
    queryFn: () => api.sports.leagueStandings(leagueId),
    enabled: ({ state }) => isWanted || state.data?.length === 0,
    meta: { listsMatches: true },
  });

export const useTeamsOfLeague = (leagueId: string, isWanted = true) =>
  useQuery({
    queryKey: keys.leagueTeams(leagueId),
    queryFn: () => api.sports.leagueTeams(leagueId),
    enabled: ({ state }) => isWanted || state.data?.length === 0,
  });

export const useTeam = (teamId: string) =>
  useQuery({
    queryKey: keys.team(teamId),
    queryFn: () => api.sports.team(teamId),
    meta: { isOfToday: true, listsMatches: true },
  });
