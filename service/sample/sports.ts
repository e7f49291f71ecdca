/*
 * Answers questions about sports from the computed leagues, without storing a result. A fixture
 * and the service's clock give a moment, the moment gives state and score, and cardOf joins them
 * into the card on which lists, details, tables and live scores are built. Because they share it,
 * they agree at any one time. The wrappers ofFixture and ofLeague turn an id into its object
 * before the actual function runs. followScores alone keeps something between calls, the cards of
 * its last look.
 */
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
import { playlistsOf } from '../library/playlists';
import type { Service } from '../service';
import { isLive } from '../sports/matches';
import { isCalled } from '../sports/names';
import type { SportsSite } from '../sports/site';
import { broadcastersOf } from './broadcasters';
import {
  type Fixture,
  fixtureById,
  fixturesBetween,
  LEAGUES,
  type League,
  leagueById,
  QUICK,
  roundAt,
  type Team,
  teamById,
} from './leagues';
import { eventsOf, lineupOf, momentOf, scoreOf, statisticsOf } from './matches';
import { between, pick } from './random';
import { artUrl } from './titleFacts';

const DAY_MS = 86_400_000;

/** Answers by id what is told of a match. */
const ofFixture =
  <Answer>(tell: (service: Service, fixture: Fixture) => Answer) =>
  (service: Service, id: string): Answer | null => {
    // An id that leads to no fixture is answered with null, and tell is not called.
    const fixture = fixtureById(id);
    return fixture && tell(service, fixture);
  };

/**
 * The same by the id of a league. Further arguments are passed on as they come, such as the 'next'
 * or 'past' of a schedule.
 */
const ofLeague =
  <Answer, More extends unknown[]>(tell: (service: Service, league: League, ...more: More) => Answer) =>
  (service: Service, id: string, ...more: More): Answer | null => {
    const league = leagueById(id);
    return league ? tell(service, league, ...more) : null;
  };

export const sampleSports: SportsSite = {
  catalog: sportsCatalog,
  live: liveFixtures,
  fixtures: findFixtures,
  leagues: findLeagues,
  countries: sportCountries,
  // No date and no sport: the span of seven days that findFixtures takes by itself.
  knownFixtures: (service) => findFixtures(service, {}),
  findTeams: (service, text) =>
    LEAGUES.flatMap((league) => teamsOf(service, league)).filter(({ name }) => isCalled(name, text)),
  fixture: ofFixture(fixtureDetail),
  broadcast: ofFixture((service, fixture) => ({
    card: cardOf(service, fixture),
    stations: broadcastersOf(service, fixture),
  })),
  stations: ofFixture(broadcastersOf),
  league: ofLeague(leagueCard),
  teams: ofLeague(teamsOf),
  table: ofLeague((service, league) => standingsOf(service, league) ?? []),
  schedule: ofLeague(leagueSchedule),
  team: teamDetail,
  // The id is looked up first, so an unknown one gets null and not an address that leads nowhere.
  // Any type other than 'team' is taken for a league.
  crest: (service, type, id) =>
    type === 'team'
      ? pictureOf(service, 'crest', teamById(id)?.team.id ?? null)
      : pictureOf(service, 'emblem', leagueById(id)?.id ?? null),
  known: ofFixture(cardOf),
};

/**
 * A missing id is handed back as it is, which leaves the picture empty where there is no other
 * side.
 */
const pictureOf = ({ publicUrl }: Service, kind: 'crest' | 'emblem' | 'stadium', id: string | null) =>
  id && artUrl(publicUrl, kind, id);

function cardOf(service: Service, fixture: Fixture): FixtureCardDto {
  const { id, league, home, away, startMs } = fixture;
  // State and score come from this one moment, so a card cannot show the score of another instant
  // than its minute. `played` serves the score only and is kept out of the card.
  const moment = momentOf(fixture, service.now());
  const { played: _, ...state } = moment;
  return {
    id,
    sport: league.sport,
    leagueId: league.id,
    leagueName: league.name,
    leagueLogo: pictureOf(service, 'emblem', league.id),
    homeTeam: home.name,
    awayTeam: away.name,
    homeLogo: pictureOf(service, 'crest', home.id),
    awayLogo: pictureOf(service, 'crest', away.id),
    startUtc: new Date(startMs).toISOString(),
    ...state,
    ...scoreOf(fixture, moment),
  };
}

