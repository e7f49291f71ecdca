/*
 * Plays through the sports part of the app as a phone shows it: the day's matches, then a league,
 * a match or the favorites on top of it. Tests put their answers in place first, by `playOnly` for
 * whole fixtures or `page.route` for single requests, and then call `openMatchDay`, which loads
 * the app anew. From there `tap` moves through pages that are stacked, so a locator can find the
 * same button on several of them. Some tests also record requests, to show what a page asks for
 * and when.
 */
import { readFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, type Locator, type Page } from '@playwright/test';
import type { FixtureCardDto } from '@/api/contracts/sports';
import { exampleFixture } from '@/data/sports/exampleFixture';
import { addList, channel, openApp } from './ownLibrary';
import { hoursFromNow, playOnly } from './playOnly';
import { test } from './service';

// `tap()` throws in a context without `hasTouch`, so the tests below depend on this line.
test.use({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true });

async function openMatchDay(page: Page) {
  await page.goto('/app?device=phone');
  await page.getByRole('tab', { name: 'Match Day' }).tap();
}

/** The day's other leagues would stand before it on some days, and the list draws only what is in sight. */
const listOnlyEichenliga = (page: Page) =>
  page.route(/\/sports\/fixtures\?/, async (route) => {
    // `route.fetch()` sends the request on and returns the real answer, so the matches are the
    // service's own and only their number is cut. The pattern wants a `?` right after `fixtures`,
    // so requests for a single match, such as `/sports/fixtures/7`, pass untouched.
    const matches: FixtureCardDto[] = await (await route.fetch()).json();
    await route.fulfill({ json: matches.filter(({ leagueName }) => leagueName === 'Eichenliga') });
  });

/** The page on top: those below it stay, and have buttons of the same name that nobody can touch any more. */
const tap = (page: Page, name: string | RegExp) =>
  expect(() => page.getByRole('button', { name }).last().tap({ timeout: 2000 })).toPass();

test('a goal changes the row and the page of its match, and the end of a match the lists', async ({
  page,
}) => {
  // Ten matches that begin in 0.1 hours, which is six minutes, with the ids 0 to 9.
  const ahead = Array.from({ length: 10 }, (_, i) =>
    exampleFixture({ id: `${i}`, leagueId: '1', leagueName: 'Many', startUtc: hoursFromNow(0.1) }),
  );
  // `as const` keeps `state` the literal 'LIVE'; as a plain string it wouldn't fit the type of a
  // fixture.
  const running = { state: 'LIVE', minute: 5, scoreHome: 0, scoreAway: 0 } as const;
  const live = exampleFixture({
    id: 'live',
    leagueName: 'One',
    homeTeam: 'Owls',
    awayTeam: 'Foxes',
    ...running,
  });
  // The running match is handed over last and still has to be in the first league, so its place
  // can't come from the order of this array.
  const change = await playOnly(page, [...ahead, { ...live, startUtc: hoursFromNow(-0.1) }]);
  await openMatchDay(page);
  const leagues = page.getByRole('button', { name: /games?/ });
  await expect(leagues.first()).toContainText('One');
  await expect(leagues.last()).toContainText('Many');

  // Listening begins after the list has been drawn, so the requests of the first load aren't
  // counted.
  const asked: string[] = [];
  page.on('request', (request) => {
    // Splitting `/sports/fixtures/live` gives an empty string and `/fixtures/live`. Where the path
    // has no `/sports`, the second part is undefined and the request is skipped.
    const [, path] = new URL(request.url()).pathname.split('/sports');
    if (path && path !== '/live') asked.push(path); // which is asked for with every new socket
  });
  await change('live', { minute: 6, scoreHome: 1 });
  const row = page.getByRole('button', { name: "Owls – Foxes, 1 – 0, 6'" });
  await expect(row).toBeVisible();
  // The row has already changed here, so the new score came with the push and not from another
  // request.
  expect(asked).toEqual([]);

  await row.tap();
  await expect(page.getByText('1 : 0').filter({ visible: true })).toBeVisible();
  await expect(page.getByText('Timeline')).toBeVisible();
  // Here `live` is the id of the match, so the paths are `/fixtures/live`,
  // `/fixtures/live/channels` and `/fixtures/live/broadcasters`.
  const ofThePage = ['', '/channels', '/broadcasters'].map((detail) => `/fixtures/live${detail}`);
  await expect.poll(() => asked).toEqual(expect.arrayContaining(ofThePage));
  // Emptied in place, because the listener keeps pushing to this same array.
  asked.length = 0;
  await change('live', { minute: 7, scoreHome: 2 });
  await expect(page.getByText('2 : 0').filter({ visible: true })).toBeVisible();
  // The comparison is exact: a goal asks again for the match alone, not for its channels or
  // broadcasters.
  await expect.poll(() => asked).toEqual(['/fixtures/live']);
  // The end of a match also makes the list out of date, so `/fixtures` is expected among the
  // requests, whatever else is asked for.
  await change('live', { state: 'FT' });
  await expect.poll(() => asked).toContain('/fixtures');
});

