import { setTimeout } from 'node:timers/promises';
import type { LeagueDto, SportCountryDto, StandingRowDto } from '../../src/api/contracts/sports';
import type { Service } from '../service';
import { isSameSport, sportOf, theirSport } from './matches';
import { askSportsDb, isRefusal, numberOf, type Row, sized } from './theSportsDb';

const HOUR_MS = 3_600_000;
const DAY_MS = 24 * HOUR_MS;
const WEEK_MS = 7 * DAY_MS;

const LIST_KEY = 'sportsdb leagues';
const COUNTRIES_KEY = 'sportsdb countries';
const countryKey = (country: string) => `sportsdb leagues of ${country}`;
const leagueKey = (id: string) => `sportsdb league ${id}`;

/** The plain list names all leagues but tells neither country nor crest; the directory adds what it has. */
export async function allLeagues(service: Service): Promise<LeagueDto[]> {
  void fillDirectory(service);
  await keepLeagues(service, LIST_KEY, () => askSportsDb(service, 'all_leagues', {}));
  return knownLeagues(service);
}

export function knownLeagues({ answers }: Service): LeagueDto[] {
  const countries = answers.known<string[]>(COUNTRIES_KEY) ?? [];
  const listed = answers.known<LeagueDto[]>(LIST_KEY) ?? [];
  const described = countries.flatMap((country) => answers.known<LeagueDto[]>(countryKey(country)) ?? []);
  // A map keeps the place that a league had first.
  return [...new Map([...listed, ...described].map((league) => [league.id, league])).values()];
}

/** The leagues of a country, asked for by themselves: the directory may not have come so far. */
export async function leaguesOfCountry(service: Service, country: string, sport?: string) {
  const known = knownLeagues(service).filter((league) => league.country === country);
  const asked = await keepLeagues(
    service,
    countryKey(sport ? `${country} in ${sport}` : country),
    () =>
      askSportsDb(service, 'search_all_leagues', {
        c: country,
        ...(sport && { s: sportName(service, sport) }),
      }),
    country,
  );
  return [...new Map([...known, ...asked].map((league) => [league.id, league])).values()];
}

/** As the source writes it. The app leaves out the blanks. */
export const sportName = (service: Service, sport: string) =>
  theirSport(knownLeagues(service).find((league) => isSameSport(league.sport, sport))?.sport ?? sport);

export async function countriesOfSport(service: Service, sport: string): Promise<SportCountryDto[]> {
  const leagueCounts = new Map<string, number>();
  for (const league of await allLeagues(service))
    if (league.country && isSameSport(league.sport, sport))
      leagueCounts.set(league.country, (leagueCounts.get(league.country) ?? 0) + 1);
  return [...leagueCounts]
    .map(([country, leagueCount]) => ({ country, leagueCount }))
    .sort((a, b) => a.country.localeCompare(b.country));
}

/** Null when there is no such league. */
export async function leagueById(service: Service, id: string, isUrgent = true): Promise<LeagueDto | null> {
  const [league] = await keepLeagues(service, leagueKey(id), () =>
    askSportsDb(service, 'lookupleague', { id }, { isUrgent }),
  );
  return league ?? null;
}

/** As it was told by itself: the list of all takes long to read, and may lack its crest. */
export const knownLeague = ({ answers }: Service, id: string): LeagueDto | undefined =>
  answers.known<LeagueDto[]>(leagueKey(id))?.[0];

/** Only football has tables. */
export async function standingsOf(
  service: Service,
  leagueId: string,
  season: string | null | undefined,
): Promise<StandingRowDto[]> {
  if (!season) return [];
  const load = async () => {
    const rows = await askSportsDb(service, 'lookuptable', { l: leagueId, s: season });
    return rows?.flatMap((row) => standingOf(row) ?? []);
  };
  // The app keeps a table for half an hour, so it had better not be last week's.
  return (await service.answers.keep(`sportsdb table ${leagueId} ${season}`, HOUR_MS, load, HOUR_MS)) ?? [];
}

function standingOf(row: Row): StandingRowDto | null {
  if (!row.strTeam) return null;
  return {
    rank: numberOf(row.intRank) ?? 0,
    team: row.strTeam,
    teamId: row.idTeam ?? null,
    badge: sized(row.strBadge?.replace(/\/(?:tiny|small|medium)$/, ''), 'tiny'),
    played: numberOf(row.intPlayed) ?? 0,
    win: numberOf(row.intWin) ?? 0,
    draw: numberOf(row.intDraw) ?? 0,
    loss: numberOf(row.intLoss) ?? 0,
    gd: numberOf(row.intGoalDifference) ?? 0,
    points: numberOf(row.intPoints) ?? 0,
  };
}

async function keepLeagues(
  { answers }: Service,
  key: string,
  ask: () => Promise<Row[] | undefined>,
  country?: string,
): Promise<LeagueDto[]> {
  const load = async () => (await ask())?.flatMap((row) => leagueCard(row, country) ?? []);
  return (await answers.keep(key, WEEK_MS, load)) ?? [];
}

function leagueCard(row: Row, country?: string): LeagueDto | null {
  if (!row.idLeague || !row.strLeague) return null;
  return {
    id: row.idLeague,
    sport: sportOf(row.strSport),
    name: row.strLeague,
    country: row.strCountry ?? country ?? null,
    logoUrl: row.strBadge ?? null,
    tinyLogoUrl: sized(row.strBadge, 'tiny'),
    fullLogoUrl: row.strLogo ?? null,
    bannerUrl: row.strBanner ?? null,
    currentSeason: row.strCurrentSeason ?? null,
    priority: 1,
  };
}

const filling = new WeakSet<Service>();
const REST_MS = 20_000;
/** Where leagues of several countries are at home. */
const REGIONS = ['World', 'Europe', 'International'];

/** Nobody tells the leagues of all countries at once, so they are asked for one by one, behind all else. */
async function fillDirectory(service: Service) {
  if (filling.has(service)) return;
  filling.add(service);
  const { answers, closing } = service;
  try {
    const countries = await answers.keep(COUNTRIES_KEY, WEEK_MS, async () => {
      const rows = await askSportsDb(service, 'all_countries', {}, { isUrgent: false });
      return rows && [...REGIONS, ...rows.flatMap((row) => row.name_en ?? [])];
    });
    for (const country of new Set(countries)) {
      const load = async () => {
        const rows = await askSportsDb(service, 'search_all_leagues', { c: country }, { isUrgent: false });
        return rows?.flatMap((row) => leagueCard(row, country) ?? []);
      };
      // One that takes too long comes later; one that fails has its turn the next time.
      await answers.keep(countryKey(country), WEEK_MS, load, WEEK_MS).catch((error) => {
        if (isRefusal(error)) throw error;
        return setTimeout(REST_MS, null, { signal: closing });
      });
    }
  } catch {
    // It goes on when somebody looks at leagues again.
  } finally {
    filling.delete(service);
  }
}
