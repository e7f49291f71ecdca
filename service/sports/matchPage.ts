/*
 * Gathers all that a match page shows: the card and facts it is given, and around them stations,
 * table, events, statistics, line-ups and former meetings. `matchPage` decides by sport, state and
 * start time what is worth asking for, starts it all at once and waits no longer than `inTime`
 * allows. Rows about the match itself come through `keepRows`, so they are shared while fresh, and
 * the functions further down turn them into what the app reads. A part that fails or is late comes
 * out empty, just like one of which nothing is known.
 */
import { countryCode } from '../../src/api/contracts/countryCode';
import type {
  FixtureCardDto,
  FixtureDetailDto,
  FixtureEventDto,
  LineupSideDto,
} from '../../src/api/contracts/sports';
import type { Service } from '../service';
import type { patience } from '../sources/answers';
import type { Turn } from '../sources/source';
import type { Station } from './findChannels';
import { standingsOf } from './leagues';
import { isLive, matchCards } from './matches';
import { LIVE_MS, type Match } from './schedules';
import { askSportsDb, numberOf, type Row, sized } from './theSportsDb';

const HOUR_MS = 3_600_000;
const DAY_MS = 24 * HOUR_MS;
const MEETINGS = 5;
/** Line-ups are told shortly before a match begins. */
const LINEUPS_AHEAD_MS = 2 * HOUR_MS;

/** All that is known of a match by then. What fails leaves its own part out, and no other. */
export async function matchPage(
  service: Service,
  { card, facts }: Match,
  inTime: ReturnType<typeof patience>,
): Promise<FixtureDetailDto> {
  const { id, sport, state, leagueId, startUtc } = card;
  const hasBegun = isLive(card) || state === 'FT';
  const isFootball = sport === 'football';
  const hasTeams = card.awayTeam !== '';
  // Stays true once the match has begun, as the difference is then negative. For a start at 18:00
  // it turns true just after 16:00.
  const isNear = Date.parse(startUtc) - service.now() < LINEUPS_AHEAD_MS;
  // What was told during the match isn't the end of it.
  const ask = (file: string, freshMs = isLive(card) ? LIVE_MS : HOUR_MS) => {
    const stage = state === 'FT' ? ' at the end' : '';
    return orNone(keepRows(service, file, id, { freshMs, stage, share: 0.9 }));
  };
  // Catches for each part alone; otherwise one refusal would make `Promise.all` reject and lose
  // the whole page.
  const orNone = <Part>(part: Promise<Part[]>) => inTime(part).catch((): Part[] => []);

  // In this order, since a free key answers few questions.
  const [stations, standings, timeline, statistics, lineup, h2h] = await Promise.all([
    orNone(stationsOf(service, id)),
    isFootball && leagueId ? orNone(standingsOf(service, leagueId, facts.season)) : [],
    isFootball && hasBegun ? ask('lookuptimeline') : [],
    hasTeams && hasBegun ? ask('lookupeventstats') : [],
    hasTeams && isNear ? ask('lookuplineup', HOUR_MS / 4) : [],
    hasTeams ? orNone(formerMeetings(service, card)) : [],
  ]);
  // Events without a minute sort as minute 0 and come first. Those of the same minute keep the
  // order of the source.
  const events = timeline.map(eventOf).sort((a, b) => (a.minute ?? 0) - (b.minute ?? 0));
  const lineups = { home: lineupOf(lineup, 'Yes'), away: lineupOf(lineup, 'No') };
  return {
    ...card,
    ...facts,
    events,
    statistics: statisticsOf(statistics),
    lineups,
    h2h,
    standings: standings.length > 0 ? standings : null,
    broadcasters: stations.map(({ name }) => name),
    coverage: {
      events: events.length > 0,
      statistics: statistics.length > 0,
      lineups: lineup.length > 0,
      h2h: h2h.length > 0,
      standings: standings.length > 0,
      highlights: !!facts.highlightUrl,
    },
  };
}

/** The stations of all countries that show a match. */
export async function stationsOf(service: Service, id: string): Promise<Station[]> {
  const rows = await keepRows(service, 'lookuptv', id, { freshMs: HOUR_MS });
  return rows.flatMap(({ strChannel: name, strCountry: country = null, strLogo: logoUrl = null }) =>
    name ? { name, country, countryCode: countryCode(country), logoUrl } : [],
  );
}

/**
 * Keeps the rows under file, id and stage. Line-ups are fresh for 15 minutes and then no longer
 * good either, while what is fresh for an hour, such as the stations, stays good for a day.
 */
async function keepRows(
  service: Service,
  file: string,
  id: string,
  { freshMs, stage = '', ...turn }: { freshMs: number; stage?: string } & Turn,
): Promise<Row[]> {
  const load = () => askSportsDb(service, file, { id }, turn);
  // What changes by the minute is of no use when it is old.
  const goodMs = freshMs < HOUR_MS ? freshMs : DAY_MS;
  return (await service.answers.keep(`sportsdb ${file} ${id}${stage}`, freshMs, load, goodMs)) ?? [];
}

/**
 * The kept list goes by the two names in this order, so the return match has a list of its own.
 */
