/*
 * Follows a device through registration, lost networks, blocked storage and being signed out from
 * elsewhere. The tests cut, hold or let through requests by address and read the service's own log
 * to see how often the device registered. That log gives only what came since the last look, so a
 * test empties it before the part that it wants to count. What the browser has stored is polled,
 * because it may be written after the page already shows it.
 */
import { expect, type Page } from '@playwright/test';
import type { LinkedDevicesRes } from '../src/api/contracts/auth';
import { holdAnswers } from './holdAnswers';
import { test } from './service';
import { signIn } from './signIn';
import { storedText } from './storedText';
import { APP } from './tv';

/** The home shows, so a session is held and the library is at hand. */
const expectHome = (page: Page) => expect(page.getByText('Trending movies')).toBeVisible();

test('a new device registers without a session, and keeps the one that it got', async ({ page, control }) => {
  await control.requests();
  await page.goto(APP);
  await expectHome(page);
  const registrations = (requests: string[]) =>
    requests.filter((request) => request.startsWith('POST /auth/device'));
  // The log marks a request that came without a session. After the reload the same request lacks
  // the mark, so the device has sent the session it kept.
  expect(registrations(await control.requests())).toEqual(['POST /auth/device (no session)']);
  await page.reload();
  await expectHome(page);
  expect(registrations(await control.requests())).toEqual(['POST /auth/device']);
});

test('without an answer there is a message, and a button that helps without a reload', async ({ page }) => {
  await page.route('**/api/**', (route) => route.abort());
  // Holds back the interface's code until arrive is called, so the message and its button have to
  // work without it.
  const arrive = await holdAnswers(page, '**/assets/TvRoot*');
  await page.goto(APP);
  await expect(page.getByText('Network error. Check your connection.')).toBeVisible();
  await page.unroute('**/api/**');
  await expect(page.locator('[data-focused]')).toHaveText('Retry');
  const registration = page.waitForRequest('**/auth/device', { timeout: 5000 });
  await page.keyboard.press('Enter');
  await registration; // though the interface itself is still on its way
  arrive();
  await expectHome(page);
});

test('a browser that blocks all storage is told so', async ({ page }) => {
  await page.addInitScript(() => {
    // It throws at once instead of giving a request that fails later, so the app has to cope with
    // an exception from the call itself.
    IDBFactory.prototype.open = () => {
      throw new DOMException('Access is denied', 'SecurityError');
    };
  });
  await page.goto(APP);
  await expect(page.getByText('Your browser blocks all storage')).toBeVisible();
});

test('a start whose network dies before the interface is there says so, and goes on with the network', async ({
  page,
}) => {
  await page.route('**/assets/MobileRoot*', (route) => route.abort());
  await page.goto('/app?device=phone');
  await expect(page.getByText('Network error. Check your connection.')).toBeVisible();
  await page.unroute('**/assets/MobileRoot*');
  // No key is pressed here: the app has to fetch its interface again by itself.
  await expectHome(page);
});

const STORED = { tv: ['shelves', 'schemaRev'], phone: ['shelves'] }; // home, and the list of the catalogs

for (const device of ['tv', 'phone'] as const)
  for (const network of ['refuses', 'swallows'])
    test(`where the network ${network} all questions, a ${device} shows what it has stored, and asks again`, async ({
      page,
    }) => {
      const app = `/app?device=${device}`;
      await page.goto(app);
      await expectHome(page);
      // Home can show before its data is stored. Cutting the network too early would leave the
      // next start with nothing to show.
      for (const part of STORED[device]) await expect.poll(() => storedText(page)).toContain(part);
      // Where the network swallows, the handler neither answers nor aborts, so the request stays
      // open without an error. Where it refuses, the request fails at once.
      await page.route('**/api/**', (route) => network === 'refuses' && route.abort());
      // The second start shows that the first one without a network has not spoilt what was
      // stored.
      for (let start = 0; start < 2; start++) {
        await page.goto(app);
        await expectHome(page);
      }
      const registration = page.waitForResponse('**/auth/device');
      await page.unroute('**/api/**');
      // Taking away a route doesn't tell the page that the network is back, so the event is sent
      // by hand.
      await page.evaluate(() => dispatchEvent(new Event('online')));
      expect((await registration).ok()).toBe(true);
      await expectHome(page);
    });

