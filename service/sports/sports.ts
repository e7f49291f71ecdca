import type { SearchRes } from '../../src/api/contracts/search';
import type {
  BroadcastStationDto,
  ChannelSuggestionDto,
  FixtureCardDto,
  FixtureDetailDto,
  LeagueDto,
  SportCatalogItemDto,
  SportCountryDto,
  StandingRowDto,
  TeamDetailDto,
  TeamDto,
} from '../../src/api/contracts/sports';
import type { FollowTarget } from '../../src/api/contracts/userData';
import { Failure } from '../failure';
import { searchForm } from '../library/catalog';
import { preferencesOf } from '../preferences';
import { broadcastersOf } from '../sample/broadcasters';
import * as invented from '../sample/leagues';
import * as sample from '../sample/sports';
import type { Owner, Service } from '../service';
import { patience } from '../sources/answers';
import { whoAnswers } from '../sources/whoAnswers';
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
import {
  knownMatch,
  knownMatches,
  liveFeed,
  matchesOfDay,
  matchesOfWeek,
  matchOf,
  scheduleOfLeague,
  scheduleOfTeam,
} from './schedules';
import { findTeams, knownTeam, otherNamesIn, teamOf, teamsOfLeague } from './teams';
import { isRefusal } from './theSportsDb';
import { channelsThatShow, stationsInLibrary } from './whoShows';

const SEARCH_LIMIT = 20;
/** Shorter ones would find half the world, and cost a question each. */
const MIN_SEARCH_LENGTH = 3;

const found = <Answer>(answer: Answer | null | undefined): Answer => {
  if (answer == null) throw new Failure(404, 'not_found', 'errors.not_found');
  return answer;
};

/** Lists from whoever answers this person; empty when nobody does, or the key is refused. */
async function listFrom<Entry>(
  service: Service,
  owner: Owner,
  { source, ofSample }: { source: () => Promise<Entry[]>; ofSample: () => Entry[] },
): Promise<Entry[]> {
  const answering = whoAnswers(service, owner, 'sports');
  if (answering === 'sample') return ofSample();
  if (answering === null) return [];
  return source().catch((error) => {
    if (isRefusal(error)) return [];
    throw error;
  });
}

/** The bare id of a league or team: some references name their kind or source before it. */
export const followedId = (ref: string) => ref.replace(/^(?:tsdb|team|league):/i, '').trim();

const isNumber = (id: string) => /^\d+$/.test(id);

/** Of a league or a team; the numbers of the sample are nobody else's business. */
const isPublicId = (id: string) => isNumber(id) && !invented.isSampleId(id);

