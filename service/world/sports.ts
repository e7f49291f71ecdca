/*
 * Invents a sports world from a fixed table of leagues, the clock and seeded draws. A round number
 * counted from the Unix epoch yields the pairings and kick-offs, the time since kick-off yields
 * the state and minute, and these yield score, events and statistics. No fixture is stored: it is
 * rebuilt from its id or round whenever it is needed, so lists, details and tables agree only as
 * long as the same seeds give the same draws. The score watcher alone keeps state, a map of what
 * it saw on its last tick.
 */
import type { ShelfItem } from '../../src/api/contracts/home';
import type {
  BroadcastStationDto,
  ChannelSuggestionDto,
  FixtureCardDto,
  FixtureDetailDto,
  FixtureEventDto,
  FixtureState,
  LeagueDto,
  SportCatalogItemDto,
  SportCountryDto,
  StandingRowDto,
  TeamDetailDto,
  TeamDto,
} from '../../src/api/contracts/sports';
import type { FollowTarget } from '../../src/api/contracts/userData';
import { playlistIdsOf } from '../library/playlists';
import { searchItems } from '../library/reading';
import type { Owner, Service } from '../service';
import { between, chance, pick } from './random';
import { artUrl, personName } from './titleFacts';

/**
 * The number of teams has to be even, since a round pairs all of them off, and the ids must hold
 * no dot, because fixture and team ids are split at dots.
 */
type League = {
  id: string;
  sport: string;
  name: string;
  country: string;
  teams: string[];
  daysBetween: number;
};

const teams = (text: string) => text.split(',');

const LEAGUES: League[] = [
  {
    id: 'f1',
    sport: 'football',
    name: 'Albion Premier Division',
    country: 'England',
    daysBetween: 2,
    teams: teams(
      'Port Selwyn United,Harrow Bay,Kestrel Rovers,Whitcombe Town,Ashgrove Albion,Marrowgate City,Northmoor Athletic,Fennick Wanderers,Hollins Ferry,Dunmarra Rangers',
    ),
  },
  {
    id: 'f2',
    sport: 'football',
    name: 'Süper Lig Anadolu',
    country: 'Turkey',
    daysBetween: 2,
    teams: teams(
      'Karaburun SK,Iskele Gücü,Marmara Yıldız,Ege Spor,Boğaz FK,Ufuk Gençlik,Pusula SK,Lale Spor',
    ),
  },
  {
    id: 'f3',
    sport: 'football',
    name: 'Liga Costera',
    country: 'Spain',
    daysBetween: 3,
    teams: teams(
      'Castelmora CF,Villa Serrano,Santa Livia,Real Ribera,Atlético Meseta,Cala Rossa CD,Faro Naranja,Unión Brisa',
    ),
  },
  {
    id: 'f4',
    sport: 'football',
    name: 'Nordliga',
    country: 'Germany',
    daysBetween: 3,
    teams: teams(
      'SV Weissental,Hafen 04,FC Lindenau,Eintracht Birke,VfL Morgenrot,Rheinwelle 1911,TSV Kompass,SC Alpenblick',
    ),
  },
  {
    id: 'b1',
    sport: 'basketball',
    name: 'Continental Basket League',
    country: 'Europe',
    daysBetween: 2,
    teams: teams(
      'Velmar Giants,Tornby Towers,Monteverra Hawks,Greyhaven Storm,Valdoria Kings,Lindholm Bears',
    ),
  },
  {
    id: 'i1',
    sport: 'ice hockey',
    name: 'Northern Ice League',
    country: 'Sweden',
    daysBetween: 2,
    teams: teams('Elvenes Wolves,Frostheim IF,Drumlin Blades,Ostrava Steel,Brackwater Seals,Lindholm HK'),
  },
  {
    id: 'v1',
    sport: 'volleyball',
    name: 'Adriatic Volley Cup',
    country: 'Italy',
    daysBetween: 4,
    teams: teams('Laguna Volley,Pontarel VC,Monteverra Volley,Aurora Stella,Cala Volley,Isola VB'),
  },
  {
    id: 'h1',
    sport: 'handball',
    name: 'Handball Supercup',
    country: 'Denmark',
    daysBetween: 4,
    teams: teams('Tornby HB,Velmar HC,Saint Aurelle HB,Ravenscar HC'),
  },
];

