/*
 * Answers a page's requests for sports from fixed data: one sport, one league and one team in it.
 * It must be awaited before the page asks, since a route catches only requests made after it is
 * set.
 */
import type { Page } from '@playwright/test';

/** Only installations with a source for sports have leagues to follow. */
export async function offerSports(page: Page) {
  const sport = { sport: 'football', name: 'Football', liveCount: 0, upcomingCount: 0, leagueCount: 1 };
  const league = {
    id: '1',
    sport: 'football',
    name: 'Harbour League',
    country: null,
    logoUrl: null,
    priority: 1,
  };
  const team = { id: '11', sport: 'football', name: 'Harrow Bay', badgeUrl: null };
  await page.route('**/sports/catalog', (route) => route.fulfill({ json: [sport] }));
  await page.route('**/sports/leagues/1/teams', (route) => route.fulfill({ json: [team] }));
  // A single * stops at a slash, so this doesn't take the request for the teams as well.
  await page.route('**/sports/leagues?*', (route) => route.fulfill({ json: [league] }));
}