const cardsBetween = (service: Service, from: number, to: number) =>
  fixturesBetween(from, to, service.now()).map((fixture) => cardOf(service, fixture));

/**
 * Looks six hours back, so that a match which began a while ago is still in the span; isLive then
 * drops those that are over.
 */
function liveFixtures(service: Service): FixtureCardDto[] {
  return cardsBetween(service, service.now() - DAY_MS / 4, service.now()).filter(isLive);
}

function findFixtures(
  service: Service,
  { date, sport }: { date?: string; sport?: string },
): FixtureCardDto[] {
  // A date means that day in UTC, 24 hours long. Without one the span starts six hours ago, to
  // include what is running, and ends seven days after that start.
  const from = date ? Date.parse(`${date}T00:00:00Z`) : service.now() - DAY_MS / 4;
  return cardsBetween(service, from, from + (date ? 1 : 7) * DAY_MS).filter(
    (card) => !sport || card.sport === sport,
  );
}

function fixtureDetail(service: Service, fixture: Fixture): FixtureDetailDto {
  const { league, home, away, round } = fixture;
  const card = cardOf(service, fixture);
  const moment = momentOf(fixture, service.now());
  const hasBegun = isLive(card) || card.state === 'FT';
  const isFootball = league.sport === 'football';
  // A race has no second side, and with it no stadium and no former meetings.
  const isRace = !away.name;
  const standings = standingsOf(service, league);
  // The same two teams meet again after one round fewer than there are teams. With 10 teams, round
  // 20 looks at rounds 11 and 2; the others come out negative and are dropped below. Home and away
  // may be swapped in a former meeting, so the filter compares ids regardless of side.
  const formerRounds = [1, 2, 3, 4, 5].map((i) => round - i * (league.teams.length - 1));
  const former = isRace
    ? []
    : formerRounds
        .flatMap((past) => (past < 0 ? [] : league.fixturesOf(past)))
        .filter((meeting) =>
          [home.id, away.id].every((id) => [meeting.home.id, meeting.away.id].includes(id)),
        )
        .map((meeting) => cardOf(service, meeting))
        .filter(({ state }) => state === 'FT');
  // Line-ups are told before the start, statistics from the start on, the highlight only after the
  // end. The flags in coverage repeat these conditions and must change along with them.
  return {
    ...card,
    season: seasonOf(service),
    venue: isRace ? null : stadiumOf(home),
    homeTeamId: home.id,
    awayTeamId: away.id,
    events: isFootball ? eventsOf(fixture, moment) : [],
    statistics: isFootball && hasBegun ? statisticsOf(fixture, moment) : {},
    lineups: isFootball ? { home: lineupOf(home), away: lineupOf(away) } : { home: null, away: null },
    h2h: former.map(({ id, startUtc, homeTeam, awayTeam, scoreHome, scoreAway }) => ({
      id,
      date: startUtc,
      homeTeam,
      awayTeam,
      scoreHome,
      scoreAway,
    })),
    standings,
    broadcasters: broadcastersOf(service, fixture).map(({ name }) => name),
    highlightUrl: isFootball && card.state === 'FT' ? `${service.publicUrl}/provider/media/film.mp4` : null,
    heroImageUrl: pictureOf(service, 'stadium', home.id),
    coverage: {
      events: isFootball && hasBegun,
      statistics: isFootball && hasBegun,
      lineups: isFootball,
      h2h: former.length > 0,
      standings: standings !== null,
    },
  };
}

/**
 * The calendar year in UTC. `now` is taken out of the service and called alone, so it must work
 * without `this`.
 */
const seasonOf = ({ now }: Service) => `${new Date(now()).getUTCFullYear()}`;

