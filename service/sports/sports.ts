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
import { fixtureBroadcasters, fixtureChannels } from '../sample/broadcasters';
import { fixtureById, leagueById } from '../sample/leagues';
import * as sample from '../sample/sports';
import type { Owner, Service } from '../service';
import { whoAnswers } from '../sources/whoAnswers';

const SEARCH_LIMIT = 20;

const found = <Answer>(answer: Answer | null | undefined): Answer => {
  if (answer == null) throw new Failure(404, 'not_found', 'errors.not_found');
  return answer;
};

const isSample = (service: Service, owner: Owner) => whoAnswers(service, owner, 'sports') === 'sample';

export async function sportsCatalog(service: Service, owner: Owner): Promise<SportCatalogItemDto[]> {
  return isSample(service, owner) ? sample.sportsCatalog(service) : [];
}

export async function liveFixtures(service: Service, owner: Owner): Promise<FixtureCardDto[]> {
  return isSample(service, owner) ? sample.liveFixtures(service) : [];
}

/** Those of one day in UTC, or of the week that begins. */
export async function fixturesOf(
  service: Service,
  owner: Owner,
  wanted: { date?: string; sport?: string },
): Promise<FixtureCardDto[]> {
  return isSample(service, owner) ? sample.findFixtures(service, wanted) : [];
}

export const fixtureDetail = async (service: Service, id: string): Promise<FixtureDetailDto> =>
  sample.fixtureDetail(service, found(fixtureById(id)));

/** The user's own channels that show a match. */
export const channelsOfFixture = async (
  service: Service,
  owner: Owner,
  id: string,
): Promise<ChannelSuggestionDto[]> => fixtureChannels(service, owner, found(fixtureById(id)));

/** All stations that show a match, whoever has them. */
export const broadcastersOfFixture = async (
  service: Service,
  owner: Owner,
  id: string,
): Promise<BroadcastStationDto[]> => fixtureBroadcasters(service, owner, found(fixtureById(id)));

export async function findLeagues(
  service: Service,
  owner: Owner,
  wanted: { sport?: string; country?: string; q?: string },
): Promise<LeagueDto[]> {
  return isSample(service, owner) ? sample.findLeagues(service, wanted) : [];
}

export const leagueOf = async (service: Service, id: string): Promise<LeagueDto> =>
  sample.leagueCard(service, found(leagueById(id)));

export const teamsOfLeague = async (service: Service, id: string): Promise<TeamDto[]> =>
  sample.teamsOf(service, found(leagueById(id)));

export const standingsOf = async (service: Service, id: string): Promise<StandingRowDto[]> =>
  sample.standingsOf(service, found(leagueById(id))) ?? [];

export const scheduleOf = async (
  service: Service,
  id: string,
  which: 'next' | 'past',
): Promise<FixtureCardDto[]> => sample.leagueSchedule(service, found(leagueById(id)), which);

export const teamOf = async (service: Service, id: string): Promise<TeamDetailDto> =>
  found(sample.teamDetail(service, id));

export async function sportCountries(
  service: Service,
  owner: Owner,
  sport: string,
): Promise<SportCountryDto[]> {
  return isSample(service, owner) ? sample.sportCountries(sport) : [];
}

/** What a followed team or league looks like; null when that isn't known at once. */
export const crestOf = (service: Service, type: FollowTarget['entityType'], ref: string): string | null =>
  sample.crestOf(service, type, ref);

/** Who plays in a match; null when that isn't known at once. */
export const fixtureNames = (_service: Service, id: string): { home: string; away: string } | null =>
  sample.fixtureNames(id);

/** Matches, leagues and teams by their names. */
export async function findSports(
  service: Service,
  owner: Owner,
  text: string,
): Promise<Pick<SearchRes, 'sports' | 'leagues' | 'teams'>> {
  if (!text || !isSample(service, owner)) return { sports: [], leagues: [], teams: [] };
  const wanted = searchForm(text);
  const matches = (name: string) => searchForm(name).includes(wanted);
  return {
    sports: sample
      .findFixtures(service, {})
      .filter(({ homeTeam, awayTeam }) => matches(homeTeam) || matches(awayTeam))
      .slice(0, SEARCH_LIMIT),
    leagues: sample.findLeagues(service, { q: text }),
    teams: sample.findTeams(service, text).slice(0, SEARCH_LIMIT),
  };
}
