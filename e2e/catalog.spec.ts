import { expect, type Page } from '@playwright/test';
import { test } from './service';

const APP = '/app?device=tv';
const expectLibrary = (page: Page) =>
  expect(page.getByTestId('library')).toContainText('300 channels', { timeout: 15_000 });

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
  await expectLibrary(page);
  await expectStored(page);
  await control.requests();
  await control.tell('next', { operation: 'GET /playlists', times: 3, delayMs: 3000 });
  await page.reload();
  await expectLibrary(page); // long before the service says anything about playlists
  await page.waitForTimeout(3500);
  expect(catalogRequests(await control.requests())).toEqual([]);
});

test('killed at any moment of storing, the next start has the whole library', async ({ page }) => {
  await page.goto(APP);
  for (const delay of [0, 30, 60, 120, 250]) {
    await expectLibrary(page);
    await page.waitForTimeout(delay);
    await page.reload();
  }
  await expectLibrary(page);
});

test('a library that can’t be had says so, and comes with the button', async ({ page, control }) => {
  await control.tell('next', { operation: 'GET /catalog/*/snapshot', times: 1, status: 500 });
  await page.goto(APP);
  await expect(page.getByText("We couldn't prepare your library.")).toBeVisible();
  await page.keyboard.press('Enter');
  await expectLibrary(page);
});
