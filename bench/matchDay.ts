/*
 * Measures the app on a day full of running matches: the script that one goal costs, and how
 * smoothly lists move while goals keep coming. The real service runs behind it, but its answers
 * about sports are replaced by generated matches, and goals are slipped into the app's WebSocket.
 * The same score function drives both kinds of measurement, first in the overview, then on the
 * board of one league.
 */
import type { Browser, Page, WebSocketRoute } from '@playwright/test';
import { endFirstRun, goTo } from '../e2e/tv';
import type { FixtureCardDto } from '../src/api/contracts/sports';
import { exampleFixture } from '../src/data/sports/exampleFixture';
import { framesOf, threadClock } from './scriptMeter';
import { boxesInTime, framesInTime, smoothness } from './television';

const MATCHES = 2000;
const LEAGUES = 300;
/** Of the league that is opened. */
const ON_BOARD = 500;
const GOALS = 15;

/** All of them run now, most in the first league. */
const matchesOfTheDay = () =>
  Array.from({ length: MATCHES }, (_, i) => {
    // The first 500 go to league 0 and the rest go round by number: match 501 is in league 201.
    // Matches 600, 900, 1200, 1500 and 1800 land in league 0 as well.
    const league = i < ON_BOARD ? 0 : i % LEAGUES;
    return exampleFixture({
      id: `${i}`,
      leagueId: `${9000 + league}`,
      leagueName: `League ${league}`,
      homeTeam: `Home ${i}`,
      awayTeam: `Away ${i}`,
      state: 'LIVE',
      minute: 1,
      scoreHome: 0,
      scoreAway: 0,
      startUtc: new Date().toISOString(),
    });
  });

/** Has the service know these matches only. Returns what scores a goal in the next one. */
async function playOnly(page: Page, matches: FixtureCardDto[]) {
  const sockets: WebSocketRoute[] = [];
  // Has to be set up before the page is loaded, or the app's socket would pass it by. The real
  // server stays connected, and the socket is kept so that goals can be sent into the page.
  await page.routeWebSocket('**/ws', (socket) => {
    socket.connectToServer();
    sockets.push(socket);
  });
  await page.route(/\/sports\/(live|fixtures\?)/, (route) => route.fulfill({ json: matches }));
  // Gives the first 500 only, so the few later matches of league 0 don't reach the board.
  await page.route(/\/sports\/leagues\/\d+\/schedule/, (route) =>
    route.fulfill({ json: matches.slice(0, ON_BOARD) }),
  );
  await page.route(/\/sports\/leagues\/\d+$/, (route) =>
    route.fulfill({ json: { id: '9000', name: 'League 0', sport: 'soccer', country: null, logoUrl: null } }),
  );
  let goals = 0;
  return () => {
    // Goals go round the first twenty matches, all of them in league 0 and on its board.
    const match = matches[goals % 20]!;
    goals += 1;
    // The running number serves as the score, so every message brings a change: goal 21 gives the
    // first match 21. The object is the one that the routes answer with, so a list fetched later
    // agrees with the goals sent.
    match.scoreHome = goals;
    for (const socket of sockets) socket.send(JSON.stringify({ t: 'score', fixture: match }));
  };
}

/** A Saturday afternoon: 2,000 matches in 300 leagues, and goals all the time. */
async function saturday(browser: Browser, url: string): Promise<string> {
  const context = await browser.newContext({ viewport: { width: 960, height: 540 } });
  await endFirstRun(context);
  const page = await context.newPage();
  const score = await playOnly(page, matchesOfTheDay());
  const scriptMs = await threadClock(page, 'ScriptDuration');
  const scriptOfGoals = async () => {
    const times: number[] = [];
    for (let goal = 0; goal < GOALS; goal++) {
      // The clock is read around each goal and the difference taken. The 100 ms between leave the
      // app time to receive and draw the goal; other script in that time counts too.
      const before = await scriptMs();
      score();
      await page.waitForTimeout(100);
      times.push((await scriptMs()) - before);
    }
    return framesOf(times);
  };
  const heldWhileScoring = async (key: string) => {
    // The timer runs in this process while the page counts its frames, which makes about ten goals
    // a second.
    const goals = setInterval(score, 100);
    const frames = await framesInTime(page, key);
    clearInterval(goals);
    return frames;
  };
  await page.goto(`${url}/app?device=tv`);
  await page.getByTestId('trending_movies').waitFor();
  await page.waitForTimeout(3000);
  await goTo(page, 'Match Day');
  await page.getByTestId('leagues').getByText('League 0').waitFor();
  await page.waitForTimeout(2000);
  const inHub = await scriptOfGoals();
  await page.keyboard.press('Enter');
  await page.getByTestId('board').waitFor();
  await page.keyboard.press('ArrowDown');
  await page.waitForTimeout(1000);
  const onBoard = await scriptOfGoals();
  const board = await heldWhileScoring('ArrowDown');
  await page.keyboard.press('Escape');
  await page.waitForTimeout(1000);
  const leagues = await heldWhileScoring('ArrowRight');
  await context.close();
  // The yardstick is taken after the context is closed, so that the busy app doesn't slow it down.
  const boxes = await boxesInTime(browser);
  return [
    `a goal among 2,000 matches: ${inHub} frames of script, ${onBoard} over a board of 500; at most 1`,
    smoothness('down through 500 matches while goals are scored', board, boxes),
    smoothness('through 300 leagues while goals are scored', leagues, boxes),
  ].join('\n');
}

export const matchDay = [saturday];
