/*
 * Checks how the app comes by its library: prepared on the first start, read from IndexedDB on
 * later ones, and fetched anew only when it has changed and the remote rests. Failures and delays
 * are ordered from the service or put between page and service by routes, which must be set before
 * the load they are meant for. Tests of a second start first wait until the copy is stored, since
 * a reload before that would prove nothing.
 */
import { expect, type Page } from '@playwright/test';
import type { PlaylistDto } from '@/api/contracts/playlists';
import { test } from './service';
import { APP, expectHome, goTo, press } from './tv';

/** The stored copy is written while the remote rests, a moment after the catalog shows. */
const expectStored = (page: Page) =>
  expect
    .poll(() =>
      page.evaluate(
        () =>
          new Promise<boolean>((resolve) => {
            const open = indexedDB.open('tesk.tv');
            open.onsuccess = () => {
              const keys = open.result.transaction('values').objectStore('values').getAllKeys();
              keys.onsuccess = () => resolve(keys.result.includes('tesk.catalog:reg'));
            };
          }),
      ),
    )
    .toBe(true);

const catalogRequests = (requests: string[]) => requests.filter((request) => request.includes('/snapshot'));

test('the first start prepares the library, the second has it at once', async ({ page, control }) => {
  await page.goto(APP);
  await expectHome(page);
  await expectStored(page);
  // Takes the first start's requests out of the way; they include the snapshot, and the check
  // below is about the second start only.
  await control.requests();
  await control.tell('next', { operation: 'GET /playlists', times: 1, delayMs: 3000 });
  await page.reload();
  await expectHome(page); // long before the service says anything about playlists
  // Outlasts the 3000 ms by which the playlists are held back, so that a snapshot asked for
  // because of them would be seen.
  await page.waitForTimeout(3500);
  expect(catalogRequests(await control.requests())).toEqual([]);
});

test('a changed library is asked for by the stored version, but never between two keys', async ({ page }) => {
  await page.clock.install();
  await page.goto(APP);
  await expectHome(page);
  await expectStored(page);
  const asked: string[] = [];
  page.on('request', (request) => request.url().includes('/snapshot') && asked.push(request.url()));
  let answer = () => {};
  // Holds the playlists' answer until the test calls answer(), which puts it after the key press.
  const keyCame = new Promise<void>((resolve) => {
    answer = resolve;
  });
  await page.route('**/api/v1/playlists', async (route) => {
    await keyCame;
    const response = await route.fetch();
    const playlists: PlaylistDto[] = await response.json();
    // Another hash makes the library look changed, though its content is the same.
    await route.fulfill({ json: playlists.map((playlist) => ({ ...playlist, contentHash: 'newer' })) });
  });
  await page.reload();
  await expectHome(page);
  // From here the page's timers stand still, so the pause after a key can't run out. The waits of
  // the test itself go on in real time.
  await page.clock.pauseAt(Date.now() + 5000);
  await press(page, 'Right'); // and for the page, the moment after it doesn't end
  // Listening begins before the answer is let go, or it could pass unnoticed.
  const answered = page.waitForResponse('**/api/v1/playlists');
  answer();
  await answered;
  await page.waitForTimeout(1000);
  expect(asked).toEqual([]);
  await page.clock.resume();
  // Once time moves again there is exactly one request, and it names the stored version.
  await expect.poll(() => asked).toEqual([expect.stringMatching(/since=\w+&locale=en$/)]);
});

test('killed at any moment of storing, the next start has the whole library', async ({ page }) => {
  await page.goto(APP);
  // The reloads fall at different points of the storing, from at once to a quarter of a second
  // later. Whatever was cut off, the home has to appear each time.
  for (const delay of [0, 30, 60, 120, 250]) {
    await expectHome(page);
    await page.waitForTimeout(delay);
    await page.reload();
  }
  await expectHome(page);
});

test('what failed comes by itself when the service is back', async ({ page, control }) => {
  let isBack = false;
  // Looks at isBack for each new connection: the socket is closed while the service counts as
  // gone, and joined to the real one after.
  await page.routeWebSocket(/\/ws$/, (socket) => void (isBack ? socket.connectToServer() : socket.close()));
  await control.tell('next', { operation: 'GET /catalog/*/snapshot', status: 500 });
  await page.route('**/sports/fixtures?*', (route) => (isBack ? route.continue() : route.abort()));
  await page.goto(APP);
  await expect(page.getByText("We couldn't prepare your library.")).toBeVisible();
  isBack = true;
  await expectHome(page);
  // The second half fails with the library already stored: the home comes up regardless, and only
  // the fixtures, which are fetched, show the error.
  isBack = false;
  await page.reload();
  await expectHome(page);
  await goTo(page, 'Match Day');
  await expect(page.getByText('Check your connection and try again.')).toBeVisible();
  isBack = true;
  await expect(page.getByText('Check your connection and try again.')).toBeHidden();
});

test('a library that can’t be had says so, and comes with the button', async ({ page, control }) => {
  // A socket that is taken over but never joined to the server stays open and silent.
  await page.routeWebSocket(/\/ws$/, () => {}); // nor does anything tell that the service is back
  // Fails just once, so the attempt made by the button succeeds. Enter alone is enough, as the
  // button has the focus.
  await control.tell('next', { operation: 'GET /catalog/*/snapshot', times: 1, status: 500 });
  await page.goto(APP);
  await expect(page.getByText("We couldn't prepare your library.")).toBeVisible();
  await page.keyboard.press('Enter');
  await expectHome(page);
});
