/*
 * Tries `namesMatch` on titles as guides and channels write them: shortened, translated, with the
 * sides swapped, or about some other match that sounds alike. The first table holds each title
 * against all the sample matches, so it also shows that no second one is taken. The later ones
 * build a match for a special case: leagues of cities, sides with like endings, events without an
 * opponent, and sides of women or the young.
 */
import { expect, test } from 'vitest';
import { namesMatch } from './matchNames';

/** What the source says that a team is called as well. */
const OTHER_NAMES: Record<string, string[]> = { 'Tornby Hotshots': ['Tornby HS', 'Sparks', 'TOR'] };

const COAST = { sport: 'football', leagueName: 'Coast League' };
const FERRY = 'Port Selwyn United – FC Harrow';
/**
 * Neither side has a word of its own: "Marrowgate" is in both, and "City" and "United" are common.
 * Only whole names count, if shortened.
 */
const DERBY = 'Marrowgate City – Marrowgate United';
/**
 * "Inter Velmar" is the longer name and is taken out of the title first, so the "Velmar" in it
 * can't stand for the other side.
 */
const BAY = 'Inter Velmar – AC Velmar';
/**
 * "TOR" has only three letters, so it counts just where it stands alone between dividers, not
 * within "Der Tor des Monats".
 */
const CAPITAL = 'Ostrava – Tornby Hotshots';
const NATIONS = 'France – Belgium';
const MATCHES = [FERRY, DERBY, BAY, CAPITAL, NATIONS];

test.each([
  ['Football: Port Selwyn - Harrow', FERRY],
  ['PORT SELWYN UTD v HÀRROW (live)', FERRY],
  ['EVENT 01 | Port Selwyn vs Harrow 12:30', FERRY],
  ['Port Selwyn: the season so far', null],
  ['Leeds United – Harrow', null],
  ['Harrow Women v Port Selwyn Women', null],
  ['Frauen-Liga: Port Selwyn - Harrow', null],
  ['Port Selwyn II - Harrow II', null],
  ['Serie B: Port Selwyn - Harrow', FERRY],
  ['Marrowgate City v Marrowgate United', DERBY],
  ["M'gate City x Marr Utd", DERBY],
  ['Marrowgate City v Port Selwyn United', null],
  ['Serie A: Inter - Velmar', BAY],
  ['Inter Velmar - Harrow', null],
  ['Live: Ostrava v Sparks', CAPITAL],
  ['TOR – Ostrava, 16. Spieltag', CAPITAL],
  ['Der Tor des Monats: Ostrava', null],
  ['Frankreich - Belgien, Nations League', NATIONS],
  ['Fransa - Belçika', NATIONS],
  ['U21: France v Belgium', null],
])('"%s" is %s', (title, match) => {
  // The dash here is the long one of the constants above, with a blank on either side.
  const named = MATCHES.filter((each) => {
    const [homeTeam, awayTeam] = each.split(' – ');
    const names = { ...COAST, homeTeam: homeTeam!, awayTeam: awayTeam! };
    return namesMatch(names, (team) => OTHER_NAMES[team] ?? [])(title);
  });
  expect(named).toEqual(match ? [match] : []);
});

// In the NBA the end of a name is enough, even a common word such as "Rovers". "Ostrava Jets vs
// Tornby Rovers" thus names both sides, and only "NHL", which stands for another sport, rules it
// out.
test.each([
  ['NBA', 'Jets @ Rovers', true],
  ['NBA', 'Port Selwyn Jets - Marrowgate Rovers', true],
  ['NBA', 'NHL 05 | Port Selwyn Kings vs Marrowgate Bears', false],
  ['NBA', 'NHL 05 | Ostrava Jets vs Tornby Rovers', false],
  ['Coast League', 'NHL 05 | Port Selwyn Kings vs Marrowgate Bears', false],
])('of %s, where cities have sides in other sports, "%s": %s', (leagueName, title, is) => {
  const match = { homeTeam: 'Port Selwyn Jets', awayTeam: 'Marrowgate Rovers', leagueName };
  expect(namesMatch({ ...match, sport: 'basketball' })(title)).toBe(is);
});

test.each([
  ['Red Cod @ White Cod', true],
  ['Red Cod @ Velmar Cod', false],
])('sides that end alike, and "%s": %s', (title, is) => {
  // Both names end in "Cod", so one more word is needed: "White Cod" and "Red Cod".
  const match = { homeTeam: 'Ostrava White Cod', awayTeam: 'Tornby Red Cod' };
  expect(namesMatch({ ...match, sport: 'baseball', leagueName: 'MLB' })(title)).toBe(is);
});

// A race is a single side and needs its whole name. The fight is split at "vs", and "Holt" is
// missing from the last title.
test.each([
  ['Velmar Grand Prix', 'Motor racing: Velmar Grand Prix', true],
  ['Velmar Grand Prix', 'Grand Prix Classics', false],
  ['Cage 12 Reed vs Holt', 'Cage 12: Jon Reed v Ina Holt', true],
  ['Cage 12 Reed vs Holt', 'Cage 11: Jon Reed v Tom Moor', false],
])('%s, which has no opponent, and "%s": %s', (homeTeam, title, is) =>
  expect(namesMatch({ ...COAST, homeTeam, awayTeam: '' })(title)).toBe(is),
);

// The kind must be the same in the match and the title, so the plain title fails here although it
// names both clubs.
test('a match of women or of the young is no other one of the same clubs', () => {
  const women = { ...COAST, homeTeam: 'Harrow', awayTeam: 'Ostrava', leagueName: 'Coast Womens League' };
  expect(namesMatch(women)('Women’s League: Harrow v Ostrava')).toBe(true);
  expect(namesMatch(women)('Harrow v Ostrava')).toBe(false);
  const young = { ...COAST, homeTeam: 'France U21', awayTeam: 'Belgium U21', leagueName: 'Nations' };
  expect(namesMatch(young)('U-21: Frankreich - Belgien')).toBe(true);
  expect(namesMatch(young)('Frankreich - Belgien')).toBe(false);
});
