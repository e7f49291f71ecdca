/*
 * Tells how a fixture stands at a given time, keeping nothing between calls. momentOf turns the
 * clock into a state and a share played; scores, events and statistics take that moment and show
 * so much of a match that is drawn from the fixture id. Score and events read their goals from the
 * same function, and the names come from the team's lineup. Pass one moment to all of them, or the
 * parts of an answer may disagree.
 */
import type { FixtureCardDto, FixtureDetailDto, FixtureEventDto } from '../../src/api/contracts/sports';
import { type Fixture, QUICK, type Team } from './leagues';
import { between, chance, pick } from './random';
import { personName } from './titleFacts';

/** How far a match has come; `played` is the share of it that is over. */
export type Moment = Pick<FixtureCardDto, 'state' | 'minute' | 'minuteExtra' | 'statusText'> & {
  played: number;
};

const MINUTE_MS = 60_000;
/** Minutes after kick-off, with what is added to each half. */
const HALF_TIME = 48;
/**
 * The first half is 45 minutes and 3 added, then come 15 of break; from 63 on, 45 and 4 added make
 * 112.
 */
const SECOND_HALF = 63;
const END = 112;

const SPORTS_WITH_HALVES = ['football', 'basketball', 'handball'];
const PERIODS: Record<string, string[]> = {
  basketball: ['Q1', 'Q2', 'Q3', 'Q4'],
  icehockey: ['P1', 'P2', 'P3'],
};

/**
 * Tempo is applied before the clock is compared with anything: four real minutes at tempo 15 are
 * 60 match minutes, which is half-time. The quick cup gets a fixed fate and is therefore neither
 * postponed nor cancelled.
 */
export function momentOf(fixture: Fixture, now: number): Moment {
  const { id, league, startMs } = fixture;
  const clock = { minute: null, minuteExtra: null, statusText: null };
  const fate = league === QUICK ? 0.5 : chance(id, 'fate');
  if (fate < 0.03) return { ...clock, state: 'POSTP', played: 0 };
  if (fate > 0.985) return { ...clock, state: 'CANC', played: 0 };
  const elapsed = ((now - startMs) / MINUTE_MS) * league.tempo;
  if (elapsed < 0) return { ...clock, state: 'NS', played: 0 };
  if (elapsed >= END) return { ...clock, state: 'FT', played: 1 };

  if (!SPORTS_WITH_HALVES.includes(league.sport)) {
    const played = elapsed / END;
    return { ...clock, state: 'LIVE', statusText: progressText(fixture, played), played };
  }
  if (elapsed >= HALF_TIME && elapsed < SECOND_HALF) return { ...clock, state: 'HT', played: 0.5 };
  const isFirst = elapsed < HALF_TIME;
  const [begin, end] = isFirst ? [0, 45] : [45, 90];
  // Minutes count from 1. At 46.2 elapsed, running is 47, shown as 45 with 2 extra; at 63 it is
  // 46. Since played uses the capped minute, it rests at 0.5 or 1 during added time.
  const running = begin + Math.floor(elapsed - (isFirst ? 0 : SECOND_HALF)) + 1;
  const minute = Math.min(end, running);
  const played = minute / 90;
  if (league.sport !== 'football')
    return { ...clock, state: 'LIVE', statusText: progressText(fixture, played), played };
  return {
    state: 'LIVE',
    minute,
    minuteExtra: running > end ? running - end : null,
    statusText: null,
    played,
  };
}

function progressText({ league: { sport }, home }: Fixture, played: number): string | null {
  const periods = PERIODS[sport];
  // At a share of 1 the product equals the number of periods, so the index is held to the last
  // one. A share of 0.5 in ice hockey gives 1 and therefore P2.
  if (periods) return periods[Math.min(periods.length - 1, Math.floor(played * periods.length))]!;
  if (sport === 'handball') return `${Math.ceil(played * 60)}'`;
  return home.name.endsWith('Race') ? `Lap ${Math.ceil(played * 57)}/57` : null;
}

type Goal = { minute: number; side: 'home' | 'away'; type: string; player: string; assist: string | null };

/** Sides seldom score more than three times, and the one at home does a little better. */
function goalsOf({ id, home, away }: Fixture): Goal[] {
  const ofSide = (side: 'home' | 'away', team: Fixture['home']) => {
    // Squaring pulls the count down: a chance of 0.5 gives one goal to either side, 0.9 gives four
    // at home and three away.
    const count = Math.floor(chance(id, side, 'goals') ** 2 * (side === 'home' ? 5.5 : 4.5));
    const { starting } = lineupOf(team);
    return Array.from({ length: count }, (_, i): Goal => {
      const type = chance(id, side, 'penalty', i) < 0.12 ? 'Penalty' : 'Goal';
      const [player, assist] = [between(4, 10, id, side, 'by', i), between(1, 10, id, side, 'from', i)];
      return {
        minute: between(2, 90, id, side, 'minute', i),
        side,
        type,
        player: starting[player]!,
        assist: type === 'Goal' && assist !== player ? starting[assist]! : null,
      };
    });
  };
  return [...ofSide('home', home), ...ofSide('away', away)].sort((a, b) => a.minute - b.minute);
}

type Score = Pick<FixtureCardDto, 'scoreHome' | 'scoreAway'>;