test('a match counts down on its last day, and on its own page from any distance', async ({ page }) => {
  const now = new Date(2026, 4, 1, 12, 30).getTime();
  // The page's clock stands still, so a countdown can be compared to the second however long the
  // test takes. It is set before the page is opened, and the start times are reckoned from the
  // same `now`.
  await page.clock.setFixedTime(now);
  const league = { leagueId: '1', leagueName: 'Countdown' };
  const at = (hours: number, homeTeam: string) =>
    exampleFixture({ ...league, id: homeTeam, homeTeam, startUtc: hoursFromNow(hours, now) });
  // These lie on both sides of the limit: 24 - 1/60 hours is 23:59:00 and counts down in the list,
  // while exactly 24 hours doesn't.
  await playOnly(page, [at(1, 'Soon'), at(24 - 1 / 60, 'Near'), at(24, 'Next'), at(50, 'Far')]);
  await openMatchDay(page);
  await tap(page, /Countdown/);
  await expect(page.getByRole('button', { name: /^Near/ })).toContainText('23:59:00');
  // A countdown for this match would read 24:00:00, which the pattern would find.
  await expect(page.getByRole('button', { name: /^Next/ })).not.toContainText(/:00:00/);
  await tap(page, /^Far/);
  // The hours aren't turned into days: 50 hours stay 50:00:00.
  await expect(page.getByText('50:00:00')).toBeVisible();
});

test('who is followed stands among the favorites, and a bell that the service refuses says so', async ({
  page,
}) => {
  // Call this before the tap and await it afterwards. `waitForResponse` sees only answers that
  // come after it was called, so a quick one would be missed the other way round.
  const saved = (path: string) =>
    page.waitForResponse(
      (answer) => answer.url().endsWith(path) && answer.request().method() === 'POST' && answer.ok(),
    );
  await listOnlyEichenliga(page);
  await openMatchDay(page);
  await tap(page, /^Eichenliga/);
  const followed = saved('/follows');
  await page.getByRole('button', { name: 'Follow', exact: true }).tap(); // a second one would undo it
  await followed;
  // Aborting makes the request fail as a broken connection does, with no status to read.
  await page.route('**/reminders', (route) => route.abort());
  await page.getByRole('button', { name: 'Set reminder' }).first().tap();
  await expect(page.getByRole('button', { name: 'Reminder failed' })).toBeVisible();
  // The route has to go before the next tap, since the failed bell is itself the button that tries
  // again.
  await page.unroute('**/reminders');
  const reminded = saved('/reminders');
  await tap(page, 'Reminder failed');
  await reminded;

  // Both answers have arrived by now, so what shows after the reload was kept and isn't just the
  // state of the old page.
  await page.reload();
  await openMatchDay(page);
  await tap(page, 'Favorites');
  await tap(page, /^Eichenliga/);
  await expect(page.getByRole('button', { name: 'Cancel reminder' })).toBeVisible();
  await page.goBack();
  // The reminder is still set at this point, yet the favorites become empty: they depend on the
  // follow and not on the bell.
  await tap(page, 'Unfollow · Eichenliga');
  await expect(page.getByText('No favorites yet')).toBeVisible();
});