/** Its match runs through all states within minutes, again and again. */
const QUICK: League = {
  id: 'q1',
  sport: 'football',
  name: 'Sprint Cup',
  country: 'World',
  daysBetween: 0,
  teams: teams('Greyhaven FC,Valdoria Athletic,Kestrel Point,Ravenscar Hill'),
};
/**
 * One cycle has to outlast a whole quick match: one minute before kick-off plus 112 played minutes
 * at fifteen per real minute, about 8.5 of the 12 minutes.
 */
const QUICK_CYCLE_MS = 12 * 60_000;

/**
 * QUICK is recognised by object identity throughout, so this list must hold that very object and
 * not a copy.
 */
const ALL = [...LEAGUES, QUICK];
const DAY_MS = 86_400_000;
const MINUTE_MS = 60_000;

/**
 * The id is league, round and pair joined by dots, for example f1.10000.2, and is all that is
 * needed to build the fixture again.
 */
type Fixture = { id: string; league: League; round: number; home: string; away: string; startMs: number };
/**
 * Stoppage time is kept apart: 90+3 is minute 90 with minuteExtra 3. Both are null as long as
 * nothing has been played.
 */
type Moment = { state: FixtureState; minute: number | null; minuteExtra: number | null };

/**
 * Swaps the percent signs for tildes so that an id holds no escape a URL decoder would resolve:
 * 'Ege Spor' becomes Ege~20Spor. The way back works as long as no team name contains a tilde
 * itself.
 */
const slug = (name: string) => encodeURIComponent(name).replaceAll('%', '~');
const unslug = (id: string) => decodeURIComponent(id.replaceAll('~', '%'));
const teamId = (league: League, name: string) => `${league.id}.${slug(name)}`;

/**
 * A season is two legs of length - 1 rounds, so ten teams play 18 rounds.
 */
const roundsOf = ({ teams: { length } }: League) => 2 * (length - 1);

/** Everybody meets everybody, at home and away. */
function roundOf(league: League, round: number): Fixture[] {
  // Must come first: the quick league plays one match per cycle and has no pairing table.
  if (league === QUICK) return [quickFixture(round)];
  const { teams: all, daysBetween } = league;
  // Round 10000 with ten teams gives turn 1. The same turn comes back every length - 1 rounds and
  // brings the same pairings.
  const turn = round % (all.length - 1);
  // The first team stays put while the others rotate by the turn, then the ring is folded so that
  // its ends meet. Four teams A, B, C, D give A-D and B-C on turn 0; on turn 1 the ring is A, C,
  // D, B and gives A-B and C-D.
  const ring = [all[0]!, ...all.slice(1 + turn), ...all.slice(1, 1 + turn)];
  return Array.from({ length: all.length / 2 }, (_, pair) => {
    const [a, b] = [ring[pair]!, ring[all.length - 1 - pair]!];
    // The second half of the season is the return leg: with ten teams, round 10000 is number 10 of
    // 0 to 17, and returns start at 9.
    const isReturn = round % roundsOf(league) >= all.length - 1;
    // Home advantage alternates with turn and pair, and the return leg flips the outcome, so each
    // pairing is played once at either ground. Turn 0, pair 0 gives [a, b] first and [b, a] on
    // return.
    const [home, away] = ((turn + pair) % 2 === 0) === isReturn ? [b, a] : [a, b];
    // Minutes after midnight UTC, drawn as an hour plus quarter hours. The extra 'quarter' seed
    // keeps the second draw apart from the first.
    const kickOff =
      between(11, 20, league.id, round, pair) * 60 + 15 * between(0, 3, league.id, round, pair, 'quarter');
    return {
      id: `${league.id}.${round}.${pair}`,
      league,
      round,
      home,
      away,
      startMs: round * daysBetween * DAY_MS + kickOff * MINUTE_MS,
    };
  });
}

