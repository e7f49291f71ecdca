import type { FixtureCardDto } from '../../src/api/contracts/sports';
import type { Service } from '../service';
import { troubleThere } from '../sources/failures';
import { knownLeagues, sportName } from './leagues';
import { isLive, isOver, isSameSport, type MatchFacts, matchCard, matchCards, matchFacts } from './matches';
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
  keptMatches(service, `league ${id} ${which}`, () =>
    askSportsDb(service, which === 'next' ? 'eventsnextleague' : 'eventspastleague', { id }),
  );

export const scheduleOfTeam = (service: Service, id: string, which: 'next' | 'past') =>
  keptMatches(service, `team ${id} ${which}`, () =>
    askSportsDb(service, which === 'next' ? 'eventsnext' : 'eventslast', { id }),
  );

/** What is known of matches by now, for whoever doesn't want to wait. */
export function knownMatches(service: Service): FixtureCardDto[] {
  const today = new Date(service.now()).toISOString().slice(0, 10);
  const ofToday = service.answers.known<FixtureCardDto[]>(keyOf(`day ${today} `)) ?? [];
  const live = latestScores(service);
  const ids = new Set(live.map(({ id }) => id));
  return [...live, ...withNewScores(service, ofToday).filter(({ id }) => !ids.has(id))];
}

export type Match = { card: FixtureCardDto; facts: MatchFacts };

const matchKey = (id: string) => keyOf(`match ${id}`);

export const knownMatch = (service: Service, id: string) => service.answers.known<Match>(matchKey(id));

/** Null when there is no such match. */
export async function matchOf(service: Service, id: string, isUrgent = true): Promise<Match | null> {
  const known = knownMatch(service, id);
  const isMoving = known && mayMove(known.card, service.now());
  const load = async (): Promise<Match | undefined> => {
    const rows = await askSportsDb(service, 'lookupevent', { id }, isUrgent);
    const card = rows?.[0] && matchCard(rows[0], service.now());
    return card ? { card, facts: matchFacts(rows[0]!) } : undefined;
  };
  const [freshMs, goodMs] = isMoving ? [MINUTE_MS, 2 * MINUTE_MS] : [HOUR_MS, DAY_MS];
  const match = await service.answers.keep(matchKey(id), freshMs, load, goodMs).catch((error) => {
    const card = knownMatches(service).find((listed) => listed.id === id);
    if (!card) throw error;
    return { card, facts: matchFacts({}) }; // who plays, and when, is enough to find a channel
  });
  return match ? { ...match, card: withNewScores(service, [match.card])[0]! } : null;
}

type Live = { at: number; matches: FixtureCardDto[] };
const LIVE_KEY = keyOf('live');

/** All that the live feed names: what runs, and for a while what has just ended or is about to begin. */
export async function liveFeed(service: Service): Promise<FixtureCardDto[]> {
  const load = async (): Promise<Live> => {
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
  return matches;
}

function isForgotten({ updated }: Row, now: number): boolean {
  const updatedAt = Date.parse(`${updated?.replace(' ', 'T')}Z`);
  return now - updatedAt > STALE_MS;
}

function latestScores(service: Service): FixtureCardDto[] {
  const live = service.answers.known<Live>(LIVE_KEY);
  return live && service.now() - live.at < 5 * MINUTE_MS ? live.matches : [];
}

/** A list in which something runs is old after minutes, any other after an hour. */
async function keptMatches(
  service: Service,
  name: string,
  ask: () => Promise<Row[] | undefined>,
): Promise<FixtureCardDto[]> {
  const key = keyOf(name);
  const now = service.now();
  const isMoving = service.answers.known<FixtureCardDto[]>(key)?.some((card) => mayMove(card, now));
  const load = async () => {
    const rows = await ask();
    return rows && matchCards(rows, service.now());
  };
  const cards = await service.answers.keep(
    key,
    isMoving ? 5 * MINUTE_MS : HOUR_MS,
    load,
    isMoving ? 10 * MINUTE_MS : DAY_MS,
  );
  return withNewScores(service, cards ?? []);
}

/** Said to run, or to begin at a time that has come. What was said more than a day ago is old anyway. */
const mayMove = (card: FixtureCardDto, now: number) => {
  const sinceStartMs = now - Date.parse(card.startUtc);
  return isLive(card) || (card.state === 'NS' && sinceStartMs > 0 && sinceStartMs < DAY_MS);
};

/** The live feed knows more than a list, and the match's own answer tells how it ended. */
function withNewScores(service: Service, cards: readonly FixtureCardDto[]): FixtureCardDto[] {
  const now = service.now();
  const live = new Map(latestScores(service).map((card) => [card.id, card]));
  return cards.map((card) => {
    if (isOver(card) || (!live.has(card.id) && !mayMove(card, now))) return card;
    const ended = knownMatch(service, card.id)?.card;
    const newer = ended && isOver(ended) ? ended : live.get(card.id);
    if (!newer) return card;
    const { state, minute, minuteExtra, statusText, scoreHome, scoreAway } = newer;
    return { ...card, state, minute, minuteExtra, statusText, scoreHome, scoreAway };
  });
}

function keyOf(name: string) {
  return `sportsdb ${name}`;
}
