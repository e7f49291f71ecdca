/*
 * Works out the sample world's sport calendar on demand, storing none of it. Rounds are counted in
 * spans of roundMs since the start of 1970, so a moment gives a round, a round gives fixtures, and
 * a fixture id leads back to its round. Seasons built from DRAFTS, weekend races and the quick cup
 * share the League type, and lookups search LEAGUES by id. Changing the order of drafts or teams
 * changes what existing ids point at.
 */
import { between } from './random';

export type Team = { id: string; name: string };
export type League = {
  id: string;
  sport: string;
  name: string;
  country: string;
  teams: Team[];
  /** How long a round takes, and how fast its matches go by. */
  roundMs: number;
  tempo: number;
  fixturesOf: (round: number) => Fixture[];
};
export type Fixture = { id: string; league: League; round: number; startMs: number; home: Side; away: Side };
/** A race has a name and nobody on the other side. */
type Side = { id: string | null; name: string };

const MINUTE_MS = 60_000;
const DAY_MS = 86_400_000;

/**
 * Hours are in UTC and may pass 24: [19, 25] reaches to 01:00 on the next day. The number of teams
 * has to be even, since a round pairs them all off.
 */
type Draft = Pick<League, 'sport' | 'name' | 'country'> & { hours: [number, number]; teams: string };

/** Kick-offs go around the world, so that something is on at every hour. New ones go to the end. */
const DRAFTS: Draft[] = [
  {
    sport: 'football',
    name: 'Harbour League',
    country: 'England',
    hours: [12, 20],
    teams:
      'Port Selwyn United,Harrow Bay,Kestrel Rovers,Whitcombe Town,Ashgrove Albion,Marrowgate City,Northmoor Athletic,Fennick Wanderers,Hollins Ferry,Dunmarra Rangers',
  },
  {
    sport: 'football',
    name: 'Anka Ligi',
    country: 'Turkey',
    hours: [13, 18],
    teams:
      'Karaburun SK,İskele Gücü,Marmara Yıldız,Ege Dalgası,Boğaz Köprü,Ufuk Gençlik,Pusula SK,Lale Bahçe',
  },
  {
    sport: 'football',
    name: 'Liga Costera',
    country: 'Spain',
    hours: [14, 20],
    teams:
      'Castelmora CF,Villa Serrano,Santa Livia,Deportivo Ribera,Atlético Meseta,Cala Rossa CD,Faro Naranja,Unión Brisa',
  },
  {
    sport: 'football',
    name: 'Eichenliga',
    country: 'Germany',
    hours: [13, 19],
    teams:
      'SV Weissental,Hafen 04,FC Lindenau,Eintracht Birke,VfL Morgenrot,Rheinwelle 1911,TSV Kompass,SC Alpenblick',
  },
  {
    sport: 'football',
    name: 'Ligue Rivage',
    country: 'France',
    hours: [13, 20],
    teams: 'Saint Aurelle,Étoile du Port,AS Pontarel,Olympique Rivage,Racing Lumière,Stade Azur',
  },
  {
    sport: 'football',
    name: 'Copa Jacarandá',
    country: 'Brazil',
    hours: [19, 25],
    teams: 'Esporte Jacarandá,Atlético Serrinha,Porto das Velas,Ribeirão Azul,Nova Aurora FC,Clube do Farol',
  },
  {
    sport: 'football',
    name: 'Hinode League',
    country: 'Japan',
    hours: [3, 10],
    teams: 'Minato Cranes,Kawanishi Blue,Asahi Ridge,Hoshino FC,Tsubaki City,Umikaze SC',
  },
  {
    sport: 'football',
    name: 'Lantern Cup',
    country: 'Europe',
    hours: [16, 20],
    teams:
      'Velmar FC,Lindholm FF,Valdoria,Tornby BK,Greyhaven City,Monteverra Calcio,Elvenes IL,Drumlin Celts',
  },
  {
    sport: 'basketball',
    name: 'Meridian Basket League',
    country: 'Europe',
    hours: [15, 20],
    teams: 'Velmar Giants,Tornby Towers,Monteverra Hawks,Greyhaven Storm,Valdoria Kings,Lindholm Bears',
  },
  {
    sport: 'basketball',
    name: 'Redwood Conference',
    country: 'United States',
    hours: [23, 27],
    teams:
      'Bayside Pelicans,Lone Pine Foxes,Prairie Thunder,Summit Goats,Coastline Rays,Big Sky Bison,Frontier Mules,Redwood Owls',
  },
  {
    sport: 'icehockey',
    name: 'Norrsken Hockey',
    country: 'Sweden',
    hours: [14, 19],
    teams: 'Elvenes Wolves,Frostheim IF,Drumlin Blades,Ostrava Steel,Brackwater Seals,Lindholm HK',
  },
  {
    sport: 'volleyball',
    name: 'Laguna Volley',
    country: 'Italy',
    hours: [15, 20],
    teams: 'Volley Laguna,Pontarel Volley,Monteverra Volley,Aurora Stella,Cala Volley,Isola Grande',
  },
  {
    sport: 'handball',
    name: 'Fjord Håndbold',
    country: 'Denmark',
    hours: [16, 19],
    teams: 'Tornby HB,Velmar HC,Saint Aurelle HB,Ravenscar HC',
  },
];