/**
 * Even cycles are played by the first two teams, odd ones by the last two. Kick-off is one minute
 * into the cycle, which leaves a short time in which the match has not started.
 */
function quickFixture(cycle: number): Fixture {
  const [home, away] = cycle % 2 === 0 ? QUICK.teams : QUICK.teams.slice(2);
  return {
    id: `q1.${cycle}.0`,
    league: QUICK,
    round: cycle,
    home: home!,
    away: away!,
    startMs: cycle * QUICK_CYCLE_MS + MINUTE_MS,
  };
}

/**
 * Rounds count from the epoch, not from a season's start: day 20001 with two days between rounds
 * is round 10000. The quick league must branch off, as its daysBetween of 0 would divide by zero.
 */
const currentRound = (league: League, now: number) =>
  league === QUICK ? Math.floor(now / QUICK_CYCLE_MS) : Math.floor(now / (league.daysBetween * DAY_MS));

/**
 * Rebuilds the round named in the id and picks the pair by its index. An unknown league or a pair
 * beyond the round gives null.
 */
function findFixture(id: string): Fixture | null {
  const [leagueId, round, pair] = id.split('.');
  const league = ALL.find((candidate) => candidate.id === leagueId);
  return (league && roundOf(league, Number(round))[Number(pair)]) ?? null;
}

/** Played minutes of a match: the quick one lives fifteen times as fast. */
function momentOf({ id, league, startMs }: Fixture, now: number): Moment {
  // Counts minutes since kick-off including the break, so it is not yet the minute shown. It is
  // negative before the start.
  const elapsed = ((now - startMs) / MINUTE_MS) * (league === QUICK ? 15 : 1);
  // Drawn from the id alone, so a match keeps its fate. It is tested before the clock, which makes
  // a postponed or cancelled match show as such before and after its planned start. The quick
  // match is exempt and always runs.
  const fate = chance(id, 'fate');
  if (league !== QUICK && fate < 0.02) return { state: 'POSTP', minute: null, minuteExtra: null };
  if (league !== QUICK && fate > 0.985) return { state: 'CANC', minute: null, minuteExtra: null };
  if (elapsed < 0) return { state: 'NS', minute: null, minuteExtra: null };
  // The first half runs 48 minutes with three of stoppage: 0.5 elapsed is minute 1, and 46.2 is 45
  // with 2 extra.
  if (elapsed < 48)
    return {
      state: 'LIVE',
      minute: Math.min(45, Math.floor(elapsed) + 1),
      minuteExtra: elapsed >= 45 ? Math.floor(elapsed - 45) + 1 : null,
    };
  // The break fills minutes 48 to 63 after kick-off.
  if (elapsed < 63) return { state: 'HT', minute: 45, minuteExtra: null };
  // Subtracting those 63 minutes restarts the count at 46. At 110 elapsed the raw minute is 93,
  // shown as 90 with 3 extra.
  if (elapsed < 112) {
    const minute = Math.floor(elapsed - 63) + 46;
    return { state: 'LIVE', minute: Math.min(90, minute), minuteExtra: minute > 90 ? minute - 90 : null };
  }
  return { state: 'FT', minute: 90, minuteExtra: null };
}

/**
 * Sports not listed here count one point per goal.
 */
const POINTS_PER_GOAL: Record<string, number> = { basketball: 28, handball: 9, volleyball: 1 };

type Goal = { minute: number; side: 'home' | 'away'; player: string; assist: string | null };

/**
 * Draws the goals of the whole match from the id, whatever the time, so callers have to cut the
 * list at the current minute. Multiplying two draws favours low counts: 0.5 and 0.5 give 2.25,
 * hence two goals.
 */
