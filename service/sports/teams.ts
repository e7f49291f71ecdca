/*
 * Turns rows of the sports database into the app's team cards and keeps the results in
 * `service.answers` with a term of one day. A lookup by id ends in `describe`, which adds facts
 * and descriptions; searches by league or by name stop at the card from `teamCard`. Rows without
 * an id or a name drop out there, so callers get usable teams, an empty list or null.
 */
import type { LeagueDto, TeamDetailDto, TeamDto } from '../../src/api/contracts/sports';
import type { Service } from '../service';
import type { Turn } from '../sources/source';
import { sportOf } from './matches';
import { askSportsDb, type Row, sized } from './theSportsDb';

const DAY_MS = 86_400_000;

type Team = { card: TeamDto; facts: Omit<TeamDetailDto, keyof TeamDto | 'next' | 'past' | 'description'> } & {
  /** By language, in capital letters. */
  descriptions: Partial<Record<string, string>>;
};

const teamKey = (id: string) => `sportsdb team ${id}`;

/**
 * Shares its key with `teamOf`, so it can find what that one has kept. It passes no loader and so
 * has no way to ask for a missing team.
 */
export const knownTeam = (service: Service, id: string) => service.answers.known<Team>(teamKey(id));

/** Null when there is no such team. */
export async function teamOf(service: Service, id: string, isUrgent = true): Promise<Team | null> {
  const team = await service.answers.keep(teamKey(id), DAY_MS, async () => {
    const rows = await askSportsDb(service, 'lookupteam', { id }, { isUrgent });
    // An empty answer, a list without rows and a row without id or name all end as undefined here,
    // which `teamOf` turns into null.
    return rows?.[0] && (describe(rows[0]) ?? undefined);
  });
  return team ?? null;
}

/** They are found by its name, so that those of others with the same name come along. */
export async function teamsOfLeague(service: Service, { id, name }: LeagueDto): Promise<TeamDto[]> {
  const teams = await namedTeams(service, name);
  // Only a team that names this very league but carries another id is dropped. Asked for league 10
  // called "Premier", a team with league 20 "Premier" goes, while one with league 20 "Cup" stays,
  // as does one without a league id.
  return teams
    .map(({ card }) => card)
    .filter(({ leagueId, leagueName }) => !leagueId || leagueId === id || leagueName !== name);
}

/** What the teams of a league are called beside their names, by these. */
export async function otherNamesIn(service: Service, league: string): Promise<Map<string, string[]>> {
  const teams = await namedTeams(service, league, { share: 0.9 });
  return new Map(teams.map(({ card, otherNames }) => [card.name, otherNames]));
}

type NamedTeam = { card: TeamDto; otherNames: string[] };

const namedTeams = (service: Service, league: string, turn?: Turn): Promise<NamedTeam[]> =>
  keepTeams(service, `sportsdb named teams of ${league}`, async () => {
    const rows = await askSportsDb(service, 'search_all_teams', { l: league }, turn);
    return rows?.flatMap((row) => {
      const card = teamCard(row);
      // Both fields can hold several names. "Reds; The Reds" and "RED" give three of them, and a
      // missing field leaves an empty piece that the filter takes out.
      const others = `${row.strTeamAlternate ?? ''},${row.strTeamShort ?? ''}`.split(/\s*[,;/]\s*/);
      return card ? { card, otherNames: others.filter(Boolean) } : [];
    });
  });

export const findTeams = (service: Service, name: string): Promise<TeamDto[]> =>
  keepTeams(service, `sportsdb teams called ${name}`, async () => {
    const rows = await askSportsDb(service, 'searchteams', { t: name });
    return rows?.flatMap((row) => teamCard(row) ?? []);
  });

/**
 * Callers get a list in any case: a load that ends undefined becomes an empty one.
 */
const keepTeams = async <Team>(service: Service, key: string, load: () => Promise<Team[] | undefined>) =>
  (await service.answers.keep(key, DAY_MS, load)) ?? [];

function teamCard(row: Row): TeamDto | null {
  if (!row.idTeam || !row.strTeam) return null;
  return {
    id: row.idTeam,
    name: row.strTeam,
    shortName: row.strTeamShort ?? null,
    sport: sportOf(row.strSport),
    leagueId: row.idLeague ?? null,
    leagueName: row.strLeague ?? null,
    badgeUrl: sized(row.strBadge, 'small'),
  };
}

function describe(row: Row): Team | null {
  const card = teamCard(row);
  if (!card) return null;
  const { strStadium: stadium = null, strCountry: country = null, intFormedYear } = row;
  // What follows the prefix is the language, so `strDescriptionEN` ends up under `EN`.
  const descriptions = Object.entries(row).flatMap(([name, text]) =>
    name.startsWith('strDescription') ? [[name.slice('strDescription'.length), text]] : [],
  );
  // A founding year of "0" means that none is known, and becomes null.
  return {
    card,
    facts: { stadium, country, formedYear: intFormedYear === '0' ? null : intFormedYear },
    descriptions: Object.fromEntries(descriptions),
  };
}
