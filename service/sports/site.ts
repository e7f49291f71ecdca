import type {
  FixtureCardDto,
  FixtureDetailDto,
  LeagueDto,
  SportCatalogItemDto,
  SportCountryDto,
  StandingRowDto,
  TeamDetailDto,
  TeamDto,
} from '../../src/api/contracts/sports';
import type { Service } from '../service';
import type { Station } from './findChannels';

type Told<Answer> = Answer | Promise<Answer>;

/** How a match is found in somebody's channels. */
export type Broadcast = {
  card: FixtureCardDto;
  stations: readonly Station[];
  /** Those of a team. */
  otherNames?: (team: string) => readonly string[];
};

/** Whom to ask about sports. Null stands for an id that is known to nobody there. */
export type SportsSite = {
  catalog: (service: Service) => Told<SportCatalogItemDto[]>;
  live: (service: Service) => Told<FixtureCardDto[]>;
  /** Those of one day in UTC, or of the week that begins. */
  fixtures: (service: Service, wanted: { date?: string; sport?: string }) => Told<FixtureCardDto[]>;
  leagues: (service: Service, wanted: { sport?: string; country?: string; q?: string }) => Told<LeagueDto[]>;
  countries: (service: Service, sport: string) => Told<SportCountryDto[]>;
  /** Matches that can be searched without a wait. */
  knownFixtures: (service: Service) => FixtureCardDto[];
  findTeams: (service: Service, text: string) => Told<TeamDto[]>;

  fixture: (service: Service, id: string) => Told<FixtureDetailDto | null>;
  broadcast: (service: Service, id: string) => Told<Broadcast | null>;
  /** All that show a match. */
  stations: (service: Service, id: string) => Told<Station[] | null>;
  league: (service: Service, id: string) => Told<LeagueDto | null>;
  teams: (service: Service, leagueId: string) => Told<TeamDto[] | null>;
  table: (service: Service, leagueId: string) => Told<StandingRowDto[] | null>;
  schedule: (service: Service, leagueId: string, which: 'next' | 'past') => Told<FixtureCardDto[] | null>;
  team: (service: Service, id: string, locale: string) => Told<TeamDetailDto | null>;

  /** Null when it isn't known at once. */
  crest: (service: Service, type: 'team' | 'league', id: string) => string | null;
  /** A match as far as it is known at once. */
  known: (service: Service, fixtureId: string) => FixtureCardDto | null;
};

declare module '../service' {
  interface Sites {
    sports: SportsSite;
  }
}