function goalsOf({ id }: Fixture): Goal[] {
  const count = Math.floor(chance(id, 'goals') * chance(id, 'more') * 9);
  return Array.from(
    { length: count },
    (_, i): Goal => ({
      minute: between(2, 90, id, 'minute', i),
      side: chance(id, 'side', i) < 0.55 ? 'home' : 'away',
      player: personName(between(0, 1599, id, 'scorer', i)),
      assist: chance(id, 'assist', i) < 0.6 ? personName(between(0, 1599, id, 'passer', i)) : null,
    }),
  ).sort((a, b) => a.minute - b.minute);
}

/**
 * Null scores mean that nothing was played, in contrast to 0. At full time the minute is 90, so
 * all goals count.
 */
function scoreOf(fixture: Fixture, { state, minute }: Moment) {
  if (state === 'NS' || state === 'POSTP' || state === 'CANC') return { scoreHome: null, scoreAway: null };
  const factor = POINTS_PER_GOAL[fixture.league.sport] ?? 1;
  // High-scoring sports get a basis that grows with time and is equal for both sides, so goals
  // alone decide the match. Basketball at minute 45 has 0.5 * 28 * 2.4 = 33.6, so 33 each; two
  // goals lift a side to 89.
  const base = factor > 1 ? Math.floor(((minute ?? 0) / 90) * factor * 2.4) : 0;
  const scored = (side: Goal['side']) =>
    base +
    factor * goalsOf(fixture).filter((goal) => goal.side === side && goal.minute <= (minute ?? 0)).length;
  return { scoreHome: scored('home'), scoreAway: scored('away') };
}

/**
 * The moment is worked out once and feeds both the state fields and the score, so the two cannot
 * disagree within a card.
 */
function cardOf({ publicUrl }: Service, fixture: Fixture, now: number): FixtureCardDto {
  const { id, league, home, away, startMs } = fixture;
  const moment = momentOf(fixture, now);
  const crest = (team: string) => artUrl(publicUrl, 'crest', encodeURIComponent(team));
  return {
    id,
    sport: league.sport,
    leagueId: league.id,
    leagueName: league.name,
    leagueLogo: crest(league.name),
    homeTeam: home,
    awayTeam: away,
    homeLogo: crest(home),
    awayLogo: crest(away),
    startUtc: new Date(startMs).toISOString(),
    statusText: null,
    ...moment,
    ...scoreOf(fixture, moment),
  };
}

/**
 * Half-time counts as live, so a match does not drop out of live lists during the break.
 */
const isLive = ({ state }: FixtureCardDto) => state === 'LIVE' || state === 'HT';

export function liveFixtures(service: Service): FixtureCardDto[] {
  const now = service.now();
  return around(now, 1)
    .map((fixture) => cardOf(service, fixture, now))
    .filter(isLive);
}

/** Fixtures of all leagues some days around a moment, by their start; of the quick ones the latest. */
function around(ms: number, days: number, now = ms): Fixture[] {
  return ALL.flatMap((league) => {
    // The quick league is tied to the real time even when another day is asked for, so its
    // fixtures then fall out in the filter below.
    const round = currentRound(league, league === QUICK ? now : ms);
    // Rounds to look at on either side. One day with rounds two days apart gives ceil(0.5) + 1 =
    // 2, so five rounds are built; the spare ones are trimmed by the time filter.
    const reach = league === QUICK ? 1 : Math.ceil(days / league.daysBetween) + 1;
    return Array.from({ length: 2 * reach + 1 }, (_, i) => roundOf(league, round - reach + i)).flat();
  })
    .filter(({ startMs }) => Math.abs(startMs - ms) <= (days + 1) * DAY_MS)
    .sort((a, b) => a.startMs - b.startMs);
}

export function fixturesOfDay(service: Service, date: string, sport?: string): FixtureCardDto[] {
  // The day is a UTC day and half open: a start at midnight belongs to the day that begins.
  const start = Date.parse(`${date}T00:00:00Z`);
  // Searching from noon lets the window reach evenly over both ends of the day.
  return around(start + DAY_MS / 2, 1, service.now())
    .filter(
      ({ startMs, league }) =>
        startMs >= start && startMs < start + DAY_MS && (!sport || league.sport === sport),
    )
    .map((fixture) => cardOf(service, fixture, service.now()));
}

