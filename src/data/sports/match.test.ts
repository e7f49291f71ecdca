/*
 * Checks the helpers behind a match page with short inputs and their expected results: event kinds
 * and texts, statistics, race sessions, standings, broadcasters, video links, past meetings and
 * league search. No request or component takes part. Labels go through the real i18n.t, so the
 * English wording is part of what is checked. Small builders inside the tests turn compact strings
 * into the objects that the helpers take.
 */
import { expect, test } from 'vitest';
import type { BroadcastStationDto, StandingRowDto } from '@/api/contracts/sports';
import { i18n } from '@/i18n/i18n';
import { broadcastCountries, broadcastSummary } from './broadcasters';
import { exampleFixture } from './exampleFixture';
import { youtubeKey } from './highlights';
import { leaguesCalled } from './leagues';
import { sessionsAround, shortNames, tallyOf } from './match';
import { eventKind, eventLabel, eventTexts } from './matchEvents';
import { pickStats, statLabel, statShares } from './matchStats';
import { tablePreview } from './standings';

// Near twins pull apart here: "Second Yellow" is a red, "Yellow-Red" a yellow, and a missed
// penalty is no goal although "Penalty" alone is one. The last row ends in a separator, so its
// split also yields an empty type, which must come out as "other".
test.each([
  ['goal', 'Goal, Own Goal, Penalty, penalty_goal, Penalty scored'],
  ['nogoal', 'Penalty Missed, Penalty saved, Goal Disallowed'],
  ['red', 'Second Yellow, Red Card, straight-red'],
  ['yellow', 'Yellow Card, Yellow-Red'],
  ['sub', 'Substitution, subst, Sub'],
  ['other', 'VAR, Injured, '],
])('an event of the kind %s', (kind, types) =>
  expect(types.split(', ').map(eventKind)).toEqual(types.split(', ').map(() => kind)),
);

test('events and statistics that have no text of their own keep their names', () => {
  expect([eventLabel('yellow_card', i18n.t), eventLabel('Hat-trick', i18n.t)]).toEqual([
    'Yellow card',
    'Hat-trick',
  ]);
  expect(['Shots on Goal', 'Passes %', 'Throw-ins'].map((name) => statLabel(name, i18n.t))).toEqual([
    'Shots on target',
    'Pass accuracy',
    'Throw-ins',
  ]);
});

// In a substitution the assist is the one who comes on and takes the main place, while player goes
// off. Without an assist, player has to fill both places. A goal without a player falls back to
// the name of the event.
test.each([
  { type: 'subst', player: 'Old', assist: 'New', main: 'New', note: 'Off: Old' },
  { type: 'subst', player: 'Old', assist: null, main: 'Old', note: 'Off: Old' },
  { type: 'Goal', player: 'Striker', assist: 'Wing', main: 'Striker', note: 'Assist: Wing' },
  { type: 'Goal', player: null, assist: null, main: 'Goal', note: null },
])('$type of $player with $assist', ({ main, note, ...event }) =>
  expect(eventTexts({ ...event, minute: 1, team: 'home', detail: null }, i18n.t)).toEqual({ main, note }),
);

// The note names the kind of event where a plain goal or card would mislead, and puts the assist
// after it.
test.each([
  { type: 'Goal Disallowed', assist: null, note: 'Goal disallowed' },
  { type: 'Penalty Miss', assist: null, note: 'Penalty missed' },
  { type: 'Own Goal', assist: null, note: 'Own goal' },
  { type: 'Penalty', assist: 'Wing', note: 'Penalty · Assist: Wing' },
  { type: 'Yellow Card', assist: null, note: null },
])('a player beside $type reads "$note"', ({ note, ...event }) =>
  expect(
    eventTexts({ ...event, player: 'Reed', minute: 1, team: 'home', detail: null }, i18n.t),
  ).toMatchObject({ main: 'Reed', note }),
);

