import type { FixtureCardDto } from '../../src/api/contracts/sports';
import { searchForm } from '../library/catalog';
import { namesOfCountry } from '../library/countries';

/** Words that many sides have in their names. */
const COMMON = new Set(
  'athletic,atletico,borussia,city,club,county,deportivo,dynamo,east,eintracht,football,north,olympique,racing,rangers,real,rovers,saint,south,sporting,stade,state,states,town,united,wanderers,west'.split(
    ',',
  ),
);

/** The sports of leagues whose sides are called by the end of their names: a city has some in each of them. */
const CITY_LEAGUES = new Map([
  ['nba', 'basketball'],
  ['wnba', 'basketball'],
  ['nhl', 'icehockey'],
  ['nfl', 'americanfootball'],
  ['mlb', 'baseball'],
]);

/** Clubs and countries have several sides, whose matches are others. */
const KINDS = {
  women:
    / (?:women|womens|ladies|frauen|damen|feminine?s?|femminile|feminin[ao]|femenin[ao]|vrouwen|dames|kadin(?:lar)?|женщины|السيدات|سيدات|wfc|wsl|w(?= \|)) /u,
  youth: / (?:u ?\d\d|youth|juniors?|junioren|juvenil|primavera|academy) /u,
  second: /(?<! (?:serie|liga|ligue|league|group|gruppe|grupo|groupe|girone)) (?:ii|b|reserves?) \|/u,
};

const sportOfCityLeague = (text: string) =>
  CITY_LEAGUES.get(text.split(' ').find((word) => CITY_LEAGUES.has(word)) ?? '');

const kindOf = (text: string) =>
  Object.entries(KINDS)
    .filter(([, words]) => words.test(text))
    .map(([kind]) => kind)
    .join();

/** Words, and lines where one side or something else ends. */
const plain = (text: string) =>
  ` | ${searchForm(text)
    .replace(/['’]/g, '')
    .replace(/\s(?:vs?\.?|x|[-–—])\s|[^\p{L}\d\s.&-]/gu, ' | ')
    .replace(/[^\p{L}\d|]+/gu, ' ')} | `.replace(/\s+/g, ' ');

/** Also as guides shorten it: "Man Utd", "Borussia M'gladbach". */
const shortened = (word: string) =>
  `(?=..)${word[0]}${[...word.slice(1)].map((letter) => `${letter}?`).join('')}`;

/** "Lakers", and "Red Sox" where the others are the White Sox. */
function endOf(name: readonly string[], other: readonly string[] = []): string[] {
  let count = 1;
  while (count < name.length && name.at(-count) === other.at(-count)) count++;
  return name.slice(-count);
}

const BETWEEN_SIDES = /\s(?:vs?\.?|x|@|[-–—])\s/i;

/**
 * Tells quickly of a channel's name, in its search form, whether it is worth a closer look. One that is called
 * after a race has no second side.
 */
export function mayName({ homeTeam, awayTeam }: Pick<FixtureCardDto, 'homeTeam' | 'awayTeam'>) {
  const words = awayTeam ? null : searchForm(homeTeam).match(/[\p{L}\d]+/gu);
  const longest = words?.reduce((word, next) => (next.length > word.length ? next : word));
  return (name: string): boolean =>
    BETWEEN_SIDES.test(name) || (longest !== undefined && name.includes(longest));
}

/**
 * How the title of a programme or a channel names both sides of a match. A word of its own is enough for
 * each ("Port Selwyn - Harrow"); sides that have none need a whole name. `otherNames` are those that the
 * source knows of a team.
 */
export function namesMatch(
  {
    sport,
    homeTeam,
    awayTeam,
    leagueName,
  }: Pick<FixtureCardDto, 'sport' | 'homeTeam' | 'awayTeam' | 'leagueName'>,
  otherNames: (team: string) => readonly string[] = () => [],
) {
  // A fight has both in one name.
  const teams = awayTeam ? [homeTeam, awayTeam] : homeTeam.split(/\svs?\.?\s/i);
  const wordsOf = (name: string): string[] => plain(name).match(/[\p{L}\d]+/gu) ?? [];
  const sides = teams.map((team) => {
    const withoutLetters = team.replace(/(?<!\p{L})\p{Lu}{2,3}(?!\p{L})/gu, ''); // "AC", "FC"
    const country = team.replace(/\s(?:women|u-?\d\d)$/i, '');
    return [team, withoutLetters, ...otherNames(team), ...namesOfCountry(country)]
      .map(wordsOf)
      .filter((words) => words.length > 0);
  });
  const isOwn = (word: string, side: number) =>
    word.length > 3 &&
    !COMMON.has(word) &&
    !sides.some(([words], other) => other !== side && words?.includes(word));
  const whole = sides.flatMap((names, side) =>
    names.map((words) => {
      const name = words.length > 1 ? words.map(shortened).join(' ') : words[0]!;
      // "BAR" and "DER" are words as well.
      const text = words.join('').length > 3 ? ` ${name} ` : `(?<=\\|) ${name} (?=\\|)`;
      return { side, length: words.join(' ').length, pattern: new RegExp(text, 'u') };
    }),
  );
  const isOfCities = sportOfCityLeague(plain(leagueName ?? '')) !== undefined;
  const ownOf = (words: string[], side: number) =>
    isOfCities ? [endOf(words, sides[1 - side]?.[0]).join(' ')] : words.filter((word) => isOwn(word, side));
  const own = sides.flatMap(([words = []], side) =>
    (sides.length > 1 ? ownOf(words, side) : []).map((word) => ({
      side,
      pattern: new RegExp(` ${word} `, 'u'),
    })),
  );
  // The longest first: "Inter Milan" doesn't name Milan.
  const patterns = [...whole.sort((a, b) => b.length - a.length), ...own];
  const kind = kindOf(plain([...teams, leagueName].join(' | ')));

  return (title: string): boolean => {
    const given = plain(title);
    let text = given;
    const named = new Set<number>();
    for (const { side, pattern } of patterns) {
      if (named.has(side) || !pattern.test(text)) continue;
      named.add(side);
      text = text.replace(pattern, ' # ');
    }
    return (
      named.size === sides.length && kindOf(given) === kind && (sportOfCityLeague(given) ?? sport) === sport
    );
  };
}
