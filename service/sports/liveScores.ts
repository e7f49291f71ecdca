import type { FixtureCardDto } from '../../src/api/contracts/sports';
import type { Service } from '../service';
import { cardByNow, isLive, isOver } from './matches';
import { liveFeed, matchOf, tellScore } from './schedules';

const CHECK_MS = 1000;
const ASK_EVERY_MS = 60_000;
/** A minute apart: an answer can be late, or still tell of a match that runs. */
const TRIES = 10;

/**
 * Tells every change of a running match to those who follow the scores. While nobody does, nothing is
 * asked. A match that the live feed names no more is looked up, or it would never end on the screen.
 */
export function followLiveScores(service: Service) {
  if (!service.sources.sports) return;
  let told = new Map<string, FixtureCardDto>();
  let toldAt = 0;
  /** Those that have ended by the clock, while the source was away. */
  const overdue = new Set<string>();
  /** Those that have left, with how often they were looked up. */
  const leaving = new Map<string, number>();
  let askedAt = Number.NEGATIVE_INFINITY;

  const tell = (fixture: FixtureCardDto) => tellScore(service, fixture);

  async function ask() {
    const matches = await liveFeed(service);
    const current = new Map(matches.map((match) => [match.id, match]));
    for (const [id, match] of current) {
      leaving.delete(id);
      if (JSON.stringify(match) !== JSON.stringify(told.get(id))) tell(match);
    }
    for (const [id, match] of told) if (isLive(match) && !current.has(id)) leaving.set(id, 0);
    told = current;
    toldAt = service.now();
    overdue.clear();
    await Promise.all([...leaving.keys()].map(lookUp));
  }

  async function lookUp(id: string) {
    const tries = leaving.get(id)! + 1;
    leaving.set(id, tries);
    const match = await matchOf(service, id, false).catch(() => null);
    const hasEnded = match !== null && isOver(match.card);
    if (hasEnded) tell(match.card);
    if (hasEnded || tries === TRIES) leaving.delete(id);
  }

  function endOverdue() {
    for (const [id, match] of told) {
      const card = cardByNow(match, { toldAt, now: service.now() });
      if (overdue.has(id) || card.state === match.state) continue;
      overdue.add(id);
      tell(card);
    }
  }

  const timer = setInterval(() => {
    if (service.followers('sports:live').length === 0) {
      told.clear();
      leaving.clear();
      return;
    }
    if (service.now() - askedAt < ASK_EVERY_MS) return;
    askedAt = service.now();
    ask().catch(endOverdue); // the next one comes by itself
  }, CHECK_MS);
  service.onClose(() => clearInterval(timer));
}