/**
 * Live matches lead and cancelled ones are left out; within both groups the order by start is
 * kept.
 */
export const todaysFixtures = (service: Service): ShelfItem[] => {
  const today = new Date(service.now()).toISOString().slice(0, 10);
  const fixtures = fixturesOfDay(service, today);
  return [
    ...fixtures.filter(isLive),
    ...fixtures.filter((fixture) => !isLive(fixture) && fixture.state !== 'CANC'),
  ].map((data) => ({ type: 'fixture', data }));
};

export function fixtureNames(_service: Service, id: string) {
  const fixture = findFixture(id);
  return fixture && { home: fixture.home, away: fixture.away };
}

export function fixtureDetail(service: Service, id: string): FixtureDetailDto | null {
  const fixture = findFixture(id);
  if (!fixture) return null;
  const now = service.now();
  const { league, home, away, round } = fixture;
  const card = cardOf(service, fixture, now);
  const minute = card.minute ?? 0;
  // Events and statistics stay empty until this holds. A postponed or cancelled match never gets
  // there, however late it is.
  const hasBegun = card.state !== 'NS' && card.state !== 'POSTP' && card.state !== 'CANC';
  const share = between(36, 64, id, 'ball');
  // Draws the total for a full match and scales it by the minute played, so figures grow as the
  // match runs: 18 shots in total are 9 at minute 45.
  const pair = (name: string, from: number, to: number) => ({
    home: Math.round((between(from, to, id, name, 'home') * minute) / 90),
    away: Math.round((between(from, to, id, name, 'away') * minute) / 90),
  });
  // Going back length - 1 rounds lands on the same turn, so the same teams met there: ten teams at
  // round 10000 give 9991, 9982 and so on. In the quick league that step of three cycles swaps the
  // two pairs, so the team filter leaves three of the six.
  const former = Array.from({ length: 6 }, (_, i) => round - (i + 1) * (league.teams.length - 1))
    .flatMap((past) => (past > 0 ? roundOf(league, past) : []))
    .filter((meeting) => [meeting.home, meeting.away].every((team) => team === home || team === away));
  return {
    ...card,
    season: `${new Date(now).getUTCFullYear()}`,
    venue: `${home.split(' ')[0]} Park`,
    homeTeamId: teamId(league, home),
    awayTeamId: teamId(league, away),
    events: hasBegun ? eventsOf(fixture, minute) : [],
    statistics: hasBegun
      ? {
          'Ball Possession': { home: `${share}%`, away: `${100 - share}%` },
          'Total Shots': pair('shots', 6, 22),
          'Shots on Goal': pair('target', 2, 9),
          'Corner Kicks': pair('corners', 1, 11),
          Fouls: pair('fouls', 5, 18),
        }
      : {},
    lineups: { home: lineupOf(home), away: lineupOf(away) },
    h2h: former.map((meeting) => {
      // Former meetings are scored like any other card, so one that was postponed or cancelled
      // stays in the list with null scores.
      const { homeTeam, awayTeam, scoreHome, scoreAway, startUtc } = cardOf(service, meeting, now);
      return { id: meeting.id, date: startUtc, homeTeam, awayTeam, scoreHome, scoreAway };
    }),
    standings: standingsOf(service, league.id),
    broadcasters: broadcastersOf(fixture).map(({ name }) => name),
    highlightUrl: null,
    heroImageUrl: null,
    coverage: {
      events: hasBegun,
      statistics: hasBegun,
      lineups: league.sport === 'football',
      h2h: former.length > 0,
      standings: true,
    },
  };
}

