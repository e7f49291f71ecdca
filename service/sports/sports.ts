/*
 * Passes each question about sports to the site that can answer it. Lists and the search go to
 * whoever answers the person, while a single match, league or team goes to the sample or the
 * public source, as its id tells. Where nobody answers, lists are empty; an id that the site
 * doesn't know becomes a not-found failure, except in crestOf and knownFixture, which hand on
 * null.
 */
import { followedId } from '../../src/api/contracts/refs';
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
import { notFound } from '../failure';
import { preferencesOf } from '../preferences';
import type { Owner, Service } from '../service';
import { isSampleLeagueOrTeam, isSampleMatch } from '../sources/sampleIds';
import { whoAnswers } from '../sources/whoAnswers';
import { isCalled } from './names';
import { publicSports } from './publicSports';
import type { SportsSite } from './site';
import { isRefusal } from './theSportsDb';
import { channelsThatShow, stationsInLibrary } from './whoShows';

/**
 * Holds for matches, leagues and teams separately, so a search gives at most 60 entries.
 */
const SEARCH_LIMIT = 20;

/**
 * Just null fails. An empty list passes, so a league without a table answers [] and not 404.
 */
const found = <Answer>(answer: Answer | null): Answer => {
  if (answer === null) throw notFound();
  return answer;
};

/** Lists from whoever answers this person; empty when nobody does, or the key is refused. */
async function listFrom<Entry>(
  service: Service,
  owner: Owner,
  ask: (site: SportsSite) => Entry[] | Promise<Entry[]>,
): Promise<Entry[]> {
  const site = whoAnswers(service, owner, 'sports', publicSports);
  if (!site) return [];
  try {
    // The await is needed: without it a rejected promise would leave the function past the catch
    // below.
    return await ask(site);
  } catch (error) {
    // A refused key looks like a source with nothing to tell. Other errors go on to the caller, so
    // that an outage isn't taken for an empty day.
    if (isRefusal(error)) return [];
    throw error;
  }
}

/** Whoever gave the id of a league or a team. */
const siteOf = (service: Service, id: string) =>
  isSampleLeagueOrTeam(id) ? service.sample.sports : publicSports;

/**
 * Matches have a check of their own, as their ids in the sample look different: 4001.9.0 is a
 * match of league 4001.
 */
const siteOfMatch = (service: Service, id: string) =>
  isSampleMatch(id) ? service.sample.sports : publicSports;

export const sportsCatalog = (service: Service, owner: Owner) =>
  listFrom<SportCatalogItemDto>(service, owner, (site) => site.catalog(service));

export const liveFixtures = (service: Service, owner: Owner) =>
  listFrom<FixtureCardDto>(service, owner, (site) => site.live(service));

/** Those of one day in UTC, or of the week that begins. */
export const fixturesOf = (service: Service, owner: Owner, wanted: { date?: string; sport?: string }) =>
  listFrom<FixtureCardDto>(service, owner, (site) => site.fixtures(service, wanted));

export const findLeagues = (
  service: Service,
  owner: Owner,
  wanted: { sport?: string; country?: string; q?: string },
) => listFrom<LeagueDto>(service, owner, (site) => site.leagues(service, wanted));

export const sportCountries = (service: Service, owner: Owner, sport: string) =>
  listFrom<SportCountryDto>(service, owner, (site) => site.countries(service, sport));

/**
 * Needs no owner, because the id alone decides who is asked.
 */
export const fixtureDetail = async (service: Service, id: string): Promise<FixtureDetailDto> =>
  found(await siteOfMatch(service, id).fixture(service, id));

/** The user's own channels that show a match. */
export async function channelsOfFixture(
  service: Service,
  owner: Owner,
  id: string,
): Promise<ChannelSuggestionDto[]> {
  // `known` keeps the stations and, if given, the other names of teams; both help to recognise
  // channels.
  const { card, ...known } = found(await siteOfMatch(service, id).broadcast(service, id));
  return channelsThatShow(service, owner, card, known);
}

/** All stations that show a match, whoever has them. */
export const broadcastersOfFixture = async (
  service: Service,
  owner: Owner,
  id: string,
): Promise<BroadcastStationDto[]> =>
  stationsInLibrary(service, owner, found(await siteOfMatch(service, id).stations(service, id)));

export const leagueOf = async (service: Service, id: string): Promise<LeagueDto> =>
  found(await siteOf(service, id).league(service, id));

export const teamsOf = async (service: Service, leagueId: string): Promise<TeamDto[]> =>
  found(await siteOf(service, leagueId).teams(service, leagueId));

export const tableOf = async (service: Service, leagueId: string): Promise<StandingRowDto[]> =>
  found(await siteOf(service, leagueId).table(service, leagueId));

export const scheduleOf = async (
  service: Service,
  leagueId: string,
  which: 'next' | 'past',
): Promise<FixtureCardDto[]> => found(await siteOf(service, leagueId).schedule(service, leagueId, which));

/**
 * The owner matters just for the locale, not for who is asked.
 */
export const teamDetail = async (service: Service, owner: Owner, id: string): Promise<TeamDetailDto> =>
  found(await siteOf(service, id).team(service, id, preferencesOf(service, owner).locale));

/** What a followed team or league looks like; null when that isn't known at once. */
export function crestOf(service: Service, type: FollowTarget['entityType'], ref: string): string | null {
  // Other things that can be followed have no crest here.
  if (type !== 'team' && type !== 'league') return null;
  // The site is chosen by the bare id, so the ref has to be taken apart first: tsdb:4400 holds
  // 4400.
  const id = followedId(ref);
  return siteOf(service, id).crest(service, type, id);
}

/** A match as far as it is known at once. */
export const knownFixture = (service: Service, id: string) => siteOfMatch(service, id).known(service, id);

/** Matches, leagues and teams by their names. */
export async function findSports(
  service: Service,
  owner: Owner,
  text: string,
): Promise<Pick<SearchRes, 'sports' | 'leagues' | 'teams'>> {
  // An empty text asks nobody and finds nothing.
  const site = text ? whoAnswers(service, owner, 'sports', publicSports) : null;
  if (!site) return { sports: [], leagues: [], teams: [] };
  // The search goes on without what fails.
  const [leagues, teams] = await Promise.all([
    findLeagues(service, owner, { q: text }).catch(() => []),
    Promise.resolve(site.findTeams(service, text)).catch(() => []),
  ]);
  // Matches cause no question of their own: they are filtered from those already known, after the
  // wait for leagues and teams. One team with a fitting name is enough.
  return {
    sports: site
      .knownFixtures(service)
      .filter(({ homeTeam, awayTeam }) => isCalled(homeTeam, text) || isCalled(awayTeam, text))
      .slice(0, SEARCH_LIMIT),
    leagues: leagues.slice(0, SEARCH_LIMIT),
    teams: teams.slice(0, SEARCH_LIMIT),
  };
}