/** Leagues and teams have plain numbers for ids: the app opens followed ones by nothing else. */
const FIRST_ID = 4001;
/**
 * A team id is the league's id and a place of two digits, counted from 1: the third team of 4001
 * is 400103. teamById cuts the league back out of it.
 */
const teamsOf = (leagueId: string, names: string): Team[] =>
  names.split(',').map((name, i) => ({ id: `${leagueId}${`${i + 1}`.padStart(2, '0')}`, name }));

const DAYS_OF_ROUND = 3;

/** Everybody meets everybody, at home and away. */
const SEASONAL = DRAFTS.map(({ hours: [from, to], teams: names, ...draft }, number): League => {
  // The place in DRAFTS makes the id, so a draft put in between would shift the later leagues. The
  // ids have to stay below 4101, which the races use.
  const id = `${FIRST_ID + number}`;
  const teams = teamsOf(id, names);
  const fixturesOf = (round: number) => {
    const turn = round % (teams.length - 1);
    // The first team stays put while the rest move round by one place a turn, and opposite ends of
    // the ring meet. With four teams the turns give 0-3 and 1-2, then 0-1 and 2-3, then 0-2 and
    // 3-1, so each pair meets once in three rounds.
    const ring = [teams[0]!, ...teams.slice(1 + turn), ...teams.slice(1, 1 + turn)];
    // The second half of the cycle repeats the pairings with home and away swapped. Ten teams meet
    // in rounds 0 to 8 and again in 9 to 17; round 18 begins anew.
    const isReturn = round % (2 * (teams.length - 1)) >= teams.length - 1;
    return Array.from({ length: teams.length / 2 }, (_, pair): Fixture => {
      const [a, b] = [ring[pair]!, ring[teams.length - 1 - pair]!];
      const [home, away] = ((turn + pair) % 2 === 0) === isReturn ? [b, a] : [a, b];
      const day = round * DAYS_OF_ROUND + ((pair + number) % DAYS_OF_ROUND);
      // Kick-offs fall on quarter hours: 19 to 25 becomes 76 to 100 quarters, and 100 of them are
      // 1500 minutes, past midnight.
      const minutes = 15 * between(from * 4, to * 4, id, round, pair);
      const startMs = day * DAY_MS + minutes * MINUTE_MS;
      return { id: `${id}.${round}.${pair}`, league, round, startMs, home, away };
    });
  };
  const league: League = { ...draft, id, teams, roundMs: DAYS_OF_ROUND * DAY_MS, tempo: 1, fixturesOf };
  return league;
});

/**
 * Days count from the Thursday on which a round begins, so 1 is Friday and 3 is Sunday. The place
 * in this list becomes part of the fixture id, and progressText looks for names ending in Race.
 */
