import type { FixtureCardDto } from '@/api/contracts/sports';

/** For tests: a match that hasn't begun, but for what is given. */
export const exampleFixture = (changes: Partial<FixtureCardDto> = {}): FixtureCardDto => ({
  id: 'f',
  sport: 'soccer',
  leagueName: null,
  homeTeam: 'Home',
  awayTeam: 'Away',
  homeLogo: null,
  awayLogo: null,
  startUtc: '2026-12-22T20:00:00.000Z',
  state: 'NS',
  minute: null,
  scoreHome: null,
  scoreAway: null,
  ...changes,
});
