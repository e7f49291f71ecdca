/*
 * Answers the app's questions about sports by joining schedules, leagues, teams and stations into
 * the shapes of SportsSite. The object holds no state: what is remembered is reached through the
 * service that each call brings. Lookups of a match, league, team or crest turn away ids that
 * aren't all digits before anything is asked. Extras such as schedules or other names may fail and
 * are then left empty, while a failure of the main answer reaches the caller.
 */
import type { Service } from '../service';
import { patience } from '../sources/answers';
import type { Station } from './findChannels';
import {
  allLeagues,
  countriesOfSport,
  knownLeague,
  leagueById,
  leaguesOfCountry,
  standingsOf,
} from './leagues';
import { isLive, isSameSport } from './matches';
import { matchPage, stationsOf } from './matchPage';
import { isCalled } from './names';
import {
  cardAtHand,
  knownMatches,
  liveFeed,
  matchesOfDay,
  matchesOfWeek,
  matchOf,
  scheduleOfLeague,
  scheduleOfTeam,
} from './schedules';
import type { SportsSite } from './site';
import { findTeams, knownTeam, otherNamesIn, teamOf, teamsOfLeague } from './teams';

/** Shorter ones would find half the world, and cost a question each. */
const MIN_SEARCH_LENGTH = 3;

/** What the app saves or is sent to can be anything, and each question counts. */
const isNumber = (id: string) => /^\d+$/.test(id);

/**
 * Gives null for an id that isn't a number, just as the callers below expect for a league that
 * isn't there.
 */
const leagueOf = async (service: Service, id: string) => (isNumber(id) ? leagueById(service, id) : null);

/** With its stations, which are asked for at the same time. */
async function matchWithStations(service: Service, id: string) {
  if (!isNumber(id)) return null;
  // Not awaited yet, so that the question for the stations starts while this one is under way.
  const asked = matchOf(service, id);
  const stations = stationsOf(service, id);
  // When the match is missing or fails, nobody awaits the stations, and their failure would be
  // reported as an unhandled rejection. The promise itself still rejects for those who do await
  // it.
  stations.catch(() => {}); // for whoever needs them
  const match = await asked;
  // The stations travel as a promise inside an object. Returned bare, the promise would be awaited
  // by the async function, and the match would have to wait for it.
  return match && { match, stations };
}

export const publicSports: SportsSite = {
  async catalog(service) {
    const today = new Date(service.now()).toISOString().slice(0, 10);
    // Without the feed or the day's list the counts are just lower, but without the leagues the
    // whole catalog fails.
    const [live, ofToday, leagues] = await Promise.all([
      liveFeed(service).catch(() => []),
      matchesOfDay(service, today).catch(() => []),
      allLeagues(service),
    ]);
    const count = (entries: readonly { sport: string }[], sport: string) =>
      entries.filter((entry) => entry.sport === sport).length;
    // A set keeps the order of insertion, so the sports of today's matches come first, then those
    // that are only live, then those that only have leagues.
    const sports = new Set([...ofToday, ...live, ...leagues].map(({ sport }) => sport));
    return [...sports].map((sport) => ({
      sport,
      name: sport.replace(/^./, (letter) => letter.toUpperCase()),
      liveCount: count(live.filter(isLive), sport),
      upcomingCount: count(
        ofToday.filter(({ state }) => state === 'NS'),
        sport,
      ),
      leagueCount: count(leagues, sport),
    }));
  },

  // The feed also names matches that have just ended or are about to begin, so they are filtered
  // out. Unlike in the catalog, a failing feed fails the call.
  live: async (service) => (await liveFeed(service)).filter(isLive),

  fixtures: (service, { date, sport }) =>
    date ? matchesOfDay(service, date, sport) : matchesOfWeek(service, sport),

  async leagues(service, { sport, country, q = '' }) {
    // Only the question by country takes the sport, so the filter below has to check it for the
    // full list.
    const leagues = country ? await leaguesOfCountry(service, country, sport) : await allLeagues(service);
    return leagues.filter(
      (league) => (!sport || isSameSport(league.sport, sport)) && isCalled(league.name, q),
    );
  },

  countries: countriesOfSport,
  knownFixtures: knownMatches,
  findTeams: (service, text) => (text.length >= MIN_SEARCH_LENGTH ? findTeams(service, text) : []),

  async fixture(service, id) {
    const inTime = patience();
    const known = await matchWithStations(service, id);
    return known && matchPage(service, known.match, inTime);
  },

  async broadcast(service, id) {
    const inTime = patience();
    const known = await matchWithStations(service, id);
    if (!known) return null;
    const { card } = known.match;
    // The guide may know it all the same.
    const [stations, otherNames] = await Promise.all([
      inTime(known.stations).catch((): Station[] => []),
      inTime(otherNamesIn(service, card.leagueName ?? '')).catch(() => new Map<string, string[]>()),
    ]);
    // A team without other names, or a failed lookup, gives an empty list, so callers needn't
    // check.
    return { card, stations, otherNames: (team) => otherNames.get(team) ?? [] };
  },

  // Null means that there is no such match. A failure to get the stations does reach the caller
  // here, unlike in broadcast.
  stations: async (service, id) => (await matchWithStations(service, id))?.stations ?? null,

  league: leagueOf,

  async teams(service, leagueId) {
    const league = await leagueOf(service, leagueId);
    return league && teamsOfLeague(service, league);
  },

  async table(service, leagueId) {
    const league = await leagueOf(service, leagueId);
    // A missing league comes through here as well and stays null; a league of another sport gets
    // an empty table.
    if (league?.sport !== 'football') return league && [];
    return standingsOf(service, leagueId, league.currentSeason);
  },

  async schedule(service, leagueId, which) {
    const league = await leagueOf(service, leagueId);
    return league && scheduleOfLeague(service, league.id, which);
  },

  async team(service, id, locale) {
    if (!isNumber(id)) return null;
    // Either schedule may fail and leave an empty list, but the team itself has to be answered.
    const [team, next, past] = await Promise.all([
      teamOf(service, id),
      scheduleOfTeam(service, id, 'next').catch(() => []),
      scheduleOfTeam(service, id, 'past').catch(() => []),
    ]);
    if (!team) return null;
    const { card, facts, descriptions } = team;
    // From 'de-AT' this takes 'DE'. Without a text in that language the English one is used, and
    // without that, null.
    const language = locale.slice(0, 2).toUpperCase();
    return { ...card, ...facts, description: descriptions[language] ?? descriptions.EN ?? null, next, past };
  },

  crest(service, type, id) {
    if (!isNumber(id) || !service.sources.sports) return null;
    // Returns at once with what is known. Undefined starts a question in the background whose
    // failure is ignored, while a known null is returned without asking again.
    const known =
      type === 'team' ? knownTeam(service, id)?.card.badgeUrl : knownLeague(service, id)?.tinyLogoUrl;
    // It will be known the next time.
    if (known === undefined) (type === 'team' ? teamOf : leagueById)(service, id, false).catch(() => {});
    return known ?? null;
  },

  known: (service, id) => cardAtHand(service, id) ?? null,
};
