/*
 * Checks the home page on a phone: which rails it shows and in what order, what its cards play,
 * how it copes with a failed request or a card that throws, and how match cards and reminders
 * change over time. Most of the library tests write lists and progress through the service and
 * then reload, since home has to be read anew. The match and reminder tests take over the page's
 * clock, so that countdowns and display times don't depend on how fast the run is.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, type Page } from '@playwright/test';
import type { HomeRes } from '@/api/contracts/home';
import type { PlaylistDto } from '@/api/contracts/playlists';
import { exampleFixture } from '@/data/sports/exampleFixture';
import { addList, channel, film, openApp, replaceLists, type Send } from './ownLibrary';
import { hoursFromNow, playOnly } from './playOnly';
import { test } from './service';

test.use({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true });

const PHONE = '/app?device=phone';

/**
 * Takes every heading of the page for a rail, so comparing with an array demands exactly these
 * rails in this order.
 */
const rails = (page: Page) => page.getByRole('heading');
const card = (page: Page, rail: string, name: string) =>
  page.getByRole('list', { name: rail }).getByRole('button', { name });

/**
 * Reports one minute of ten as watched just now, which is how the tests fill the rails of what was
 * begun.
 */
const watch = (send: Send, canonicalRef: string, kind: string) =>
  send('POST', '/progress', {
    items: [{ kind, canonicalRef, positionSec: 60, durationSec: 600, updatedAt: new Date().toISOString() }],
  });

test('a newcomer is one tap from a channel; later what was begun comes first, and the channels watched', async ({
  page,
  serviceUrl,
}) => {
  const send = await openApp(page, serviceUrl, PHONE);
  await replaceLists(send, [channel('One'), channel('Two'), film('Harbour')]);
  await page.reload();
  await expect(rails(page)).toHaveText(['Live TV']); // what is new are the same channels
  const [{ id }] = (await send('GET', '/playlists')) as [PlaylistDto];
  const { channels, moviesPage } = await send('GET', `/catalog/${id}/sync`);
  // Index 1 is the channel Two, the one looked for among the recent channels below.
  await watch(send, `channel:${id}:${channels[1].extId}`, 'live');
  await watch(send, `movie:${id}:${moviesPage.items[0].extId}`, 'movie');
  await page.reload();
  await expect(rails(page)).toHaveText(['Continue watching', 'Recent channels', 'New in your library']);
  await expect(card(page, 'Recent channels', 'Two')).toBeVisible();
});

test('a channel of another list than the one that is open plays from that list', async ({
  page,
  serviceUrl,
}) => {
  const send = await openApp(page, serviceUrl, PHONE);
  await replaceLists(send, [channel('One')]);
  await addList(send, 'Other', [channel('Elsewhere')]);
  // The first list is the open one; the second holds the channel that is followed.
  const [, other] = (await send('GET', '/playlists')) as [PlaylistDto, PlaylistDto];
  const { channels } = await send('GET', `/catalog/${other.id}/sync`);
  const [{ extId, name: label }] = channels;
  await send('POST', '/follows', { entityType: 'channel', entityRef: `${other.id}:${extId}`, label });
  await page.reload();
  // Listens before the tap, as the request could otherwise be gone already. A request without a
  // body gives null, hence the empty string.
  const asked = page.waitForRequest((request) => /Elsewhere\.ts/.test(request.postData() ?? ''));
  await card(page, 'My channels', 'Elsewhere').tap();
  await asked;
});

test('a film that only its list knows plays from home at once', async ({ page, serviceUrl }) => {
  const asked: (string | undefined)[] = [];
  // Notes the path and answers with nothing: that the film's own address is asked for is all the
  // test needs, not that it plays.
  const provider = createServer((request, response) => {
    asked.push(request.url);
    response.end();
  });
  await new Promise<void>((resolve) => provider.listen(0, 'localhost', resolve));
  const { port } = provider.address() as AddressInfo;
  const send = await openApp(page, serviceUrl, PHONE);
  await replaceLists(send, [`#EXTINF:-1,Harbour\nhttp://localhost:${port}/harbour.mp4`]);
  await page.reload();
  await card(page, 'New in your library', 'Harbour').tap();
  await expect.poll(() => asked).toContain('/harbour.mp4');
  provider.close();
});

test('a home that can’t be had says so, and comes when asked for again', async ({ page, control }) => {
  // Two answers in a row fail, so a single repeat by the page itself wouldn't hide the fault.
  await control.tell('next', { operation: 'GET /home', status: 500, times: 2 });
  await page.goto(PHONE);
  // A failed request must not be passed off as an empty library.
  await expect(page.getByText('Nothing to watch yet')).toHaveCount(0);
  await page.getByRole('button', { name: 'Retry' }).tap();
  await expect(rails(page).first()).toBeVisible();
});