function eventsOf(fixture: Fixture, minute: number): FixtureEventDto[] {
  // Taken from the same goals and cut at the same minute as the score, so in football the goal
  // events add up to it.
  const goals = goalsOf(fixture).map(({ side, player, assist, ...goal }) => ({
    minute: goal.minute,
    type: 'Goal',
    team: side,
    player,
    assist,
    detail: null,
  }));
  const cards = Array.from({ length: between(0, 5, fixture.id, 'cards') }, (_, i) => ({
    minute: between(8, 90, fixture.id, 'card', i),
    type: 'Yellow Card',
    team: pick(['home', 'away'] as const, fixture.id, 'card team', i),
    player: personName(between(0, 1599, fixture.id, 'card player', i)),
    assist: null,
    detail: null,
  }));
  // The sort is stable, so a goal stands before a booking of the same minute.
  return [...goals, ...cards].filter((event) => event.minute <= minute).sort((a, b) => a.minute - b.minute);
}

/**
 * Seeded by the team's name alone, so a team fields the same players in the same formation in
 * every match.
 */
function lineupOf(team: string) {
  const players = Array.from({ length: 18 }, (_, i) => personName(between(0, 1599, team, i)));
  return {
    formation: pick(['4-3-3', '4-4-2', '3-5-2', '4-2-3-1'], team),
    starting: players.slice(0, 11),
    subs: players.slice(11),
  };
}

/** Added up from the season's results, so that table and results agree. */
export function standingsOf(service: Service, leagueId: string): StandingRowDto[] | null {
  const league = ALL.find(({ id }) => id === leagueId);
  // The quick league has no season to add up and is answered like an unknown one.
  if (!league || league === QUICK) return null;
  const now = service.now();
  const round = currentRound(league, now);
  // Round 10000 with ten teams is 10 rounds into its season, so counting starts at 9990.
  const first = round - (round % roundsOf(league));
  // Rows are laid out beforehand so that a team without a finished match still appears, with
  // zeros.
  const rows = new Map(
    league.teams.map((team) => [team, { team, played: 0, win: 0, draw: 0, loss: 0, gd: 0, points: 0 }]),
  );
  // The current round is included because some of its matches may be over already.
  for (let past = first; past <= round; past++) {
    for (const fixture of roundOf(league, past)) {
      const { state, scoreHome, scoreAway } = cardOf(service, fixture, now);
      // Only finished matches count, which also guarantees that the scores below are not null.
      if (state !== 'FT') continue;
      const difference = scoreHome! - scoreAway!;
      // The match is booked once per team, with the sign turned for the away side, so 2:1 is +1 at
      // home and -1 away.
      for (const [team, gd] of [
        [fixture.home, difference],
        [fixture.away, -difference],
      ] as const) {
        const row = rows.get(team)!;
        row.played += 1;
        row.gd += gd;
        row[gd > 0 ? 'win' : gd < 0 ? 'loss' : 'draw'] += 1;
        row.points += gd > 0 ? 3 : gd < 0 ? 0 : 1;
      }
    }
  }
  // Points decide, then goal difference, then the name, which keeps the order fixed in a tie.
  // Ranks come from the position, so sorting has to precede the map.
  return [...rows.values()]
    .sort((a, b) => b.points - a.points || b.gd - a.gd || a.team.localeCompare(b.team))
    .map((row, i) => ({
      rank: i + 1,
      ...row,
      badge: artUrl(service.publicUrl, 'crest', encodeURIComponent(row.team)),
      teamId: teamId(league, row.team),
    }));
}

/**
 * The current round is searched both ways, since it can hold finished and open matches at once.
 * 'past' keeps the finished ones, latest first; 'next' keeps everything else, earliest first, and
 * so includes live, postponed and cancelled matches. An unknown league gives an empty list.
 */
export function leagueSchedule(service: Service, leagueId: string, which: 'next' | 'past'): FixtureCardDto[] {
  const league = ALL.find(({ id }) => id === leagueId);
  if (!league) return [];
  const round = currentRound(league, service.now());
  const rounds = which === 'next' ? [0, 1, 2, 3] : [0, -1, -2, -3];
  return rounds
    .flatMap((offset) => roundOf(league, round + offset))
    .map((fixture) => cardOf(service, fixture, service.now()))
    .filter(({ state }) => (state === 'FT') === (which === 'past'))
    .sort((a, b) => (which === 'next' ? 1 : -1) * a.startUtc.localeCompare(b.startUtc));
}