const SESSIONS = [
  { name: 'Practice 1', day: 1, minutes: 12 * 60 + 30 },
  { name: 'Practice 2', day: 1, minutes: 16 * 60 },
  { name: 'Practice 3', day: 2, minutes: 11 * 60 + 30 },
  { name: 'Qualifying', day: 2, minutes: 15 * 60 },
  { name: 'Race', day: 3, minutes: 14 * 60 },
];
const CIRCUITS = ['Velmar', 'Karaburun', 'Castelmora', 'Weissental', 'Cala Rossa', 'Harrow Bay', 'Elvenes'];

/** A race each weekend; weeks that are counted from 1970 begin on a Thursday. */
const RACES: League = {
  id: '4101',
  sport: 'formula1',
  name: 'Meridian Grand Prix',
  country: 'World',
  teams: teamsOf(
    '4101',
    'Falcone Corse,Northwind Racing,Team Halcyon,Kestrel Motors,Équipe Mistral,Ostrava GP',
  ),
  roundMs: 7 * DAY_MS,
  tempo: 1,
  // The empty name of the other side marks a fixture without an opponent, for which scoreOf gives
  // no score.
  fixturesOf: (round) =>
    SESSIONS.map(({ name, day, minutes }, i) => ({
      id: `${RACES.id}.${round}.${i}`,
      league: RACES,
      round,
      startMs: round * RACES.roundMs + day * DAY_MS + minutes * MINUTE_MS,
      home: { id: null, name: `${CIRCUITS[round % CIRCUITS.length]} Grand Prix – ${name}` },
      away: { id: null, name: '' },
    })),
};

/** Its match runs through all states within minutes, again and again. */
export const QUICK: League = {
  id: '4102',
  sport: 'football',
  name: 'Quickfire Cup',
  country: 'World',
  teams: teamsOf('4102', 'Greyhaven FC,Valdoria Athletic,Kestrel Point,Ravenscar Hill'),
  roundMs: 12 * MINUTE_MS,
  tempo: 15,
  // Kick-off comes one minute into the round. At tempo 15 the 112 minutes of a match pass in about
  // seven and a half, so the result stands for some three and a half minutes until the next round.
  fixturesOf: (round) => {
    const [home, away] = round % 2 === 0 ? QUICK.teams : QUICK.teams.slice(2);
    const startMs = round * QUICK.roundMs + MINUTE_MS;
    return [{ id: `${QUICK.id}.${round}.0`, league: QUICK, round, startMs, home: home!, away: away! }];
  },
};

export const LEAGUES = [...SEASONAL, RACES, QUICK];

export const leagueById = (id: string) => LEAGUES.find((league) => league.id === id);

export function teamById(id: string): { league: League; team: Team } | null {
  const league = leagueById(id.slice(0, 4));
  const team = league?.teams.find((candidate) => candidate.id === id);
  return league && team ? { league, team } : null;
}

/**
 * Builds the round again and takes the place from it: 4001.7.2 is the third pair of round 7. A
 * missing round turns into NaN, which fails the comparison just as a negative one does, and the
 * answer is null.
 */
export function fixtureById(id: string): Fixture | null {
  const [leagueId = '', round, place] = id.split('.');
  const league = leagueById(leagueId);
  return (Number(round) >= 0 && league?.fixturesOf(Number(round))[Number(place)]) || null;
}

export const roundAt = ({ roundMs }: League, ms: number) => Math.floor(ms / roundMs);

/** What begins within a span of time, in order. Of the quick league, only the matches around now. */
export function fixturesBetween(from: number, to: number, now: number): Fixture[] {
  return LEAGUES.flatMap((league) => {
    // Starts a round early because hours past 24 carry a match into the time of the following
    // round. The quick cup would add 840 matches for a week, so it gives three rounds around now,
    // which the filter below still holds to the span.
    const [first, last] =
      league === QUICK
        ? [roundAt(league, now) - 1, roundAt(league, now) + 1]
        : [roundAt(league, from) - 1, roundAt(league, to)];
    return Array.from({ length: last - first + 1 }, (_, i) => league.fixturesOf(first + i)).flat();
  })
    .filter(({ startMs }) => startMs >= from && startMs < to)
    .sort((a, b) => a.startMs - b.startMs);
}