test('what fails says so on each page, and tries again', async ({ page }) => {
  const sports = /\/sports\//;
  // Playwright asks the route added last first, so this one wins over the filter of
  // `listOnlyEichenliga`. `unroute` with the same pattern then removes only this one, and the
  // filter stays.
  const fail = () => page.route(sports, (route) => route.abort());
  const retry = async () => {
    await expect(page.getByText("Couldn't load fixtures").last()).toBeVisible();
    await page.unroute(sports);
    await tap(page, 'Retry');
    // Counts the message on the pages below as well, so none of them may still show it.
    await expect(page.getByText("Couldn't load fixtures")).toHaveCount(0);
  };
  await listOnlyEichenliga(page);
  await fail();
  await openMatchDay(page);
  await retry();
  // The list has loaded by now; only what the next page asks for fails.
  await fail();
  await tap(page, /^Eichenliga/);
  // Without `last()` this must match exactly one element, so the list underneath may not show the
  // failure too.
  await expect(page.getByText("Couldn't load fixtures")).toBeVisible();
  await expect(page.getByRole('button', { name: 'Upcoming' })).toHaveAttribute('aria-pressed', 'true');
  await retry();
  await page.getByRole('button', { name: 'Standings' }).tap();
  // Set only once the standings were asked for with the service working; the row that is tapped
  // next comes from them.
  await fail();
  await page.getByRole('button', { name: /SV Weissental/ }).tap();
  await retry();
  await fail();
  // The team may be at home or away, so the name stands either before the dash or after it.
  await page
    .getByRole('button', { name: /^SV Weissental – |– SV Weissental/ })
    .last()
    .tap();
  await retry();
});

test('where the service knows no sport, a pull asks whether it does by now', async ({ page }) => {
  const catalog = '**/sports/catalog';
  await page.route(catalog, (route) => route.fulfill({ json: [] }));
  await openMatchDay(page);
  await expect(page.getByText('The service has no source for them yet.')).toBeVisible();
  await page.unroute(catalog);
  // Playwright's own touchscreen can only tap, so the pull is sent as raw touch events over
  // Chromium's DevTools protocol.
  const devtools = await page.context().newCDPSession(page);
  // `touchEnd` is called without a position and so sends an empty list of points, which is how the
  // protocol says that no finger is left.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...y: number[]) =>
    devtools.send('Input.dispatchTouchEvent', { type, touchPoints: y.map((at) => ({ x: 190, y: at })) });
  await touch('touchStart', 300);
  // The finger goes down from 300 to 500 in steps, so the page sees a drag and not a single jump.
  for (const y of [330, 400, 500]) await touch('touchMove', y);
  await touch('touchEnd');
  await expect(page.getByRole('button', { name: 'Football', exact: true })).toBeVisible();
});

test('under a match, the channel that shows it plays, though another list is open', async ({
  page,
  serviceUrl,
}) => {
  const asked: string[] = [];
  const provider = createServer(({ url = '' }, response) => {
    asked.push(url);
    response.writeHead(200, { 'Content-Type': 'video/mp2t' });
    // The clip is written eight times and the response is never ended, so the connection stays
    // open as that of a live channel does.
    for (let i = 0; i < 8; i++) response.write(readFileSync('service/sample/media/live/1/clip.mpegts'));
  });
  // Port 0 lets the system choose a free port, which can be read only once the server listens.
  await new Promise<void>((resolve) => provider.listen(0, 'localhost', resolve));
  const { port } = provider.address() as AddressInfo;
  const entry = (name: string, path: string) => `#EXTINF:-1,${name}\nhttp://localhost:${port}/${path}.ts`;

  const send = await openApp(page, serviceUrl, '/app?device=phone');
  const next = (await send('GET', '/sports/leagues/4102/schedule?which=next')) as FixtureCardDto[];
  // A real match of the service, changed only in its state, so that it counts as running now.
  const match: FixtureCardDto = { ...next[0]!, state: 'LIVE' };
  // The name of the channel is all that connects it with the match in this setup.
  const channelName = `${match.homeTeam} vs ${match.awayTeam}`;
  await addList(send, 'Open', [channel('One')]);
  // 'Another' is in the same list to show that the right entry is picked: its path must not turn
  // up in `asked`.
  await addList(send, 'Matches', [entry('Another', 'another'), entry(channelName, 'match')]);
  await playOnly(page, [match]);
  await openMatchDay(page);
  await tap(page, `${match.homeTeam} – ${match.awayTeam}`);
  await expect(page.getByRole('button', { name: channelName })).toHaveCount(2); // among all, and below them
  await tap(page, channelName);
  const position = () => page.locator('video').evaluate((video: HTMLVideoElement) => video.currentTime);
  await expect.poll(position).toBeGreaterThan(0.5);
  // A set, because the player may ask for the same stream more than once.
  expect(new Set(asked)).toEqual(new Set(['/match.ts']));

  await page.goBack();
  const place = async (thing: Locator) => (await thing.boundingBox())!;
  const small = page.getByTestId('mini-player');
  // The size is polled first, since a place measured while the player still shrinks would be
  // wrong.
  await expect.poll(async () => (await place(small)).width).toBe(184); // it has shrunk
  const bar = page.getByRole('button').filter({ hasText: channelName }).last().locator('..');
  const { y, height } = await place(small);
  // y grows downwards, so the lower edge of the small player must lie above the upper edge of the
  // bar.
  expect(y + height).toBeLessThan((await place(bar)).y);
  // `close()` alone would wait for the responses that never end.
  provider.closeAllConnections();
  provider.close();
});