export function scoreOf(fixture: Fixture, { state, played }: Moment): Score {
  if (!fixture.away.name || !['LIVE', 'HT', 'FT'].includes(state))
    return { scoreHome: null, scoreAway: null };
  const { sport } = fixture.league;
  const points = { basketball: [74, 112], handball: [22, 35] }[sport];
  if (points) {
    const [from, to] = points as [number, number];
    const scoreHome = between(from, to, fixture.id, 'home');
    const scoreAway = between(from, to, fixture.id, 'away');
    // A level basketball result gets two points for the home side before the share is applied,
    // 88:88 becoming 90:88. Handball may end level.
    const isDraw = sport === 'basketball' && scoreHome === scoreAway;
    return {
      scoreHome: Math.floor((scoreHome + (isDraw ? 2 : 0)) * played),
      scoreAway: Math.floor(scoreAway * played),
    };
  }
  if (sport === 'volleyball') return setsOf(fixture, played);
  const goals = goalsOf(fixture).filter(({ minute }) => minute <= played * 90);
  const of = (side: Goal['side']) => goals.filter((goal) => goal.side === side).length;
  const isOvertime = sport === 'icehockey' && state === 'FT' && of('home') === of('away');
  return { scoreHome: of('home') + (isOvertime ? 1 : 0), scoreAway: of('away') };
}

function setsOf({ id }: Fixture, played: number): Score {
  // A 1 is a set for the winner of the match, and each string ends with the third of them. Halfway
  // through 1011 two sets are over, which makes it one all.
  const wins = pick(['111', '1011', '10011'], id, 'sets');
  const over = wins.slice(0, Math.floor(played * wins.length));
  const [won, lost] = [over.replaceAll('0', '').length, over.replaceAll('1', '').length];
  return chance(id, 'winner') < 0.55
    ? { scoreHome: won, scoreAway: lost }
    : { scoreHome: lost, scoreAway: won };
}

export function eventsOf(fixture: Fixture, { played }: Moment): FixtureEventDto[] {
  const { id, home, away } = fixture;
  const others = (['home', 'away'] as const).flatMap((side) => {
    const { starting, subs } = lineupOf(side === 'home' ? home : away);
    // Adding i before the remainder moves each card to another of the places 4 to 10, so nobody is
    // booked twice in a match.
    const cards = Array.from({ length: between(0, 3, id, side, 'cards') }, (_, i) => ({
      minute: between(8, 90, id, side, 'card', i),
      type: chance(id, side, 'red', i) < 0.06 ? 'Red Card' : 'Yellow Card',
      side,
      player: starting[4 + ((between(0, 6, id, side, 'booked') + i) % 7)]!,
      assist: null,
    }));
    // The windows 55 to 64, 65 to 74 and 75 to 84 keep the changes in order. Places 1 to 3 make
    // way, and neither scorers nor cards are drawn from those. The substitute goes into assist.
    const changes = [0, 1, 2].map((i) => ({
      minute: between(55 + i * 10, 64 + i * 10, id, side, 'change', i),
      type: 'Substitution',
      side,
      player: starting[1 + i]!,
      assist: subs[i]!,
    }));
    return [...cards, ...changes];
  });
  return [...goalsOf(fixture), ...others]
    .filter(({ minute }) => minute <= played * 90)
    .sort((a, b) => a.minute - b.minute)
    .map(({ side, ...event }) => ({ ...event, team: side, detail: null }));
}

export function statisticsOf(fixture: Fixture, moment: Moment): FixtureDetailDto['statistics'] {
  const { id } = fixture;
  const { scoreHome, scoreAway } = scoreOf(fixture, moment);
  const possession = between(36, 64, id, 'ball');
  const pair = (name: string, from: number, to: number, atLeast = { home: 0, away: 0 }) => ({
    home: atLeast.home + Math.round(between(from, to, id, name, 'home') * moment.played),
    away: atLeast.away + Math.round(between(from, to, id, name, 'away') * moment.played),
  });
  // Goals count as shots on goal, and those in turn as shots, so the figures fit together: 2 goals
  // and a draw of 4 at half-time make 4 on goal.
  const onGoal = pair('on goal', 1, 6, { home: scoreHome ?? 0, away: scoreAway ?? 0 });
  return {
    'Ball Possession': { home: `${possession}%`, away: `${100 - possession}%` },
    'Total Shots': pair('shots', 3, 12, onGoal),
    'Shots on Goal': onGoal,
    'Corner Kicks': pair('corners', 1, 11),
    Fouls: pair('fouls', 5, 18),
    Offsides: pair('offsides', 0, 5),
  };
}

/** A team keeps its people, so that who scores is on the sheet. */
export function lineupOf({ name }: Pick<Team, 'name'>) {
  const first = 2 * between(0, 799, name, 'squad') + 1; // every other name is a man's
  // The step of 86 and the 1600 are both even, so an odd first number stays odd, and 18 steps meet
  // nobody twice.
  const players = Array.from({ length: 18 }, (_, i) => personName((first + i * 86) % 1600));
  // The first player wears 1. As 7 and 31 have no common factor, the other 17 get different
  // numbers between 2 and 32.
  const squad = players.map((player, i) => ({
    name: player,
    number: i === 0 ? 1 : 2 + ((i * 7 + first) % 31),
    substitute: i >= 11,
  }));
  return {
    formation: pick(['4-3-3', '4-4-2', '3-5-2', '4-2-3-1'], name),
    starting: players.slice(0, 11),
    subs: players.slice(11),
    squad,
  };
}