test('a race has the sessions of its own weekend that run or come up, under short names', () => {
  const session = (homeTeam: string, startUtc: string, state: 'NS' | 'LIVE' | 'FT' = 'NS') =>
    exampleFixture({ id: homeTeam, homeTeam, awayTeam: '', startUtc, state });
  // The match itself is live and in the list, so only its id keeps it out of its own sessions.
  const practice = session('Velmar Grand Prix Practice 1', '2026-12-25T12:00:00.000Z', 'LIVE');
  // Near means less than 96 hours from the start of the match: the race is 50 hours away and
  // stays, the Harrow session is 168 hours away and goes. The Test session is near but over.
  // Practice 2 is listed after the race, yet comes first by its start.
  const sessions = sessionsAround(
    practice,
    [
      session('Velmar Grand Prix Race', '2026-12-27T14:00:00.000Z'),
      practice,
      session('Velmar Grand Prix Test', '2026-12-25T09:00:00.000Z', 'FT'),
      session('Velmar Grand Prix Practice 2', '2026-12-25T16:00:00.000Z'),
      session('Harrow Grand Prix Practice 1', '2027-01-01T12:00:00.000Z'),
    ],
    Date.parse('2026-12-25T12:30:00Z'),
  ).map(({ homeTeam }) => homeTeam);
  expect(shortNames(sessions)).toEqual(['Practice 2', 'Race']);
  // Both names share two words, which leaves nothing of the first, so it keeps its full name. The
  // second is left with "– Race" and loses the dash.
  expect(shortNames(['Velmar GP', 'Velmar GP – Race'])).toEqual(['Velmar GP', 'Race']);
  // Three words are shared, but the rest would then be a bare "1" and "2", so one word is given
  // back.
  expect(shortNames(['Velmar GP Practice 1', 'Velmar GP Practice 2'])).toEqual(['Practice 1', 'Practice 2']);
});

test('the statistics that tell most come first, and shares need something to compare', () => {
  const named = (names: string) =>
    Object.fromEntries(names.split(', ').map((name) => [name, { home: 1, away: 1 }]));
  expect(
    pickStats(named('Shots on Goal, Ball Possession, Fouls, Corner Kicks, Expected Goals (xG)')),
  ).toEqual(['Ball Possession', 'Expected Goals (xG)', 'Shots on Goal', 'Corner Kicks']);
  // Fouls gave way to the other four above, but stands when those are absent.
  expect(pickStats(named('Fouls, Offsides'))).toEqual(['Fouls', 'Offsides']);
  const none = { home: 0, away: 'n/a' };
  // The second argument is the share that each side gets when there is nothing to compare; left
  // out, it is 50.
  expect([statShares({ home: '60%', away: '40%' }, 0), statShares(none), statShares(none, 0)]).toEqual([
    { home: 60, away: 40 },
    { home: 50, away: 50 },
    { home: 0, away: 0 },
  ]);
});

// The leader comes along with both sides, but not twice when it is one of them. Names match
// whatever their case and outer spaces, and if neither side is in the table, its first two rows
// stand in.
test.each([
  { sides: ['T5', 'T9'], ranks: [1, 5, 9] },
  { sides: ['t1 ', 'T4'], ranks: [1, 4] },
  { sides: ['Guests', 'Others'], ranks: [1, 2] },
])('a table of twenty for $sides', ({ sides: [homeTeam, awayTeam], ranks }) => {
  const rows = Array.from({ length: 20 }, (_, i) => ({ rank: i + 1, team: `T${i + 1}` }) as StandingRowDto);
  const preview = tablePreview(rows, { homeTeam: homeTeam!, awayTeam: awayTeam! });
  expect(preview.map(({ rank }) => rank)).toEqual(ranks);
});

/** Like "Germany DE own": the country, its code, and whether the user has the station. */
const station = (text: string) => {
  const [country, countryCode] = text.split(' ');
  return {
    country: country === '-' ? null : country,
    countryCode: countryCode === '-' ? null : countryCode,
    matchedChannelId: text.endsWith('own') ? 'c' : null,
  } as BroadcastStationDto;
};

