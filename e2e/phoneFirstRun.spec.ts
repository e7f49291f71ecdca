/*
 * Walks through the first run of the app on a phone, from the welcome step over language, sign-in,
 * playlist and sports to the tabs. The first test needs a service without lists, which a fixture
 * starts once per worker and keeps running until the worker is done; the second uses the usual
 * service and swaps the public list for a small local server. Both go back and forth between steps
 * on purpose, because a step that was finished or is still waiting must not move the user on by
 * itself.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, type Page } from '@playwright/test';
import { offerSports } from './offerSports';
import { channel } from './ownLibrary';
import { sampleAccount } from './sampleAccount';
import { test as base, withService } from './service';

/** A service without any list. */
const test = base.extend<object, { emptyUrl: string }>({
  // biome-ignore lint/correctness/noEmptyPattern: the runner reads the names of what is needed
  emptyUrl: [({}, use) => withService('off', ({ url }) => use(url)), { scope: 'worker' }],
});
test.use({ isUnpacked: true, viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true });

const tap = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).tap();
const expectText = (page: Page, text: string) => expect(page.getByText(text)).toBeVisible();

/**
 * Waits for the text of a step before pressing on, because "Skip for now" stands on more than one
 * step and a tap that comes too early could hit the wrong one.
 */
async function openPlaylistStep(page: Page, url: string) {
  await page.goto(`${url}/app?device=phone`);
  await tap(page, 'Get started');
  await tap(page, 'Continue');
  await expectText(page, 'Keep favorites');
  await tap(page, 'Skip for now');
  await expectText(page, 'Add your playlist');
}

test('from a phone that has never seen the app to its tabs', async ({
  page,
  emptyUrl,
  serviceUrl,
  request,
}) => {
  const provider = await sampleAccount(serviceUrl, request);
  await offerSports(page);
  await page.goto(`${emptyUrl}/app?device=phone`);
  await tap(page, 'Get started');
  const german = page.getByRole('radio', { name: 'Deutsch' });
  await german.tap();
  await page.reload(); // a phone does so by itself when another app needs the room
  await expect(german).toBeChecked();
  // The German label shows that the language itself was kept over the reload, not just the mark at
  // the radio button.
  await expectText(page, 'Weiter');
  await page.getByRole('radio', { name: 'English' }).tap();
  await tap(page, 'Back');
  await tap(page, 'Get started');
  await tap(page, 'Continue');
  await tap(page, 'Skip for now');
  await tap(page, /^Add Xtream/);
  await page.getByLabel('Server URL').fill(provider.base);
  await page.getByLabel('Username').fill(provider.username);
  await page.getByLabel('Password', { exact: true }).fill('wrong');
  await tap(page, 'Add playlist');
  await expectText(page, 'The playlist rejected these credentials.');
  // Only the password is filled in again, so the form must have kept the address and the username
  // after the refusal.
  await page.getByLabel('Password', { exact: true }).fill(provider.password);
  await tap(page, 'Add playlist');
  await expectText(page, 'Pick a sport you follow');
  await page.goBack();
  await expectText(page, 'Try a demo list'); // and it doesn't lead on by itself
  await tap(page, 'Back');
  await tap(page, 'Skip for now');
  await expectText(page, 'Try a demo list'); // nor later
  await tap(page, 'Skip for now');
  await tap(page, 'Football');
  await page.getByRole('button', { name: 'Back' }).last().tap();
  // Back from the leagues keeps the chosen sport pressed, and the next tap on it has to lead on
  // again.
  await expect(page.getByRole('button', { name: 'Football', pressed: true })).toBeVisible();
  await tap(page, 'Football');
  await tap(page, 'Harbour League');
  await tap(page, 'Harrow Bay');
  await expectText(page, "You're all set");
  await tap(page, 'Start watching');
  await expect(page.getByRole('tab', { name: 'Home' })).toBeVisible();
  // Once finished, the first run must not start over when the app is loaded again.
  await page.reload();
  await expect(page.getByRole('tab', { name: 'Home' })).toBeVisible();
});

test('a free public list is a tap away, and an answer that comes late moves nobody', async ({
  page,
  serviceUrl,
}) => {
  // Answers whatever path is asked for with a playlist of one channel.
  const provider = createServer((_request, response) => response.end(`#EXTM3U\n${channel('Open news')}`));
  // Port 0 lets the system pick a free port, so workers running side by side don't collide.
  await new Promise<void>((resolve) => provider.listen(0, 'localhost', resolve));
  const { port } = provider.address() as AddressInfo;
  // The promise hands out its resolve function, so the test decides when the held request may go
  // on. The executor runs at once, so arrive is set before anything can call it.
  let arrive = () => {};
  const arrival = new Promise<void>((resolve) => {
    arrive = resolve;
  });
  const asked: string[] = [];
  // Notes the address the app asks for, holds the request until arrive is called, then puts the
  // local server in place of the public list. Requests other than POST to the same path pass
  // unchanged.
  await page.route('**/api/v1/playlists', async (route) => {
    if (route.request().method() !== 'POST') return route.continue();
    const { url, ...list } = route.request().postDataJSON();
    asked.push(url);
    await arrival;
    await route.continue({ postData: JSON.stringify({ ...list, url: `http://localhost:${port}/` }) });
  });
  await openPlaylistStep(page, serviceUrl); // its sample isn't theirs
  await tap(page, /^Try a demo list/);
  await tap(page, /^News/);
  await page.goBack();
  await expectText(page, 'Keep favorites');
  // Starts listening before the request is released, as an answer that came earlier would be
  // missed.
  const added = page.waitForResponse((answer) => answer.request().method() === 'POST');
  arrive();
  await added;
  // That nothing moves can't be waited for, so a wrong step forward gets half a second to show
  // itself.
  await page.waitForTimeout(500);
  await expectText(page, 'Keep favorites');
  expect(asked).toEqual([expect.stringMatching(/^https:.*\/iptv\/categories\/news\.m3u$/)]);
  // Though the user had left the step, the list must have been added.
  await page.goto(`${serviceUrl}/account`);
  await page.getByText('Playlists', { exact: true }).tap();
  await expectText(page, 'Added');
  // close() alone takes no new connections but can wait for open ones, so these are ended first.
  // From here on nobody listens at the port, and the next list to be added has to fail.
  provider.closeAllConnections();
  provider.close();
  // The reason stands at what was tapped, not below all the others.
  const sports = page.getByRole('button', { name: /^Sports/ });
  // The route still applies after the navigation and its promise is already resolved, so this
  // request goes straight to the closed port.
  await sports.tap();
  await expect(sports.getByRole('alert')).toBeInViewport();
});