test('a fault of one tab leaves the others', async ({ page }) => {
  // Runs before the app's own scripts, so the change is in place when the first card is drawn.
  await page.addInitScript(() => {
    const { toFixed } = Number.prototype;
    // A function rather than an arrow, because `this` has to be the number. Calls with other
    // digits go on to the kept original, so only formatting with one decimal throws.
    Number.prototype.toFixed = function (digits) {
      if (digits === 1) throw new Error('No card of home can tell its rating');
      return toFixed.call(this, digits);
    };
  });
  await page.goto(PHONE);
  await expect(page.getByText('Something went wrong')).toBeVisible();
  await page.getByRole('tab', { name: 'Live TV' }).tap();
  await expect(page.getByRole('listitem').first()).toBeVisible();
});

test('a match counts down over its kick-off, one that was put off has no score, and a goal or its end changes its card', async ({
  page,
}) => {
  // Months count from 0, so this is 1 May, 12:30 local time. The fixed time keeps the countdown
  // from running during the checks.
  const now = new Date(2026, 4, 1, 12, 30).getTime();
  await page.clock.setFixedTime(now);
  const scores = { scoreHome: 0, scoreAway: 0 };
  const matches = [
    exampleFixture({ id: 'live', homeTeam: 'Owls', awayTeam: 'Foxes', state: 'LIVE', minute: 5, ...scores }),
    exampleFixture({ id: 'soon', homeTeam: 'Soon', startUtc: hoursFromNow(59 / 60, now) }),
    exampleFixture({ id: 'off', homeTeam: 'Off', state: 'POSTP', ...scores }),
  ];
  const change = await playOnly(page, matches);
  // Home gets the same matches in one shelf, so the cards start from known values.
  await page.route('**/home?*', (route) => {
    const items = matches.map((data) => ({ type: 'fixture' as const, data }));
    const shelf = { id: 'sports_now', titleKey: 'nav.home', layout: 'fixture' as const, ttlSec: 60, items };
    return route.fulfill({ json: { shelves: [shelf] } satisfies HomeRes });
  });
  await page.goto(PHONE);
  const [live, soon, off] = matches.map(({ homeTeam }) =>
    page.getByRole('button', { name: new RegExp(`^${homeTeam}`) }),
  );
  // 59/60 of an hour is 59 minutes, so the countdown stands at 59:00 and kick-off is at 13:29; the
  // pattern leaves the hour open.
  await expect(soon!).toContainText(/59:00\s*\d\d:29/);
  // The data do hold a score of 0 to 0, yet a match that was put off must not show it.
  await expect(off!).not.toContainText(/\d : \d/);
  await expect(live!).toContainText('0 : 0');
  await change('live', { scoreHome: 1 });
  await expect(live!).toContainText('1 : 0');
  change('live', { state: 'FT' });
  await expect(live!).toContainText('FT');
});

test('a reminder lies over the page for its full time, and what is beside it can be touched', async ({
  page,
  serviceUrl,
}) => {
  // Has to come before the app loads, so that the timers it sets are the ones runFor moves.
  await page.clock.install();
  const asksToBeTold = ({ payload }: { payload: string | Buffer }) => String(payload).includes('"user"');
  // Both waits are set up before the app opens, since they see only what happens after they began.
  const isTold = page
    .waitForEvent('websocket')
    .then((socket) => socket.waitForEvent('framesent', asksToBeTold));
  const hasFirstList = page.waitForResponse('**/reminders');
  const send = await openApp(page, serviceUrl, PHONE);
  await Promise.all([isTold, hasFirstList]); // before, a reminder is old news or comes with the next list
  // Due at once, so the reminder is expected to appear without moving the clock.
  const remind = (title: string) =>
    send('POST', '/reminders', { epgRef: title, title, fireAt: new Date().toISOString() });
  const reminder = page.getByRole('alert');
  await remind('The first');
  await expect(reminder).toContainText('The first');
  await page.clock.runFor(7000);
  await remind('The second');
  await expect(reminder).toContainText('The second');
  // 13 seconds after the first reminder but only 6 after the second, which a timer left over from
  // the first must not take away.
  await page.clock.runFor(6000); // the first one's time is over
  await expect(reminder).toContainText('The second');
  // The reminder is still up, so this tap shows that its layer lets touches beside it through.
  await page.getByRole('tab', { name: 'Live TV' }).tap();
  await expect(rails(page).first()).toHaveText('Live TV');
  await page.clock.runFor(12_000);
  await expect(reminder).toHaveCount(0);
});