async function formerMeetings(service: Service, match: FixtureCardDto): Promise<FixtureDetailDto['h2h']> {
  const { homeTeam, awayTeam } = match;
  const meetings = await service.answers.keep(`sportsdb ${homeTeam} and ${awayTeam}`, DAY_MS, async () => {
    // Asked both ways round, since either side may have been at home. If one question fails, the
    // whole load does, so half a history is never taken for all of it.
    const answers = await Promise.all(
      [`${homeTeam} vs ${awayTeam}`, `${awayTeam} vs ${homeTeam}`].map((e) =>
        askSportsDb(service, 'searchevents', { e }, { share: 0.5 }),
      ),
    );
    // A search can bring other matches too, so both names must be exactly those of this match.
    // "ABD" is left out although its state is FT.
    const found = matchCards(
      answers.flatMap((rows) => rows ?? []),
      service.now(),
    ).filter((other) => other.state === 'FT' && other.statusText !== 'ABD' && isBetween(other, match));
    // A match that both searches found counts once.
    return [...new Map(found.map((other) => [other.id, other])).values()];
  });
  // Sport and date are sifted only here, as the kept list knows nothing but names. Start times are
  // compared as text, which needs both in the same format. Of seven meetings the last five remain,
  // the last one first.
  return meetings
    .filter(({ sport, startUtc }) => sport === match.sport && startUtc < match.startUtc)
    .reverse()
    .slice(0, MEETINGS)
    .map(({ id, startUtc, scoreHome, scoreAway, ...names }) => ({
      id,
      date: startUtc,
      homeTeam: names.homeTeam,
      awayTeam: names.awayTeam,
      scoreHome,
      scoreAway,
    }));
}

const isBetween = (found: FixtureCardDto, { homeTeam, awayTeam }: FixtureCardDto) =>
  [homeTeam, awayTeam].every((team) => [found.homeTeam, found.awayTeam].includes(team));

/**
 * Without `strHome` the side is unknown and null; anything other than 'Yes' counts as away.
 */
function eventOf(row: Row): FixtureEventDto {
  const { strTimeline = '', strTimelineDetail: detail = null, strHome } = row;
  return {
    minute: numberOf(row.intTime),
    type: eventType(strTimeline, detail ?? ''),
    team: strHome ? (strHome === 'Yes' ? 'home' : 'away') : null,
    player: personOf(row.strPlayer),
    assist: personOf(row.strAssist),
    detail,
    playerImage: sized(row.strCutout, 'small'),
  };
}

/** "0" is nobody. */
const personOf = (name: string | undefined) => (name && name !== '0' ? name : null);

/** In the words that the app knows. */
function eventType(kind: string, detail: string): string {
  // The first pattern that fits wins, so the narrower ones must come first: "Penalty missed" also
  // fits /penalty/, and "Yellow/Red" also fits /red/.
  const firstOf = (types: [RegExp, string][], otherwise: string) =>
    types.find(([words]) => words.test(detail))?.[1] ?? otherwise;
  switch (kind.toLowerCase()) {
    case 'goal':
      return firstOf(
        [
          [/own/i, 'Own Goal'],
          [/miss/i, 'Penalty Miss'],
          [/penalty/i, 'Penalty'],
        ],
        'Goal',
      );
    case 'card':
      return firstOf(
        [
          [/second|yellow.*red/i, 'Second Yellow'],
          [/red/i, 'Red Card'],
        ],
        'Yellow Card',
      );
    case 'subst':
      return 'Substitution';
    case 'var':
      return firstOf([[/cancel|disallow/i, 'Goal Disallowed']], 'VAR');
    default:
      // A kind that isn't known here goes through as the source wrote it.
      return kind;
  }
}

const IN_PERCENT = ['Ball Possession', 'Passes %'];

const statisticsOf = (rows: readonly Row[]): FixtureDetailDto['statistics'] =>
  Object.fromEntries(
    rows.flatMap(({ strStat: name, intHome, intAway }) => {
      // A possession of "61" or "61%" becomes "61%". Elsewhere "7" becomes the number 7, a text
      // that is no number stays as it is, and a missing value is null.
      const shown = (value: string | undefined) =>
        value && IN_PERCENT.includes(name!)
          ? `${value.replace('%', '')}%`
          : (numberOf(value) ?? value ?? null);
      return name ? [[name, { home: shown(intHome), away: shown(intAway) }]] : [];
    }),
  );

/**
 * Null when no player of that side is named, so the page can tell a missing line-up from an empty
 * bench.
 */
function lineupOf(rows: readonly Row[], isHome: 'Yes' | 'No'): LineupSideDto | null {
  const squad = rows.flatMap((row) => {
    if (row.strHome !== isHome || !row.strPlayer) return [];
    const { strPlayer: name, strPosition: position = null, strSubstitute } = row;
    const image = sized(row.strCutout, 'small');
    return {
      name,
      number: numberOf(row.intSquadNumber),
      position,
      image,
      substitute: strSubstitute === 'Yes',
    };
  });
  if (squad.length === 0) return null;
  // A player counts as starting unless the source says 'Yes' to substitute, so a missing value
  // puts him in the first eleven.
  const names = (substitute: boolean) =>
    squad.filter((player) => player.substitute === substitute).map(({ name }) => name);
  // Taken from the first row of the side that has one, even a row without a player, which is why
  // it searches `rows` and not `squad`.
  const formation = rows.find(
    ({ strHome, strFormation }) => strHome === isHome && strFormation,
  )?.strFormation;
  return { formation: formation ?? null, starting: names(false), subs: names(true), squad };
}
