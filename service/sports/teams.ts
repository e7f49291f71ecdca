import type { LeagueDto, TeamDetailDto, TeamDto } from '../../src/api/contracts/sports';
import type { Service } from '../service';
import { sportOf } from './matches';
import { askSportsDb, type Row, sized } from './theSportsDb';

const DAY_MS = 86_400_000;

type Team = { card: TeamDto; facts: Omit<TeamDetailDto, keyof TeamDto | 'next' | 'past' | 'description'> } & {
  /** By language, in capital letters. */
  descriptions: Partial<Record<string, string>>;
};

const teamKey = (id: string) => `sportsdb team ${id}`;

export const knownTeam = (service: Service, id: string) => service.answers.known<Team>(teamKey(id));

/** Null when there is no such team. */
export async function teamOf(service: Service, id: string, isUrgent = true): Promise<Team | null> {
  const team = await service.answers.keep(teamKey(id), DAY_MS, async () => {
    const rows = await askSportsDb(service, 'lookupteam', { id }, isUrgent);
    return rows?.[0] && (describe(rows[0]) ?? undefined);
  });
  return team ?? null;
}

/** They are found by its name, so that those of others with the same name come along. */
export async function teamsOfLeague(service: Service, { id, name }: LeagueDto): Promise<TeamDto[]> {
  const teams = await keepTeams(service, `sportsdb teams of ${name}`, 'search_all_teams', { l: name });
  return teams.filter(({ leagueId, leagueName }) => !leagueId || leagueId === id || leagueName !== name);
}

export const findTeams = (service: Service, name: string) =>
  keepTeams(service, `sportsdb teams called ${name}`, 'searchteams', { t: name });

async function keepTeams(service: Service, key: string, file: string, question: Record<string, string>) {
  const teams = await service.answers.keep(key, DAY_MS, async () => {
    const rows = await askSportsDb(service, file, question);
    return rows?.flatMap((row) => teamCard(row) ?? []);
  });
  return teams ?? [];
}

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
  const descriptions = Object.entries(row).flatMap(([name, text]) =>
    name.startsWith('strDescription') ? [[name.slice('strDescription'.length), text]] : [],
  );
  return {
    card,
    facts: { stadium, country, formedYear: intFormedYear === '0' ? null : intFormedYear },
    descriptions: Object.fromEntries(descriptions),
  };
}