const leagueOf = ({ publicUrl }: Service, { id, sport, name, country }: League): LeagueDto => ({
  id,
  sport,
  name,
  country,
  logoUrl: artUrl(publicUrl, 'crest', encodeURIComponent(name)),
  priority: 1,
});

/**
 * A filter that is missing or empty lets everything through. Id, sport and country have to match
 * exactly, while q may be any part of the name in either case.
 */
export const findLeagues = (
  service: Service,
  wanted: { sport?: string; country?: string; q?: string; id?: string },
): LeagueDto[] =>
  ALL.filter(
    ({ id, sport, country, name }) =>
      (!wanted.id || id === wanted.id) &&
      (!wanted.sport || sport === wanted.sport) &&
      (!wanted.country || country === wanted.country) &&
      (!wanted.q || name.toLowerCase().includes(wanted.q.toLowerCase())),
  ).map((league) => leagueOf(service, league));

/**
 * The text is compared with team names only, so a league's name does not bring in its teams.
 */
export function findTeams(service: Service, wanted: { leagueId?: string; q?: string }): TeamDto[] {
  return ALL.filter(({ id }) => !wanted.leagueId || id === wanted.leagueId).flatMap((league) =>
    league.teams
      .filter((name) => !wanted.q || name.toLowerCase().includes(wanted.q.toLowerCase()))
      .map((name) => ({
        id: teamId(league, name),
        name,
        sport: league.sport,
        leagueId: league.id,
        leagueName: league.name,
        badgeUrl: artUrl(service.publicUrl, 'crest', encodeURIComponent(name)),
      })),
  );
}

export function teamDetail(service: Service, id: string): TeamDetailDto | null {
  const leagueId = id.split('.')[0]!;
  // Ids are built anew from the names and compared whole, so no id has to be decoded here.
  const team = findTeams(service, { leagueId }).find((candidate) => candidate.id === id);
  if (!team) return null;
  // Filters the league's schedule, so a team shows matches from the current round and the three
  // next to it at most.
  const ofTeam = (which: 'next' | 'past') =>
    leagueSchedule(service, leagueId, which).filter(
      ({ homeTeam, awayTeam }) => homeTeam === team.name || awayTeam === team.name,
    );
  // The team was found under this league id, so the league must exist.
  const { country } = ALL.find((league) => league.id === leagueId)!;
  return {
    ...team,
    stadium: `${team.name.split(' ')[0]} Park`,
    formedYear: `${between(1880, 1985, id)}`,
    description: null,
    country,
    next: ofTeam('next'),
    past: ofTeam('past'),
  };
}

export const sportCountries = (sport: string): SportCountryDto[] => {
  // Duplicates are kept here on purpose of the count: the set below lists each country once, and
  // this list tells how many leagues it has.
  const countries = ALL.filter((league) => league.sport === sport).map(({ country }) => country);
  return [...new Set(countries)]
    .sort()
    .map((country) => ({ country, leagueCount: countries.filter((other) => other === country).length }));
};

export function sportsCatalog(service: Service): SportCatalogItemDto[] {
  const now = service.now();
  // Built once and shared by all sports. The counts therefore cover the days around now, not the
  // whole season, and a postponed match is in neither of them.
  const cards = around(now, 1).map((fixture) => cardOf(service, fixture, now));
  return [...new Set(ALL.map(({ sport }) => sport))].map((sport) => {
    const ofSport = cards.filter((card) => card.sport === sport);
    return {
      sport,
      name: sport[0]!.toUpperCase() + sport.slice(1),
      liveCount: ofSport.filter(isLive).length,
      upcomingCount: ofSport.filter(({ state }) => state === 'NS').length,
      leagueCount: ALL.filter((league) => league.sport === sport).length,
    };
  });
}