test('unlinked elsewhere, the device registers once, however many answers say so', async ({
  page,
  control,
}) => {
  let refusals = 0;
  page.on('response', (response) => {
    if (response.status() === 401) refusals += 1;
  });
  await page.clock.install();
  await page.goto(APP);
  await expectHome(page);
  await page.waitForLoadState('networkidle');
  await control.tell('revoke');
  let waiting = 0;
  // Counts the requests sent from here on; the comparison gives true or false, which Number turns
  // into 1 or 0.
  page.on('request', (request) => (waiting += Number(request.url().includes('/api/'))));
  const sendAll = await holdAnswers(page, '**/api/**');
  // Leaves out the first registration, so that only the one after the unlinking is counted.
  await control.requests();
  const registered = page.waitForResponse('**/auth/device');
  await page.clock.fastForward('24:00:00'); // a new day: what depends on the date is asked for again
  await expect.poll(() => waiting).toBeGreaterThan(2);
  sendAll(); // so they reach the service together
  // At least three refusals have to arrive, or the test would not show that several of them lead
  // to one registration.
  await expect.poll(() => refusals).toBeGreaterThan(2);
  await registered;
  // Gives a second registration, if there were one, the time to reach the log.
  await page.waitForTimeout(1000);
  await expectHome(page);
  const registrations = (await control.requests()).filter((request) => request.includes('/auth/device'));
  expect(registrations).toEqual(['POST /auth/device (no session)']);
});

test('a TV that its owner signs out from elsewhere says so, once', async ({ page, serviceUrl, control }) => {
  const ask = await signIn(page, serviceUrl, control);
  await expectHome(page);
  const { devices } = (await ask('GET', '/auth/devices')) as LinkedDevicesRes;
  // The list is asked for by the owner's device, which is marked as the current one, so the other
  // entry is the TV.
  const tv = devices.find(({ current }) => !current)!;
  await page.goto('about:blank'); // it is off meanwhile, or it would say so at once
  await ask('POST', `/auth/devices/${tv.id}/unlink`);
  await page.goto(APP);
  const notice = page.getByText('You were signed out on this device. The account owner removed it.');
  await expect(notice).toBeVisible();
  await page.keyboard.press('Enter');
  await expect(notice).toBeHidden();
  await expect(page.locator('[data-focused]')).toBeVisible();
  // Once dismissed, the notice must not return on the next start.
  await page.reload();
  await expect(page.locator('[data-focused]')).toBeVisible();
  await expect(notice).toBeHidden();
});

test('no storage of the browser holds the provider’s password or the session in the clear', async ({
  page,
}) => {
  let token = '';
  let password = '';
  page.on('response', async (response) => {
    if (response.url().endsWith('/auth/device')) token = (await response.json()).token;
  });
  await page.goto(APP);
  await expectHome(page);
  // The function runs inside the page and can't see the test's variables, so the token is handed
  // over as an argument.
  password = await page.evaluate(async (bearer) => {
    const headers = { Authorization: `Bearer ${bearer}` };
    const [{ id }] = await (await fetch('/api/v1/playlists', { headers })).json();
    return (await (await fetch(`/api/v1/playlists/${id}/stream-access`, { headers })).json()).password;
  }, token);
  // Both parts have to be stored before the search, or the secrets could be missing only because
  // nothing was written yet.
  for (const part of ['shelves', 'schemaRev']) await expect.poll(() => storedText(page)).toContain(part);
  const stored = await storedText(page);
  // The lengths show that a real token and password were caught, so the two checks below look for
  // something that could be found.
  expect(token.length).toBeGreaterThan(20);
  expect(password.length).toBeGreaterThan(5);
  expect(stored).not.toContain(token);
  expect(stored).not.toContain(password);
});