/** Added up from the season's results, so that table and results agree. */
function standingsOf(service: Service, league: League): StandingRowDto[] | null {
  // No table for these. fixtureDetail passes the null on and reports no coverage, while the
  // `table` answer turns it into an empty list.
  if (league === QUICK || league.sport === 'formula1') return null;
  const round = roundAt(league, service.now());
  // A season is two rounds against each opponent. With 10 teams it has 18 rounds, so in round 40
  // the running season began with round 36.
  const first = round - (round % (2 * (league.teams.length - 1)));
  // Teams get their row before any result is counted, so the table is complete on the first day
  // too.
  const rows = new Map(
    league.teams.map(({ id, name }) => [
      id,
      { teamId: id, team: name, played: 0, win: 0, draw: 0, loss: 0, gd: 0, points: 0 },
    ]),
  );
  for (let past = first; past <= round; past++) {
    for (const fixture of league.fixturesOf(past)) {
      const { state, scoreHome, scoreAway } = cardOf(service, fixture);
      // The current round is part of the loop, but its matches count only once they are over.
      if (state !== 'FT') continue;
      const difference = scoreHome! - scoreAway!;
      // A match is entered twice with opposite signs. A 2–1 gives the home team +1, a win and 3
      // points, the away team -1 and a loss.
      for (const [{ id }, gd] of [
        [fixture.home, difference],
        [fixture.away, -difference],
      ] as const) {
        const row = rows.get(id!)!;
        row.played += 1;
        row.gd += gd;
        row[gd > 0 ? 'win' : gd < 0 ? 'loss' : 'draw'] += 1;
        row.points += gd > 0 ? 3 : gd < 0 ? 0 : 1;
      }
    }
  }
  // Points decide, then goal difference, then the name, so the order is settled even between
  // equals. Ranks are counted through, without shared places.
  return [...rows.values()]
    .sort((a, b) => b.points - a.points || b.gd - a.gd || a.team.localeCompare(b.team))
    .map((row, i) => ({ rank: i + 1, ...row, badge: pictureOf(service, 'crest', row.teamId) }));
}

function leagueSchedule(service: Service, league: League, which: 'next' | 'past'): FixtureCardDto[] {
  const now = service.now();
  // Twelve days to each side. Leagues are compared as objects, so the one passed in has to be the
  // very one that the fixtures refer to.
  const cards = fixturesBetween(now - 12 * DAY_MS, now + 12 * DAY_MS, now)
    .filter((fixture) => fixture.league === league)
    .map((fixture) => cardOf(service, fixture));
  // Past matches are turned round to run backwards. A running match belongs to 'next', although
  // its start is already behind.
  return which === 'past'
    ? cards.filter(({ state }) => state === 'FT').reverse()
    : cards.filter((card) => isLive(card) || (card.state !== 'FT' && Date.parse(card.startUtc) >= now));
}

function leagueCard(service: Service, { id, sport, name, country }: League): LeagueDto {
  return {
    id,
    sport,
    name,
    country,
    logoUrl: pictureOf(service, 'emblem', id),
    currentSeason: seasonOf(service),
    priority: 1,
  };
}

function findLeagues(
  service: Service,
  wanted: { sport?: string; country?: string; q?: string },
): LeagueDto[] {
  // A wish that is not given is replaced by the league's own value, which then always equals
  // itself.
  return LEAGUES.filter(
    ({ sport, country, name }) =>
      sport === (wanted.sport ?? sport) &&
      country === (wanted.country ?? country) &&
      isCalled(name, wanted.q ?? ''),
  ).map((league) => leagueCard(service, league));
}

const teamCard = (service: Service, league: League, { id, name }: Team): TeamDto => ({
  id,
  name,
  sport: league.sport,
  leagueId: league.id,
  leagueName: league.name,
  badgeUrl: pictureOf(service, 'crest', id),
});

function teamsOf(service: Service, league: League): TeamDto[] {
  return league.teams.map((team) => teamCard(service, league, team));
}

