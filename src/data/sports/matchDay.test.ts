/*
 * Checks how matches are sorted into days, leagues and schedules, and how one match reads as a
 * line of score, status and tone. The helpers get plain lists and a given time, so no query or
 * hook runs. Most lists come from the matches builder, which fills in an example fixture and sets
 * only what a case is about. Local dates are built from their parts where the result depends on
 * the time zone.
 */
import { expect, test } from 'vitest';
import type { FixtureCardDto } from '@/api/contracts/sports';
import { i18n } from '@/i18n/i18n';
import { exampleFixture } from './exampleFixture';
import { leaguesOfDay, pageOfLeague } from './leaguesOfDay';
import { utcDaysOf } from './matchDay';
import { groupByDay } from './matchesByDay';
import { scheduleOf } from './schedule';
import { scoreLine } from './scoreLine';

test.each([
  { place: 'London in winter', start: '2026-05-01T00:00Z', days: ['2026-05-01'] },
  { place: 'Tokyo', start: '2026-04-30T15:00Z', days: ['2026-04-30', '2026-05-01'] },
  { place: 'Los Angeles', start: '2026-05-01T07:00Z', days: ['2026-05-01', '2026-05-02'] },
])('a day in $place', ({ start, days }) => {
  // The end is exclusive, so utcDaysOf looks at the millisecond before it. The first row ends at
  // midnight UTC and would otherwise touch 2 May as well; the Tokyo day runs from 15:00 to 15:00
  // UTC and does touch two dates.
  const startMs = Date.parse(start);
  expect(utcDaysOf({ startMs, endMs: startMs + 86_400_000 })).toEqual(days);
});

/** Like "a:LIVE b:NS": matches by id and state. */
const matches = (text: string, of: Partial<FixtureCardDto> = {}) =>
  text.split(' ').map((entry) => {
    // An entry without a colon, such as "b", has not started.
    const [id, state = 'NS'] = entry.split(':') as [string, FixtureCardDto['state']?];
    return exampleFixture({ id, state, ...of });
  });

test('leagues with something live come first, and two of the same name stay two', () => {
  const leagues = leaguesOfDay([
    ...matches('a b c', { leagueId: '1', leagueName: 'Premier League' }),
    ...matches('d e', { leagueId: '2', leagueName: 'Premier League' }),
    ...matches('f:HT', { leagueName: 'Friendlies' }),
    ...matches('g', { leagueName: 'Friendlies' }),
  ]);
  // A match at half-time counts as live, which lifts the Friendlies to the top. The two Premier
  // Leagues are told apart by leagueId alone.
  expect(leagues.map((league) => [league.leagueName, league.matches.length, league.liveCount])).toEqual([
    ['Friendlies', 2, 1],
    ['Premier League', 3, 0],
    ['Premier League', 2, 0],
  ]);
});

test.each([
  { what: 'a league leads to itself', leagueId: '1', count: 2, page: 'league' },
  { what: 'a nameless one leads to its only match', leagueId: null, count: 1, page: 'fixture' },
  { what: 'a nameless one with more leads to its sport', leagueId: null, count: 2, page: 'sport' },
])('$what', ({ leagueId, count, page }) => {
  const [league] = leaguesOfDay(matches('a b', { leagueId }).slice(0, count));
  const card = { ...league!, name: 'Other', sportName: 'Football', crestUrl: null, isFollowed: false };
  expect(pageOfLeague(card).page).toBe(page);
});

test('a match that both lists name stands once, where it belongs by now', () => {
  const [late, early, live] = [
    ...matches('late', { startUtc: '2026-12-25T20:00Z' }),
    ...matches('early', { startUtc: '2026-12-23T20:00Z' }),
    ...matches('live:LIVE'),
  ];
  // The first list is the one of coming matches and may lag behind: "over" has ended there and
  // moves to the finished ones. "slow" is still NS in the first list but FT in the second, and the
  // finished copy wins. "live" is in both and stands once.
  const { upcoming, finished } = scheduleOf(
    [late!, early!, live!, ...matches('over:FT slow')],
    [live!, ...matches('old:FT', { startUtc: '2026-12-01T20:00Z' }), ...matches('new:FT slow:FT')],
  );
  expect(upcoming.map(({ id }) => id)).toEqual(['live', 'early', 'late']);
  expect(finished.map(({ id }) => id)).toEqual(['new', 'slow', 'over', 'old']);
});

test('what began yesterday and still runs belongs to today', () => {
  // Half past midnight, local time. The live match began at 23:00 the evening before, and by its
  // start alone it would open a group for 22 December.
  const now = new Date(2026, 11, 23, 0, 30);
  const at = (day: number, hour: number) => new Date(2026, 11, day, hour).toISOString();
  const days = groupByDay(
    [
      ...matches('live:LIVE', { startUtc: at(22, 23) }),
      ...matches('tonight', { startUtc: at(23, 20) }),
      ...matches('next', { startUtc: at(24, 20) }),
    ],
    now.getTime(),
  );
  expect(days.map(([day, { length }]) => [day, length])).toEqual([
    ['2026-12-23', 2],
    ['2026-12-24', 1],
  ]);
});

const clock = '20:15';
/**
 * Made from local parts, so that it reads 20:15 in whatever zone the test runs.
 */
const startUtc = new Date(2026, 11, 22, 20, 15).toISOString();
// The columns after the changes are text, isGold, status and tone. A 0:0 before the start or on a
// postponed match is no score, so the clock shows. A blank away side marks a single event, which
// has no score either. At half-time the source's "Pause" gives way to "HT", while "PEN" replaces
// "FT" at the end.
test.each<[Partial<FixtureCardDto>, string, boolean, string | null, string]>([
  [{ state: 'NS', scoreHome: 0, scoreAway: 0 }, clock, true, null, 'muted'],
  [{ state: 'LIVE', minute: 12, scoreHome: 2, scoreAway: 1 }, '2 – 1', true, "12'", 'live'],
  [{ state: 'LIVE', minute: 12 }, '– : –', false, "12'", 'live'],
  [{ state: 'LIVE', awayTeam: ' ', statusText: 'Lap 3' }, clock, false, 'Lap 3', 'live'],
  [{ state: 'HT', scoreHome: 0, scoreAway: 0, statusText: 'Pause' }, '0 – 0', true, 'HT', 'gold'],
  [{ state: 'FT', scoreHome: 3, scoreAway: 0 }, '3 – 0', false, 'FT', 'muted'],
  [{ state: 'FT', scoreHome: 1, scoreAway: 1, statusText: 'PEN' }, '1 – 1', false, 'PEN', 'muted'],
  [{ state: 'POSTP', scoreHome: 0, scoreAway: 0 }, clock, false, 'Postponed', 'danger'],
])('%o reads "%s"', (changes, text, isGold, status, tone) =>
  expect(scoreLine(exampleFixture({ startUtc, ...changes }), i18n.t)).toEqual({ text, isGold, status, tone }),
);
