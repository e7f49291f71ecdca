import type { FixtureCardDto } from '../../src/api/contracts/sports';
import type { Service } from '../service';
import { troubleThere } from '../sources/failures';
import { knownLeagues, sportName } from './leagues';
import {
  cardByNow,
  isCalledOff,
  isLive,
  isOver,
  isSameSport,
  type MatchFacts,
  matchCard,
  matchCards,
  matchFacts,
  mayMove,
} from './matches';
import { askLivescore, askSportsDb, type Row } from './theSportsDb';

const MINUTE_MS = 60_000;
/** Scores are asked for once a minute, and then have to be new. */
export const LIVE_MS = 50_000;
const HOUR_MS = 60 * MINUTE_MS;
const DAY_MS = 24 * HOUR_MS;
/** The feed renews itself every two minutes, but for half-time and what it has forgotten. */
const STALE_MS = 30 * MINUTE_MS;

const FORMULA_1 = '4370';

/** Those of one day in UTC. */
export const matchesOfDay = (service: Service, date: string, sport?: string) =>
  keptMatches(service, `day ${date} ${sport ?? ''}`, () =>
    askSportsDb(service, 'eventsday', { d: date, ...(sport && { s: sportName(service, sport) }) }),
  );

/** Of the races, those of Formula 1 are meant; a league's plan costs a single question. */
export async function matchesOfWeek(service: Service, sport?: string): Promise<FixtureCardDto[]> {
  const now = service.now();
  if (sport && isSameSport(sport, 'formula1')) {
    const ahead = await scheduleOfLeague(service, FORMULA_1, 'next');
    return ahead.filter(({ startUtc }) => Date.parse(startUtc) < now + 7 * DAY_MS);
  }
  const days = Array.from({ length: 7 }, (_, i) => new Date(now + i * DAY_MS).toISOString().slice(0, 10));
  return (await Promise.all(days.map((date) => matchesOfDay(service, date, sport)))).flat();
}

export const scheduleOfLeague = (service: Service, id: string, which: 'next' | 'past') =>
  keptSchedule(service, `league ${id}`, which, () =>
    askSportsDb(service, which === 'next' ? 'eventsnextleague' : 'eventspastleague', { id }),
  );

export const scheduleOfTeam = (service: Service, id: string, which: 'next' | 'past') =>
  keptSchedule(service, `team ${id}`, which, () =>
    askSportsDb(service, which === 'next' ? 'eventsnext' : 'eventslast', { id }),
  );

/**
 * The source takes a match off the next ones as it begins, and names it among the past ones some time later.
 * Until then it stays with the next ones, and the past ones are old after minutes.
 */
async function keptSchedule(
  service: Service,
  whose: string,
  which: 'next' | 'past',
  ask: Ask,
): Promise<FixtureCardDto[]> {
  if (which === 'past')
    return keptMatches(service, `${whose} past`, ask, missingOf(service, whose).length > 0);
  const next = await keptMatches(service, `${whose} next`, async () => {
    const missing = missingOf(service, whose);
    const rows = await ask();
    if (rows) service.answers.note(keyOf(`${whose} begun`), { at: LONG_AGO, matches: missing });
    return rows;
  });
  const ids = new Set(next.map(({ id }) => id));
  return [...missingOf(service, whose).filter(({ id }) => !ids.has(id)), ...next];
}

/** Nobody tells any more how they go. */
const LONG_AGO = 0;

/** Known from the next ones, begun within a day, and not named among the past ones yet. */
function missingOf(service: Service, whose: string): FixtureCardDto[] {
  const now = service.now();
  const [begun, next, past] = ['begun', 'next', 'past'].map((list) =>
    service.answers.known<Told>(keyOf(`${whose} ${list}`)),
  );
  const cards = [begun, next].flatMap((told) => (told ? byNow(service, told) : []));
  const named = new Set(past?.matches.map(({ id }) => id));
  return [...new Map(cards.map((card) => [card.id, card])).values()].filter(({ id, startUtc }) => {
    const sinceStartMs = now - Date.parse(startUtc);
    return sinceStartMs >= 0 && sinceStartMs < DAY_MS && !named.has(id);
  });
}

/** What is known of today's matches by now, for whoever doesn't want to wait. */
export function knownMatches(service: Service): FixtureCardDto[] {
  const live = latestScores(service);
  const ids = new Set(live.map(({ id }) => id));
  return [...live, ...listedToday(service).filter(({ id }) => !ids.has(id))];
}

/** Those of yesterday as well that still run. */
function listedToday(service: Service): FixtureCardDto[] {
  const [today, yesterday] = [0, DAY_MS].map((ago) => {
    const date = new Date(service.now() - ago).toISOString().slice(0, 10);
    const told = service.answers.known<Told>(keyOf(`day ${date} `));
    return told ? byNow(service, told) : [];
  });
  return [...today!, ...yesterday!.filter(isLive)];
}

export type Match = { card: FixtureCardDto; facts: MatchFacts };

const matchKey = (id: string) => keyOf(`match ${id}`);

const knownMatch = (service: Service, id: string) =>
  service.answers.known<Match & { at: number }>(matchKey(id));