function teamDetail(service: Service, id: string): TeamDetailDto | null {
  const found = teamById(id);
  if (!found) return null;
  const { league, team } = found;
  // Cards carry names, not team ids, so two teams of one league must not share a name.
  const ofTeam = (which: 'next' | 'past') =>
    leagueSchedule(service, league, which).filter(
      ({ homeTeam, awayTeam }) => homeTeam === team.name || awayTeam === team.name,
    );
  // Drawn from the team's id, so the year stays the same however often it is asked for; both ends
  // can occur.
  const formedYear = `${between(1880, 1985, id, 'formed')}`;
  return {
    ...teamCard(service, league, team),
    stadium: stadiumOf(team),
    formedYear,
    description: `${team.name} have played at the ${stadiumOf(team)} since ${formedYear}, and fill it every other week.`,
    country: league.country,
    next: ofTeam('next'),
    past: ofTeam('past'),
  };
}

function stadiumOf({ name }: Pick<Team, 'name'>): string {
  // The longest word of the name, and the first of them if several are equally long: 'FC Harbour'
  // would play at the Harbour Park, Arena, Stadium or Ground.
  const [place] = name.split(' ').sort((a, b) => b.length - a.length);
  return `${place} ${pick(['Park', 'Arena', 'Stadium', 'Ground'], name, 'stadium')}`;
}

function sportCountries(_service: Service, sport: string): SportCountryDto[] {
  // One entry per league, repeats included: the repeats are what leagueCount counts below.
  const countries = LEAGUES.filter((league) => league.sport === sport).map(({ country }) => country);
  return [...new Set(countries)]
    .sort()
    .map((country) => ({ country, leagueCount: countries.filter((other) => other === country).length }));
}

/**
 * Only names that a capital letter alone does not make; 'football' simply becomes 'Football'.
 */
const SPORT_NAMES: Record<string, string> = { icehockey: 'Ice Hockey', formula1: 'Motorsport' };

function sportsCatalog(service: Service): SportCatalogItemDto[] {
  // From six hours ago to a day ahead, taken once and then shared out among the sports.
  const cards = cardsBetween(service, service.now() - DAY_MS / 4, service.now() + DAY_MS);
  return [...new Set(LEAGUES.map(({ sport }) => sport))].map((sport) => {
    const ofSport = cards.filter((card) => card.sport === sport);
    return {
      sport,
      name: SPORT_NAMES[sport] ?? sport[0]!.toUpperCase() + sport.slice(1),
      liveCount: ofSport.filter(isLive).length,
      upcomingCount: ofSport.filter(({ state }) => state === 'NS').length,
      leagueCount: LEAGUES.filter((league) => league.sport === sport).length,
    };
  });
}

/** Tells every change of a running match to those who have the sample and watch the scores. */
export function followScores(service: Service) {
  // The cards of the last look as text, by fixture id. A change in any field of a card is a change
  // of its text.
  let known = new Map<string, string>();
  const timer = setInterval(() => {
    const guests = service
      .followers('sports:live')
      .filter((owner) => playlistsOf(service, owner).some(({ isSample }) => isSample === 1));
    // With nobody watching, the old cards are forgotten. The first look after that only fills the
    // map, so a newcomer is not sent changes that piled up meanwhile.
    if (guests.length === 0) return known.clear();
    // Reaches a minute ahead so that a match is known before it starts; otherwise its step to live
    // would have nothing to be compared with.
    const cards = cardsBetween(service, service.now() - DAY_MS / 4, service.now() + 60_000);
    const current = new Map(cards.map((card) => [card.id, JSON.stringify(card)]));
    for (const fixture of cards) {
      const before = known.get(fixture.id);
      // A fixture seen for the first time has no text from before and is not told.
      if (before && before !== current.get(fixture.id))
        for (const owner of guests) service.push({ owner, topic: 'sports:live' }, { t: 'score', fixture });
    }
    // Replaced as a whole, which also drops the matches that have left the span.
    known = current;
  }, 1000);
  // Without this the timer would go on running after the service is closed.
  service.onClose(() => clearInterval(timer));
}
