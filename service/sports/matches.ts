import type { FixtureCardDto, FixtureDetailDto } from '../../src/api/contracts/sports';
import { numberOf, type Row, sized } from './theSportsDb';

/** What a match's own page shows beside its card. */
export type MatchFacts = Pick<
  FixtureDetailDto,
  'season' | 'venue' | 'homeTeamId' | 'awayTeamId' | 'highlightUrl' | 'heroImageUrl'
>;

/** Our names of sports where they aren't simply theirs in lower case. */
const SPORTS: Record<string, string> = {
  Soccer: 'football',
  'Ice Hockey': 'icehockey',
  'American Football': 'americanfootball',
  Motorsport: 'formula1',
  Fighting: 'mma',
};

export const sportOf = (theirs = '') => SPORTS[theirs] ?? theirs.toLowerCase();

export const theirSport = (sport: string) =>
  Object.keys(SPORTS).find((theirs) => isSameSport(SPORTS[theirs]!, sport)) ??
  sport.replace(/(?<!\p{L})\p{L}/gu, (letter) => letter.toUpperCase());

/** The app asks without the blanks. */
export const isSameSport = (a: string, b: string) => a.replaceAll(' ', '') === b.replaceAll(' ', '');

export const isLive = ({ state }: Pick<FixtureCardDto, 'state'>) => state === 'LIVE' || state === 'HT';

export const isCalledOff = ({ state }: Pick<FixtureCardDto, 'state'>) =>
  state === 'POSTP' || state === 'CANC';

export const isOver = ({ state }: Pick<FixtureCardDto, 'state'>) => state !== 'NS' && !isLive({ state });

/** Null for what has no name or no time. */
export function matchCard(row: Row, now: number): FixtureCardDto | null {
  const { idEvent: id, strHomeTeam, strAwayTeam = '', strEvent, strTimestamp = '' } = row;
  const homeTeam = strHomeTeam ?? strEvent;
  const startMs = Date.parse(/Z|[+-]\d\d:?\d\d$/.test(strTimestamp) ? strTimestamp : `${strTimestamp}Z`);
  if (!id || !homeTeam || Number.isNaN(startMs)) return null;
  const sport = sportOf(row.strSport);
  return {
    id,
    sport,
    leagueId: row.idLeague ?? null,
    leagueName: row.strLeague ?? null,
    leagueLogo: sized(row.strLeagueBadge, 'small'),
    homeTeam,
    awayTeam: strHomeTeam ? strAwayTeam : '',
    homeLogo: sized(row.strHomeTeamBadge, 'small'),
    awayLogo: sized(row.strAwayTeamBadge, 'small'),
    startUtc: new Date(startMs).toISOString(),
    ...stageOf(row, sport, now - startMs),
    scoreHome: numberOf(row.intHomeScore),
    scoreAway: numberOf(row.intAwayScore),
  };
}

/** In the order in which they begin. */
export const matchCards = (rows: readonly Row[], now: number): FixtureCardDto[] =>
  rows.flatMap((row) => matchCard(row, now) ?? []).sort((a, b) => a.startUtc.localeCompare(b.startUtc));

export const matchFacts = (row: Row): MatchFacts => ({
  season: row.strSeason ?? null,
  venue: row.strVenue ?? null,
  homeTeamId: row.idHomeTeam ?? null,
  awayTeamId: row.idAwayTeam ?? null,
  highlightUrl: /^https?:/i.test(row.strVideo ?? '') ? row.strVideo : null,
  heroImageUrl: row.strFanart ?? row.strThumb ?? null,
});

type Stage = Pick<FixtureCardDto, 'state' | 'minute' | 'minuteExtra' | 'statusText'>;

const STATES: [RegExp, FixtureCardDto['state']][] = [
  [/^(?:1H|2H|ET|PT?|Q[1-4]|P[1-3]|OT|SO|IN[1-9]|S[1-5]|SUSP|INTR?)$/, 'LIVE'],
  [/^[HB]T$/, 'HT'],
  [/^(?:FT|AET|PEN|AOT|AP|AWD?|WO)$/, 'FT'],
  [/^PO?ST$/, 'POSTP'],
  [/^(?:CANC|ABD)$/, 'CANC'],
];
const HALTED = /^(?:SUSP|INTR?)$/;
/** What minute and score don't tell of a football match. Viewers know these letters in every language. */
const TELLING = /^(?:P|AET|PEN|SUSP|INT)$/;

const HOUR_MS = 3_600_000;
/** No match takes longer, so one with a score has ended by then, even when nobody said so. */
const longestMs = (sport: string) => (sport === 'football' || sport === 'formula1' ? 3 : 5) * HOUR_MS;
/** What was told so long ago says nothing of a match that runs. */
const STALE_MS = HOUR_MS / 2;

/**
 * A card as it is by now. Races and fights have no status, so they go by the clock; and what ran when it was
 * told has ended some hours later, though with which score nobody knows.
 */
export function cardByNow(card: FixtureCardDto, { toldAt, now }: { toldAt: number; now: number }) {
  const sinceStartMs = now - Date.parse(card.startUtc);
  const isOverdue = sinceStartMs > longestMs(card.sport);
  const isSilent = card.state === 'NS' && card.awayTeam === '';
  if (isSilent && sinceStartMs >= 0) return { ...card, state: isOverdue ? 'FT' : 'LIVE' } as const;
  if (!isLive(card) || !isOverdue || now - toldAt < STALE_MS) return card;
  return { ...card, ...NO_MINUTE, state: 'FT', scoreHome: null, scoreAway: null } as const;
}

/** Said to run, or to begin at a time that has come. What was said more than a day ago is old anyway. */
export function mayMove(card: FixtureCardDto, now: number): boolean {
  const sinceStartMs = now - Date.parse(card.startUtc);
  const mostMs = card.awayTeam === '' ? longestMs(card.sport) : 24 * HOUR_MS;
  return isLive(card) || (card.state === 'NS' && sinceStartMs > 0 && sinceStartMs < mostMs);
}

const NO_MINUTE = { minute: null, minuteExtra: null, statusText: null };

function stageOf(row: Row, sport: string, sinceStartMs: number): Stage {
  const { strStatus: status = '', strProgress: progress = '' } = row;
  const [, state] = STATES.find(([codes]) => codes.test(status)) ?? [];
  const isOld = sinceStartMs > longestMs(sport);
  // Lists keep a match running that nobody has ended. The live feed doesn't: it tells a minute.
  const isForgotten = isOld && sport === 'football' && !progress && !HALTED.test(status);
  if (isForgotten && (state === 'LIVE' || state === 'HT')) return { ...NO_MINUTE, state: 'FT' };
  if (state === 'LIVE') {
    const [, minute, extra] = /^(\d+)(?:\+(\d+))?$/.exec(progress) ?? [];
    const statusText = sport !== 'football' || TELLING.test(status) ? status : null;
    return { state, minute: numberOf(minute), minuteExtra: numberOf(extra), statusText };
  }
  // As cancelled it would lose its score.
  if (status === 'ABD' && row.intHomeScore) return { ...NO_MINUTE, state: 'FT', statusText: status };
  if (state) return { ...NO_MINUTE, state, statusText: TELLING.test(status) ? status : null };
  if (row.strPostponed?.toLowerCase() === 'yes') return { ...NO_MINUTE, state: 'POSTP' };
  const hasEnded = progress === 'Final' || (isOld && row.intHomeScore !== undefined);
  return { ...NO_MINUTE, state: hasEnded ? 'FT' : 'NS' };
}
