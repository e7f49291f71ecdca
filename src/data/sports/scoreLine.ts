import type { TFunction } from 'i18next';
import type { FixtureCardDto } from '@/api/contracts/sports';
import { clockText } from '@/data/clockText';
import { fixtureStatus, hasScore, isSingleEvent, matchTitle } from './sports';

export type ScoreLine = {
  /** The score, or when it begins. */
  text: string;
  /** Something to look forward to, or in play. */
  isGold: boolean;
  status: string | null;
  /** What a colour marks; which one belongs to the interface. */
  tone: 'live' | 'gold' | 'muted' | 'danger';
};

const DAY_MS = 86_400_000;

/** On its last day, what is left until a match begins says more than the date. */
export function isCountedDown({ state, startUtc }: FixtureCardDto, now: number): boolean {
  const msAhead = Date.parse(startUtc) - now;
  return state === 'NS' && msAhead > 0 && msAhead < DAY_MS;
}

/** Who plays, and the score or the time: for a screen reader, to which a row is one button. */
export const matchSentence = (fixture: FixtureCardDto, t: TFunction) =>
  [
    matchTitle(fixture),
    hasScore(fixture) && `${fixture.scoreHome} – ${fixture.scoreAway}`,
    fixtureStatus(fixture, t) || clockText(fixture.startUtc),
  ]
    .filter(Boolean)
    .join(', ');

/** What stands between the two sides. A race never has a score, so its time of day stays. */
export function scoreLine(fixture: FixtureCardDto, t: TFunction): ScoreLine {
  const { state, startUtc, scoreHome, scoreAway } = fixture;
  const isScored = hasScore(fixture);
  const score = isScored
    ? `${scoreHome} – ${scoreAway}`
    : isSingleEvent(fixture)
      ? clockText(startUtc)
      : '– : –';
  switch (state) {
    case 'NS':
      return { text: clockText(startUtc), isGold: true, status: null, tone: 'muted' };
    case 'LIVE':
      return { text: score, isGold: isScored, status: fixtureStatus(fixture, t), tone: 'live' };
    case 'HT':
      return { text: score, isGold: isScored, status: t('matchday.stateHt'), tone: 'gold' };
    case 'FT':
      return { text: score, isGold: false, status: fixtureStatus(fixture, t), tone: 'muted' };
    default:
      return { text: clockText(startUtc), isGold: false, status: fixtureStatus(fixture, t), tone: 'danger' };
  }
}
