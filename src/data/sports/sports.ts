import type { TFunction } from 'i18next';
import type { FixtureCardDto, LeagueDto } from '@/api/contracts/sports';

/** One name for a sport, however the service writes it. */
export function canonicalSport(name: string | null | undefined): string {
  const code = (name ?? '').toLowerCase().replace(/[\s_-]+/g, '');
  return ALIASES[code] ?? code;
}

const ALIASES: Record<string, string> = {
  soccer: 'football',
  hockey: 'icehockey',
  formula1: 'f1',
  motorsport: 'f1',
  fighting: 'mma',
};

/** Football, unless a page was told of another. */
export const sportOfPage = (name: string | undefined) => canonicalSport(name || 'football');

export const sportLabel = (t: TFunction, name: string): string =>
  t(`matchday.sport_${canonicalSport(name)}`, {
    defaultValue: name.replace(/^./u, (letter) => letter.toUpperCase()),
  });

/** What the service calls it in its questions. */
export const sportQueryValue = (sport: string) => (sport === 'f1' ? 'formula1' : sport);

/** A race or a fight card: one title, and no opponent. */
export const isSingleEvent = ({ awayTeam }: Pick<FixtureCardDto, 'awayTeam'>) => awayTeam.trim() === '';

/** Races name something else where others name the opponent. */
export const hasTwoSides = (fixture: Pick<FixtureCardDto, 'sport' | 'awayTeam'>) =>
  canonicalSport(fixture.sport) !== 'f1' && !isSingleEvent(fixture);

export const isLive = ({ state }: Pick<FixtureCardDto, 'state'>) => state === 'LIVE' || state === 'HT';

export const isCalledOff = ({ state }: Pick<FixtureCardDto, 'state'>) =>
  state === 'POSTP' || state === 'CANC';

/** Nothing more will happen in it. */
export const isOver = (fixture: Pick<FixtureCardDto, 'state'>) =>
  fixture.state === 'FT' || isCalledOff(fixture);

export const matchTitle = (fixture: Pick<FixtureCardDto, 'homeTeam' | 'awayTeam'>) =>
  isSingleEvent(fixture) ? fixture.homeTeam : `${fixture.homeTeam} – ${fixture.awayTeam}`;

/** With a score to show. */
export const hasScore = (fixture: FixtureCardDto) =>
  !isSingleEvent(fixture) &&
  !isCalledOff(fixture) &&
  fixture.state !== 'NS' &&
  fixture.scoreHome !== null &&
  fixture.scoreAway !== null;

/** Empty for a match that hasn't begun. */
export function fixtureStatus(fixture: FixtureCardDto, t: TFunction): string {
  const { state, statusText, minute, minuteExtra } = fixture;
  if (statusText) return statusText;
  if (state === 'LIVE' && minute !== null) {
    return t('matchday.minuteLive', { minute: minuteExtra == null ? minute : `${minute}+${minuteExtra}` });
  }
  const key = STATE_KEYS[state];
  return key ? t(key) : '';
}

const STATE_KEYS = {
  NS: null,
  LIVE: 'matchday.stateLive',
  HT: 'matchday.stateHt',
  FT: 'matchday.stateFt',
  POSTP: 'matchday.statePostp',
  CANC: 'matchday.stateCanc',
} as const;

export const leagueCrestUrl = ({ logoUrl, tinyLogoUrl }: LeagueDto) => logoUrl ?? tinyLogoUrl ?? null;
