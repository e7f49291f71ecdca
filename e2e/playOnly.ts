/*
 * Answers the page's sports requests from one array of matches. The routes filter or search that
 * array anew on each request, and the returned function changes a match in place before pushing it
 * over the socket, so a later fetch agrees with the pushed score. The call has to come before the
 * page opens its socket, since a route catches only what starts after it.
 */
import { expect, type Page, type WebSocketRoute } from '@playwright/test';
import type { FixtureCardDto, FixtureDetailDto } from '@/api/contracts/sports';

const HOUR_MS = 3_600_000;
export const hoursFromNow = (hours: number, now = Date.now()) =>
  new Date(now + hours * HOUR_MS).toISOString();

const NO_DETAILS: Partial<FixtureDetailDto> = {
  events: [],
  statistics: {},
  lineups: { home: null, away: null },
  h2h: [],
  standings: null,
  coverage: { events: true, statistics: true, lineups: true, h2h: true, standings: true },
};

/** The service knows these matches and no others, and tells on the socket what changes in them. */
export async function playOnly(
  page: Page,
  matches: FixtureCardDto[],
  details: Partial<FixtureDetailDto> = {},
) {
  const listening = new Set<WebSocketRoute>();
  await page.routeWebSocket('**/ws', (socket) => {
    const service = socket.connectToServer();
    socket.onMessage((message) => {
      // Only sockets on which the page has asked for live sports get the scores; the set keeps one
      // that asks twice from being sent everything twice.
      if (String(message).includes('sports:live')) listening.add(socket);
      service.send(message);
    });
    service.onMessage((message) => {
      if (!String(message).includes('"score"')) socket.send(message); // those are of other matches
    });
  });
  const isLive = ({ state }: FixtureCardDto) => state === 'LIVE' || state === 'HT';
  await page.route('**/sports/live', (route) => route.fulfill({ json: matches.filter(isLive) }));
  await page.route('**/sports/catalog', (route) => {
    const counts = { leagueCount: 1, liveCount: matches.filter(isLive).length, upcomingCount: 0 };
    return route.fulfill({ json: [{ sport: 'football', name: 'Football', ...counts }] });
  });
  await page.route(/\/sports\/fixtures\?/, (route) => {
    const date = new URL(route.request().url()).searchParams.get('date') ?? '';
    return route.fulfill({ json: matches.filter(({ startUtc }) => startUtc.startsWith(date)) });
  });
  await page.route(/\/sports\/fixtures\/[^/]+$/, (route) => {
    const match = matches.find(({ id }) => route.request().url().endsWith(`/${id}`));
    // Later spreads win: details given by the test replace the bare defaults, and both replace
    // what the match has.
    return route.fulfill({ json: { ...match, ...NO_DETAILS, ...details } });
  });
  await page.route(/\/sports\/leagues\/\d+\/schedule/, (route) => route.fulfill({ json: matches }));
  return async (id: string, changes: Partial<FixtureCardDto>) => {
    // A change sent before the page has subscribed would reach nobody.
    await expect.poll(() => listening.size).toBeGreaterThan(0);
    const match = matches.find((candidate) => candidate.id === id)!;
    Object.assign(match, changes);
    for (const socket of listening) socket.send(JSON.stringify({ t: 'score', fixture: match }));
  };
}