/** Null when there is no such match. */
export async function matchOf(service: Service, id: string, isUrgent = true): Promise<Match | null> {
  const known = knownMatch(service, id);
  const isMoving = known && mayMove(known.card, service.now());
  const load = async () => {
    const rows = await askSportsDb(service, 'lookupevent', { id }, { isUrgent });
    const at = service.now();
    const card = rows?.[0] && matchCard(rows[0], at);
    return card ? { at, card, facts: matchFacts(rows[0]!) } : undefined;
  };
  const [freshMs, goodMs] = isMoving ? [MINUTE_MS, 2 * MINUTE_MS] : [HOUR_MS, DAY_MS];
  const match = await service.answers.keep(matchKey(id), freshMs, load, goodMs).catch((error) => {
    const card = knownMatches(service).find((listed) => listed.id === id);
    if (!card) throw error;
    return { at: service.now(), card, facts: matchFacts({}) }; // who plays, and when, is enough to find a channel
  });
  if (!match) return null;
  return { card: ownByNow(service, match), facts: match.facts };
}

const ownByNow = (service: Service, { at, card }: { at: number; card: FixtureCardDto }) =>
  byNow(service, { at, matches: [card] })[0]!;

/** What is known of a match without asking anybody. */
export function cardAtHand(service: Service, id: string): FixtureCardDto | undefined {
  const own = knownMatch(service, id);
  return own ? ownByNow(service, own) : knownMatches(service).find((card) => card.id === id);
}

/** A list that calls a match off, or on again, knows as much as the match's own answer, and more than an older one. */
function noteIfOff(service: Service, row: Row, at: number) {
  const card = matchCard(row, at);
  if (!card) return;
  const known = knownMatch(service, card.id)?.card;
  if (isCalledOff(card) === (known !== undefined && isCalledOff(known))) return;
  service.answers.note(matchKey(card.id), { at, card, facts: matchFacts(row) });
  tellScore(service, card);
}

/** To all who follow the scores. */
export function tellScore(service: Service, fixture: FixtureCardDto) {
  for (const owner of service.followers('sports:live'))
    service.push({ owner, topic: 'sports:live' }, { t: 'score', fixture });
}

const LIVE_KEY = keyOf('live');

/**
 * All that the live feed names: what runs, and for a while what has just ended or is about to begin. It lacks
 * races and fights, so those that run by the clock are added.
 */
export async function liveFeed(service: Service): Promise<FixtureCardDto[]> {
  const load = async (): Promise<Told> => {
    const now = service.now();
    const rows = (await askLivescore(service)) ?? [];
    const badges = new Map(knownLeagues(service).map(({ id, tinyLogoUrl = null }) => [id, tinyLogoUrl]));
    const matches = matchCards(
      rows.filter((row) => !isForgotten(row, now)),
      now,
    ).map((card) => ({ ...card, leagueLogo: card.leagueLogo ?? badges.get(card.leagueId ?? '') ?? null }));
    return { at: now, matches };
  };
  const { at, matches } = await service.answers.keep(LIVE_KEY, LIVE_MS, load, LIVE_MS);
  // Old scores are worse than none: who asks would take every other match for ended.
  if (service.now() - at > STALE_MS) throw troubleThere();
  const silent = listedToday(service).filter((card) => card.awayTeam === '' && isLive(card));
  const ids = new Set(matches.map(({ id }) => id));
  return [...matches, ...silent.filter(({ id }) => !ids.has(id))];
}

const isForgotten = ({ updated = '' }: Row, now: number) => now - britishTime(updated) > STALE_MS;

/** Like "2026-10-10 12:41:07", by the clocks of Britain. */
function britishTime(text: string): number {
  const asUtc = Date.parse(`${text.replace(' ', 'T')}Z`);
  if (Number.isNaN(asUtc)) return asUtc;
  const there = new Date(asUtc).toLocaleString('sv', { timeZone: 'Europe/London' });
  return 2 * asUtc - Date.parse(`${there.replace(' ', 'T')}Z`);
}

function latestScores(service: Service): FixtureCardDto[] {
  const live = service.answers.known<Told>(LIVE_KEY);
  return live && service.now() - live.at < 5 * MINUTE_MS ? live.matches : [];
}

/** Matches as they were told at a time. */
type Told = { at: number; matches: FixtureCardDto[] };
type Ask = () => Promise<Row[] | undefined>;

/** A list in which something runs, or is missing, is old after minutes, any other after an hour. */
async function keptMatches(
  service: Service,
  name: string,
  ask: Ask,
  isMissing = false,
): Promise<FixtureCardDto[]> {
  const key = keyOf(name);
  const now = service.now();
  const isMoving = isMissing || service.answers.known<Told>(key)?.matches.some((card) => mayMove(card, now));
  const load = async (): Promise<Told | undefined> => {
    const rows = await ask();
    const at = service.now();
    for (const row of rows ?? []) noteIfOff(service, row, at);
    return rows && { at, matches: matchCards(rows, at) };
  };
  const told = await service.answers.keep(
    key,
    isMoving ? 5 * MINUTE_MS : HOUR_MS,
    load,
    isMoving ? 10 * MINUTE_MS : DAY_MS,
  );
  return told ? byNow(service, told) : [];
}

/** The live feed knows more than a list, the match's own answer tells how it ended, and the clock the rest. */
function byNow(service: Service, { at, matches }: Told): FixtureCardDto[] {
  const now = service.now();
  const live = new Map(latestScores(service).map((card) => [card.id, card]));
  return matches.map((card) => {
    if (isOver(card)) return card;
    const own = knownMatch(service, card.id);
    const isNewer = own && isOver(own.card) && (own.at > at || mayMove(card, now));
    const newer = isNewer ? own.card : live.get(card.id);
    if (!newer) return cardByNow(card, { toldAt: at, now });
    const { state, minute, minuteExtra, statusText, scoreHome, scoreAway } = newer;
    return { ...card, state, minute, minuteExtra, statusText, scoreHome, scoreAway };
  });
}

/** Lists were once kept without their time, under a shorter name. */
function keyOf(name: string) {
  return `sportsdb matches ${name}`;
}