const BROADCASTERS = [
  { name: 'Norvia Sport', country: 'United Kingdom', countryCode: 'GB' },
  { name: 'Nordlicht Sport', country: 'Germany', countryCode: 'DE' },
  { name: 'Boğaz Sport', country: 'Turkey', countryCode: 'TR' },
  { name: 'Brisa Sport', country: 'Spain', countryCode: 'ES' },
  { name: 'Aurora Sport', country: 'Italy', countryCode: 'IT' },
  { name: 'Summit Sport', country: 'United States', countryCode: 'US' },
];

/**
 * Seeded by fixture and broadcaster name, so the detail page, the broadcaster list and the channel
 * suggestions name the same stations.
 */
const broadcastersOf = ({ id }: Fixture) => BROADCASTERS.filter(({ name }) => chance(id, name) < 0.6);

export function fixtureBroadcasters(
  service: Service,
  owner: Owner,
  id: string,
  countries: readonly string[],
): BroadcastStationDto[] {
  const fixture = findFixture(id);
  return (fixture ? broadcastersOf(fixture) : []).map(({ name, country, countryCode }) => {
    // Asks for the best single hit among the owner's playlists. A broadcaster without one stays in
    // the list with null channel fields.
    const match = searchItems(service, playlistIdsOf(service, owner), 'l', name, 1)[0];
    return {
      name,
      country,
      countryCode,
      logoUrl: artUrl(service.publicUrl, 'logo', encodeURIComponent(name)),
      matchedChannelId: match?.id ?? null,
      matchedChannelName: match?.name ?? null,
      matchedPlaylistId: match?.playlistId ?? null,
      preferred: countries.includes(countryCode),
    };
  });
}

export function fixtureChannels(service: Service, owner: Owner, id: string): ChannelSuggestionDto[] {
  const fixture = findFixture(id);
  // Here a broadcaster without a matching channel vanishes, as flatMap adds nothing for it; the
  // others bring up to three channels each.
  return (fixture ? broadcastersOf(fixture) : []).flatMap(({ name }) =>
    searchItems(service, playlistIdsOf(service, owner), 'l', name, 3).map((channel) => ({
      fixtureId: id,
      playlistId: channel.playlistId,
      channelId: channel.id,
      extId: channel.extId,
      channelName: channel.name,
      groupName: null,
      logoUrl: channel.logoUrl,
      source: 'broadcaster',
      confidence: 1,
    })),
  );
}

export function crestOf(
  { publicUrl }: Service,
  type: FollowTarget['entityType'],
  ref: string,
): string | null {
  // A team's reference carries its name after the first dot and is decoded without a lookup, while
  // a league's has to be found by id. Other kinds of follow end in null.
  const name =
    type === 'team' ? unslug(ref.slice(ref.indexOf('.') + 1)) : ALL.find(({ id }) => id === ref)?.name;
  return (type === 'team' || type === 'league') && name
    ? artUrl(publicUrl, 'crest', encodeURIComponent(name))
    : null;
}

/** Tells every change of a running match to those who watch the scores. */
export function followScores(service: Service) {
  let known = new Map<string, string>();
  const timer = setInterval(() => {
    const now = service.now();
    // Zero days still covers one day either way, which is enough to hold the matches now running.
    const cards = around(now, 0).map((fixture) => cardOf(service, fixture, now));
    // Reduces a card to the parts whose change is worth a message. Stoppage minutes are not among
    // them, so 90+1 turning into 90+2 sends nothing.
    const current = new Map(
      cards.map((card) => [
        card.id,
        JSON.stringify([card.state, card.minute, card.scoreHome, card.scoreAway]),
      ]),
    );
    for (const fixture of cards) {
      const before = known.get(fixture.id);
      // A fixture seen for the first time has nothing to compare with, so the first tick sends no
      // messages.
      if (before && before !== current.get(fixture.id))
        service.push({ topic: 'sports:live' }, { t: 'score', fixture });
    }
    // Replacing the map instead of adding to it drops fixtures that have left the window, so it
    // does not grow.
    known = current;
  }, 1000);
  // Without this the interval would go on ticking after the service has closed.
  service.onClose(() => clearInterval(timer));
}
