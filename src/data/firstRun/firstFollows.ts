/*
 * Leads a newcomer from a sport to a league and on to a team, and follows the league and the team
 * on the way. One hook holds the place in that walk as plain state, where null means not chosen
 * yet. The others turn query results into short lists of offers that share one shape for loading,
 * error and retry, and carry the full league or team along so that it can be handed back when
 * picked.
 */
import type { UseQueryResult } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { LeagueDto, TeamDto } from '@/api/contracts/sports';
import { messageKeyOf } from '@/app/messageKeyOf';
import { setFollowed } from '@/data/follows';
import { useLeaguesOfSport, useTeamsOfLeague } from '@/data/sports/leagues';
import { useSportsCatalog } from '@/data/sports/matchDay';
import { canonicalSport, leagueCrestUrl, sportLabel } from '@/data/sports/sports';

/** How many sports, leagues or teams are offered. */
const MOST = 12;

/**
 * A sport leads to a league to follow, and that to a team. `back` is null at the beginning; `formerSport` is the one
 * from which the user came back.
 */
export function useFirstFollows(onEnd: () => void) {
  const [sport, setSport] = useState<string | null>(null);
  const [formerSport, setFormerSport] = useState<string | null>(null);
  const [league, setLeague] = useState<LeagueDto | null>(null);
  const { data: catalog } = useSportsCatalog();
  const hasNothing = catalog?.length === 0;
  // Not every installation has a source for sports.
  useEffect(() => {
    // While the catalogue loads, `hasNothing` is false, so only an answer without entries ends the
    // step. `onEnd` is a dependency: a caller that passes a new function on each render is called
    // again as long as the catalogue stays empty.
    if (hasNothing) onEnd();
  }, [hasNothing, onEnd]);
  const backToSports = () => {
    // Must be read before the sport is cleared, as it is the one to return to.
    setFormerSport(sport);
    setSport(null);
  };
  return {
    sport,
    formerSport,
    league,
    pickSport: setSport,
    pickLeague: (picked: LeagueDto) => {
      // Not waited for: the next choice shows at once, and a failed save doesn't hold it up.
      follow('league', picked);
      setLeague(picked);
    },
    pickTeam: (picked: TeamDto) => {
      follow('team', picked);
      onEnd();
    },
    back: league ? () => setLeague(null) : sport ? backToSports : null,
  };
}

const follow = (entityType: 'league' | 'team', { id, name }: LeagueDto | TeamDto) =>
  void setFollowed({ entityType, entityRef: id, label: name }, true).catch(() => {}); // it can be done on its page

type Query = Pick<UseQueryResult, 'isLoading' | 'error' | 'refetch'>;

const stateOf = ({ isLoading, error, refetch }: Query) => ({
  isLoading,
  problemKey: error ? messageKeyOf(error) : null,
  retry: () => void refetch(),
});

export function useOfferedSports() {
  const { t } = useTranslation();
  const { data = [], ...query } = useSportsCatalog();
  // Several entries may come down to one canonical sport. Doubles go before the cut to `MOST`, so
  // that they take no places from other sports; the order of first appearance stays.
  const sports = Array.from(new Set(data.map(({ sport }) => canonicalSport(sport))));
  return { ...stateOf(query), offers: sports.slice(0, MOST).map((id) => ({ id, label: sportLabel(t, id) })) };
}

export function useOfferedLeagues(sport: string) {
  const { data = [], ...query } = useLeaguesOfSport(sport);
  const offers = data.slice(0, MOST).map((league) => ({
    id: league.id,
    label: league.name,
    crest: { url: leagueCrestUrl(league), name: league.name },
    league,
  }));
  return { ...stateOf(query), offers };
}

export function useOfferedTeams(leagueId: string) {
  const { data = [], ...query } = useTeamsOfLeague(leagueId);
  const offers = data.slice(0, MOST).map((team) => ({
    id: team.id,
    label: team.name,
    crest: { url: team.badgeUrl, name: team.name },
    team,
  }));
  return { ...stateOf(query), offers };
}