test('countries of broadcasters: the user’s own, then regions, then the rest', () => {
  const stations = ['Germany DE', '- - own', 'Europe -', 'Atlantis AT'].map(station);
  // A station without a country counts as World, which leads here because the user has that
  // station.
  expect(broadcastCountries(stations).map(({ id, flag }) => id + flag)).toEqual([
    'World🌍',
    'Europe🇪🇺',
    'Germany🇩🇪',
    'Atlantis🇦🇹',
  ]);
  // Germany now has two stations and stands ahead of Europe. Its flag shows once, but both
  // stations count, hence 4 countries and 5 stations.
  expect(broadcastSummary([...stations, station('Germany DE')])).toEqual({
    flags: ['🌍', '🇩🇪', '🇪🇺', '🇦🇹'],
    countries: 4,
    stations: 5,
  });
});

// A v after the # is no part of the query and must not win, and a key of three characters is
// refused.
test.each([
  ['https://www.youtube.com/watch?v=abc_-123', 'abc_-123'],
  ['https://m.youtube.com/watch?list=x&v=abc123#t=3&v=other1', 'abc123'],
  ['https://youtube.com/shorts/abc123?x', 'abc123'],
  ['https://youtu.be/abc123', 'abc123'],
  ['https://youtu.be/abc', null],
  ['https://www.youtube.com/@channel', null],
  [null, null],
])('the video of %s is %s', (link, key) => expect(youtubeKey(link)).toBe(key));

test('a tally counts the wins of both sides, home and away, and overlooks what has no result', () => {
  const met = (homeTeam: string, score: string, awayTeam: string) => {
    // An empty score splits into one empty string, which Number would turn into 0; the filter
    // drops it, so both scores become null. The text "0" is truthy and survives.
    const [scoreHome = null, scoreAway = null] = score.split(':').filter(Boolean).map(Number);
    return { date: '', homeTeam, awayTeam, scoreHome, scoreAway };
  };
  const tally = (...h2h: ReturnType<typeof met>[]) => tallyOf({ h2h, homeTeam: 'Owls', awayTeam: 'Foxes' });
  // Home stands for the Owls wherever they played: they win 2:1 at home and 0:1 away, which makes
  // two. The 3:0 goes to the Foxes and the 1:1 is the draw. The winner "Foxes II" is neither side,
  // so that meeting counts for nobody.
  expect(
    tally(
      met('Owls', '2:1', 'Foxes'),
      met('foxes ', '0:1', 'OWLS'),
      met('Foxes', '3:0', 'Owls'),
      met('Owls', '1:1', 'Foxes'),
      met('Foxes II', '4:0', 'Owls'),
      met('Owls', '', 'Foxes'),
    ),
  ).toEqual({ home: 2, draws: 1, away: 1 });
  // Without any result the answer is null, not a tally of zeros.
  expect(tally(met('Owls', '', 'Foxes'))).toBeNull();
});

// Accents, case and outer spaces don't matter, and the country is searched too. "liga" misses
// "Süper Lig", which lacks the last letter, and blank text finds all leagues.
test.each([
  ['super lig', 'Süper Lig'],
  [' GERMANY ', 'Bundesliga'],
  ['liga', 'Bundesliga, LigaPro'],
  [' ', 'Süper Lig, Bundesliga, LigaPro'],
])('leagues found for %o', (text, names) => {
  const league = (name: string, country: string | null) => ({
    ...{ id: name, name, country, sport: 'soccer', logoUrl: null, priority: 1 },
  });
  // LigaPro has no country, so the search has to cope with null there.
  const leagues = [league('Süper Lig', 'Turkey'), league('Bundesliga', 'Germany'), league('LigaPro', null)];
  expect(leaguesCalled(leagues, text).map(({ name }) => name)).toEqual(names.split(', '));
});