test('a channel that can’t be tuned from its match says so', async ({ page }) => {
  const channel = { playlistId: 'other', extId: '', groupName: null, logoUrl: null, confidence: 1 };
  await page.route('**/sports/fixtures/*/channels', (route) =>
    route.fulfill({ json: [{ ...channel, channelId: 'x', channelName: 'Nowhere TV', source: 'both' }] }),
  );
  // Access to this made-up list is granted, so that the question for it isn't what fails.
  await page.route('**/playlists/other/stream-access', (route) =>
    route.fulfill({ json: { playlistId: 'other', kind: 'direct' } }),
  );
  await listOnlyEichenliga(page);
  await openMatchDay(page);
  await tap(page, /^Eichenliga/);
  await tap(page, / – /);
  await tap(page, 'Nowhere TV');
  await expect(page.getByRole('alert')).toContainText("This channel couldn't be tuned from here.");
});

test('a station that isn’t in the library leads to all broadcasters', async ({ page }) => {
  const station = { name: 'Far TV', country: 'Norway', countryCode: 'NO', logoUrl: null, preferred: true };
  await page.route('**/broadcasters', (route) => route.fulfill({ json: [station] }));
  await listOnlyEichenliga(page);
  await openMatchDay(page);
  await tap(page, / – /);
  await tap(page, /Far TV/);
  await expect(page.getByRole('dialog', { name: 'Official Broadcasters' })).toContainText('Norway');
});

test('a league opens on what it has, and asks for its table and its teams only then', async ({ page }) => {
  const asked: string[] = [];
  // Keeps the last part of the path without the query: `/sports/leagues/4102/standings` becomes
  // `standings`.
  page.on('request', (request) => asked.push(new URL(request.url()).pathname.split('/').at(-1)!));
  await page.route('**/standings', (route) => route.fulfill({ json: [] }));
  await listOnlyEichenliga(page);
  await openMatchDay(page);
  await tap(page, /^Eichenliga/);
  const part = (name: string) => page.getByRole('button', { name, exact: true });
  // Waits until the matches are drawn; before that, the two checks below would prove nothing.
  await expect(page.getByRole('button', { name: 'Set reminder' }).first()).toBeVisible();
  expect(asked).not.toContain('standings');
  expect(asked).not.toContain('teams');
  await part('Standings').tap();
  await expect(page.getByText('No standings')).toBeVisible();
  await part('Upcoming').tap();
  // The empty table is still shown while it is the chosen part, and its button goes once another
  // part is chosen.
  await expect(part('Standings')).toHaveCount(0);

  // With neither a schedule nor standings, the teams are what the league has left to open on.
  await page.route('**/schedule?*', (route) => route.fulfill({ json: [] }));
  await page.reload();
  await openMatchDay(page);
  await tap(page, /^Eichenliga/);
  await expect(part('Teams')).toHaveAttribute('aria-pressed', 'true');
  await expect(part('Standings')).toHaveCount(0);
});

test('the longest teams are whole beside each other on the smallest phone', async ({ page }) => {
  await page.setViewportSize({ width: 320, height: 568 });
  const match = exampleFixture({
    homeTeam: 'Borussia Mönchengladbach',
    awayTeam: 'Wolverhampton Wanderers',
    state: 'LIVE',
    scoreHome: 1,
    scoreAway: 1,
    startUtc: hoursFromNow(0),
  });
  await playOnly(page, [match]);
  await openMatchDay(page);
  await tap(page, / – /);
  await expect(page.getByText('1 : 1').filter({ visible: true })).toBeVisible();
  for (const name of [match.homeTeam, match.awayTeam]) {
    const text = page.getByText(name, { exact: true }).last();
    // `scrollWidth` is larger than `clientWidth` when text is cut off, so a difference of 0 means
    // that the whole name fits.
    expect(await text.evaluate((it) => it.scrollWidth - it.clientWidth)).toBe(0);
  }
});
