import { expect, type Page } from '@playwright/test';
import { test } from './service';

const APP = '/app?device=tv';

/** The library is on the screen, so a session is held and the catalog is at hand. */
const expectLibrary = (page: Page) =>
  expect(page.getByTestId('library')).toContainText('300 channels', { timeout: 15_000 });

/** Everything that any storage of the browser holds, as text. */
const storedText = (page: Page) =>
  page.evaluate(async () => {
    const texts = [JSON.stringify(localStorage), JSON.stringify(sessionStorage), document.cookie];
    for (const { name } of await indexedDB.databases()) {
      const db = await new Promise<IDBDatabase>((resolve) => {
        const request = indexedDB.open(name!);
        request.onsuccess = () => resolve(request.result);
      });
      for (const store of db.objectStoreNames) {
        const values = await new Promise<unknown[]>((resolve) => {
          const request = db.transaction(store).objectStore(store).getAll();
          request.onsuccess = () => resolve(request.result);
        });
        const bytes = (value: unknown) =>
          value instanceof ArrayBuffer ? String.fromCharCode(...new Uint8Array(value)) : value;
        texts.push(JSON.stringify(values, (_key, value) => bytes(value)));
      }
      db.close();
    }
    return texts.join('\n');
  });

test('a new device registers without a session, and keeps the one that it got', async ({ page, control }) => {
  await control.requests();
  await page.goto(APP);
  await expectLibrary(page);
  const registrations = (requests: string[]) =>
    requests.filter((request) => request.startsWith('POST /auth/device'));
  expect(registrations(await control.requests())).toEqual(['POST /auth/device (no session)']);
  await page.reload();
  await expectLibrary(page);
  expect(registrations(await control.requests())).toEqual(['POST /auth/device']);
});

test('without an answer there is a message, and a button that helps without a reload', async ({ page }) => {
  await page.route('**/api/**', (route) => route.abort());
  await page.goto(APP);
  await expect(page.getByText('Network error. Check your connection.')).toBeVisible();
  await page.unroute('**/api/**');
  await page.keyboard.press('Enter');
  await expectLibrary(page);
});

test('unlinked elsewhere while many requests run, the device registers once', async ({ page, control }) => {
  await page.goto(APP);
  await expectLibrary(page);
  await control.requests();
  await control.tell('revoke');
  await control.tell('next', { operation: 'GET /.*', times: 6, delayMs: 200 });
  // Several questions at once, each of which is told that the session has ended.
  for (let i = 0; i < 6; i++) await page.keyboard.press('Enter');
  const registrations = async () =>
    (await control.requests()).filter((request) => request.includes('/auth/device'));
  await expect.poll(registrations).toEqual(['POST /auth/device (no session)']);
  await expectLibrary(page);
  await page.waitForTimeout(500);
  expect(await registrations()).toEqual([]);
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
  await expectLibrary(page);
  password = await page.evaluate(async (bearer) => {
    const headers = { Authorization: `Bearer ${bearer}` };
    const [{ id }] = await (await fetch('/api/v1/playlists', { headers })).json();
    return (await (await fetch(`/api/v1/playlists/${id}/stream-access`, { headers })).json()).password;
  }, token);
  await page.waitForTimeout(3000); // the cache is stored every two seconds
  const stored = await storedText(page);
  expect(token.length).toBeGreaterThan(20);
  expect(password.length).toBeGreaterThan(5);
  expect(stored).toContain('300');
  expect(stored).not.toContain(token);
  expect(stored).not.toContain(password);
});
