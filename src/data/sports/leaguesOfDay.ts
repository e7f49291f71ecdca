/*
 * Groups the matches of one day by competition and turns each group into a card with name, crest
 * and follow mark. useLeaguesOfDay loads the day's matches, leaguesOfDay groups and sorts them,
 * and the hook then adds what depends on language, follows and crests. The days to choose from and
 * the matches loaded both count from the same local midnight. pageOfLeague picks the page that a
 * finished card opens.
 */
import { useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import type { FixtureCardDto } from '@/api/contracts/sports';
import { localDate, useTodayIso } from '@/app/clocks';
import { dayText } from '@/data/clockText';
import { useFollowMarks } from '@/data/follows';
import { dayBounds } from '@/data/guide/days';
import { useLeagueBadges } from './leagues';
import { useMatchesOfDay } from './matchDay';
import { isLive, sportLabel } from './sports';

const DAY_OFFSETS = [-1, 0, 1, 2, 3, 4, 5, 6];

/** The days whose matches can be looked at, by how far they are from today. */
export function useDaysToChoose(): { offset: number; label: string }[] {
  const { t, i18n } = useTranslation();
  const midnight = useMidnight();
  return DAY_OFFSETS.map((offset) => ({
    offset,
    label: dayText(dayBounds(offset, midnight).startMs, midnight, i18n.language, t),
  }));
}

/**
 * A date with a time but no zone is parsed as local time; the bare date would be taken as UTC and
 * miss the local midnight by the zone's offset.
 */
const useMidnight = () => Date.parse(`${useTodayIso()}T00:00`);

/** What a card tells of a league and its matches on one day. */
export type LeagueCard = LeagueOfDay & {
  name: string;
  sportName: string;
  crestUrl: string | null | undefined;
  isFollowed: boolean;
};

export function useLeaguesOfDay(offset: number) {
  const { t } = useTranslation();
  const { startMs } = dayBounds(offset, useMidnight());
  const { query, isReady, matches } = useMatchesOfDay(localDate(startMs), offset === 0);
  // Keeps the same array while `matches` is unchanged; a new one at each render would rebuild all
  // the cards below.
  const leagues = useMemo(() => leaguesOfDay(matches), [matches]);
  const isFollowed = useFollowMarks('league');
  // The crests of all leagues are loaded only if some league here has an id but no logo. Without
  // an id there is nothing to look up.
  const badges = useLeagueBadges(leagues.some(({ leagueId, leagueLogo }) => leagueId && !leagueLogo));
  const cards = useMemo(
    () =>
      leagues.map((league): LeagueCard => {
        const { sport, leagueId, leagueName, leagueLogo } = league;
        // The logo that came with the match goes before the one looked up by id. A league without
        // an id never counts as followed.
        return {
          ...league,
          name: leagueName || t('matchday.leagueOther'),
          sportName: sportLabel(t, sport),
          crestUrl: leagueLogo ?? badges[leagueId ?? ''],
          isFollowed: !!leagueId && isFollowed({ id: leagueId }),
        };
      }),
    [leagues, t, isFollowed, badges],
  );
  return { query, isReady, leagues: cards };
}

/**
 * `page` decides the shape of `props`, so checking the one narrows the other.
 */
type SportsPage =
  | { page: 'league'; props: { id: string; name: string } }
  | { page: 'fixture'; props: { fixture: FixtureCardDto } }
  | { page: 'sport'; props: { sport: string; name: string } };

/** A competition that the service can't name leads to its only match, or to all of its sport. */
export function pageOfLeague({ leagueId, leagueName, matches, sport, sportName }: LeagueCard): SportsPage {
  if (leagueId) return { page: 'league', props: { id: leagueId, name: leagueName ?? '' } };
  if (matches.length === 1) return { page: 'fixture', props: { fixture: matches[0]! } };
  // Reached without an id when there are several matches.
  return { page: 'sport', props: { sport, name: sportName } };
}

export type LeagueOfDay = Pick<FixtureCardDto, 'sport' | 'leagueId' | 'leagueName' | 'leagueLogo'> & {
  id: string;
  matches: FixtureCardDto[];
  liveCount: number;
};

/** Those with something live first, then by how much they play. */
export function leaguesOfDay(matches: readonly FixtureCardDto[]): LeagueOfDay[] {
  // A Map keeps the order of insertion and the sort below is stable, so leagues that tie stay in
  // the order of their first matches.
  const leagues = new Map<string, LeagueOfDay>();
  for (const match of matches) {
    const { sport, leagueId, leagueName, leagueLogo } = match;
    // Many countries have a "Premier League".
    const id = leagueId || `${sport}|${leagueName ?? ''}`;
    // The first match of a league supplies its name and logo; later ones only add to the list and
    // the live count. Without an id, a soccer match of "Cup" is filed under `soccer|Cup`, so a
    // "Cup" of another sport stays apart.
    const league = leagues.get(id) ?? {
      id,
      sport,
      leagueId,
      leagueName,
      leagueLogo,
      matches: [],
      liveCount: 0,
    };
    league.matches.push(match);
    league.liveCount += Number(isLive(match));
    leagues.set(id, league);
  }
  // Only whether something is live counts, not how much. With A 3 live of 3, B 0 of 9 and C 1 of
  // 5, the order is C, A, B.
  return [...leagues.values()].sort(
    (a, b) => Number(b.liveCount > 0) - Number(a.liveCount > 0) || b.matches.length - a.matches.length,
  );
}