export const sportsCatalog = (service: Service, owner: Owner) =>
  listFrom<SportCatalogItemDto>(service, owner, {
    ofSample: () => sample.sportsCatalog(service),
    source: async () => {
      const today = new Date(service.now()).toISOString().slice(0, 10);
      const [live, ofToday, leagues] = await Promise.all([
        liveFeed(service).catch(() => []),
        matchesOfDay(service, today).catch(() => []),
        allLeagues(service),
      ]);
      const count = (entries: readonly { sport: string }[], sport: string) =>
        entries.filter((entry) => entry.sport === sport).length;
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
  });

export const liveFixtures = (service: Service, owner: Owner) =>
  listFrom<FixtureCardDto>(service, owner, {
    ofSample: () => sample.liveFixtures(service),
    source: async () => (await liveFeed(service)).filter(isLive),
  });

/** Those of one day in UTC, or of the week that begins. */
export const fixturesOf = (service: Service, owner: Owner, wanted: { date?: string; sport?: string }) =>
  listFrom<FixtureCardDto>(service, owner, {
    ofSample: () => sample.findFixtures(service, wanted),
    source: () =>
      wanted.date ? matchesOfDay(service, wanted.date, wanted.sport) : matchesOfWeek(service, wanted.sport),
  });

/** With its stations, which are asked for at the same time. */
async function publicMatch(service: Service, id: string) {
  const match = isNumber(id) ? matchOf(service, id) : null;
  const stations = match ? stationsOf(service, id) : Promise.resolve([]);
  stations.catch(() => {}); // for whoever needs them
  return { match: found(await match), stations };
}

export async function fixtureDetail(service: Service, id: string): Promise<FixtureDetailDto> {
  const fixture = invented.fixtureById(id);
  if (fixture) return sample.fixtureDetail(service, fixture);
  const inTime = patience();
  const { match } = await publicMatch(service, id);
  return matchPage(service, match, inTime);
}

/** The user's own channels that show a match. */
export async function channelsOfFixture(
  service: Service,
  owner: Owner,
  id: string,
): Promise<ChannelSuggestionDto[]> {
  const fixture = invented.fixtureById(id);
  if (fixture) {
    const card = sample.cardOf(service, fixture);
    return channelsThatShow(service, owner, card, { stations: broadcastersOf(service, fixture) });
  }
  const inTime = patience();
  const { match, stations: asked } = await publicMatch(service, id);
  const { card } = match;
  // The guide may know it all the same.
  const [stations, otherNames] = await Promise.all([
    inTime(asked).catch((): Station[] => []),
    inTime(otherNamesIn(service, card.leagueName ?? '')).catch(() => new Map<string, string[]>()),
  ]);
  const namesOf = (team: string) => otherNames.get(team) ?? [];
  return channelsThatShow(service, owner, card, { stations, otherNames: namesOf });
}

/** All stations that show a match, whoever has them. */
export async function broadcastersOfFixture(
  service: Service,
  owner: Owner,
  id: string,
): Promise<BroadcastStationDto[]> {
  const fixture = invented.fixtureById(id);
  if (fixture) return stationsInLibrary(service, owner, broadcastersOf(service, fixture));
  const { stations } = await publicMatch(service, id);
  return stationsInLibrary(service, owner, await stations);
}

export const findLeagues = (
  service: Service,
  owner: Owner,
  wanted: { sport?: string; country?: string; q?: string },
) =>
  listFrom<LeagueDto>(service, owner, {
    ofSample: () => sample.findLeagues(service, wanted),
    source: async () => {
      const { sport, country, q = '' } = wanted;
      const leagues = country ? await leaguesOfCountry(service, country, sport) : await allLeagues(service);
      return leagues.filter(
        (league) => (!sport || isSameSport(league.sport, sport)) && isCalled(league.name, q),
      );
    },
  });

const isCalled = (name: string, text: string) => searchForm(name).includes(searchForm(text));

const publicLeague = async (service: Service, id: string) =>
  found(isPublicId(id) ? await leagueById(service, id) : null);

export async function leagueOf(service: Service, id: string): Promise<LeagueDto> {
  const league = invented.leagueById(id);
  return league ? sample.leagueCard(service, league) : publicLeague(service, id);
}

export async function teamsOf(service: Service, id: string): Promise<TeamDto[]> {
  const league = invented.leagueById(id);
  return league ? sample.teamsOf(service, league) : teamsOfLeague(service, await publicLeague(service, id));
}

export async function tableOf(service: Service, id: string): Promise<StandingRowDto[]> {
  const league = invented.leagueById(id);
  if (league) return sample.standingsOf(service, league) ?? [];
  const { sport, currentSeason } = await publicLeague(service, id);
  return sport === 'football' ? standingsOf(service, id, currentSeason) : [];
}

export async function scheduleOf(
  service: Service,
  id: string,
  which: 'next' | 'past',
): Promise<FixtureCardDto[]> {
  const league = invented.leagueById(id);
  return league
    ? sample.leagueSchedule(service, league, which)
    : scheduleOfLeague(service, (await publicLeague(service, id)).id, which);
}

export async function teamDetail(service: Service, owner: Owner, id: string): Promise<TeamDetailDto> {
  if (!isPublicId(id)) return found(sample.teamDetail(service, id));
  const [team, next, past] = await Promise.all([
    teamOf(service, id),
    scheduleOfTeam(service, id, 'next').catch(() => []),
    scheduleOfTeam(service, id, 'past').catch(() => []),
  ]);
  const { card, facts, descriptions } = found(team);
  const language = preferencesOf(service, owner).locale.slice(0, 2).toUpperCase();
  return { ...card, ...facts, description: descriptions[language] ?? descriptions.EN ?? null, next, past };
}

export const sportCountries = (service: Service, owner: Owner, sport: string) =>
  listFrom<SportCountryDto>(service, owner, {
    ofSample: () => sample.sportCountries(sport),
    source: () => countriesOfSport(service, sport),
  });

/** What a followed team or league looks like; null when that isn't known at once. */
export function crestOf(service: Service, type: FollowTarget['entityType'], ref: string): string | null {
  if (type !== 'team' && type !== 'league') return null;
  const id = followedId(ref);
  if (invented.isSampleId(id)) return sample.crestOf(service, type, id);
  if (!isPublicId(id) || !service.sources.sports) return null;
  const known =
    type === 'team' ? knownTeam(service, id)?.card.badgeUrl : knownLeague(service, id)?.tinyLogoUrl;
  // It will be known the next time.
  if (known === undefined) (type === 'team' ? teamOf : leagueById)(service, id, false).catch(() => {});
  return known ?? null;
}

/** Who plays in a match; null when that isn't known at once. */
export function fixtureNames(service: Service, id: string): { home: string; away: string } | null {
  const fixture = invented.fixtureById(id);
  if (fixture) return { home: fixture.home.name, away: fixture.away.name };
  const match = knownMatch(service, id)?.card ?? knownMatches(service).find((card) => card.id === id);
  return match ? { home: match.homeTeam, away: match.awayTeam } : null;
}

/** Matches, leagues and teams by their names. */
export async function findSports(
  service: Service,
  owner: Owner,
  text: string,
): Promise<Pick<SearchRes, 'sports' | 'leagues' | 'teams'>> {
  const answering = whoAnswers(service, owner, 'sports');
  if (!text || !answering) return { sports: [], leagues: [], teams: [] };
  const isSample = answering === 'sample';
  const isWorthAsking = text.length >= MIN_SEARCH_LENGTH;
  const matches = isSample ? sample.findFixtures(service, {}) : knownMatches(service);
  const [leagues, teams] = await Promise.all([
    // The search goes on without what fails.
    findLeagues(service, owner, { q: text }).catch(() => []),
    isSample
      ? sample.findTeams(service, text)
      : isWorthAsking
        ? findTeams(service, text).catch(() => [])
        : [],
  ]);
  return {
    sports: matches
      .filter(({ homeTeam, awayTeam }) => isCalled(homeTeam, text) || isCalled(awayTeam, text))
      .slice(0, SEARCH_LIMIT),
    leagues: leagues.slice(0, SEARCH_LIMIT),
    teams: teams.slice(0, SEARCH_LIMIT),
  };
}
