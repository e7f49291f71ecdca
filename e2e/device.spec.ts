/*
 * Tests the browser's side of the device functions: stored values, secrets, locks, the identity
 * and waiting for animations. A bare page offers them as a global object, and tests call them
 * through a handle to it. Loading that page again stands for a restart, after which only what was
 * stored is left. Limits on storage are set through the browser's devtools session, and the last
 * tests run the app itself.
 */
import { expect, type Page } from '@playwright/test';
import type { Device } from './pages/device';
import { test } from './service';

/**
 * Each call loads the page anew, so a handle from an earlier call on the same page can't be used
 * any more.
 */
async function open(page: Page) {
  await page.goto('/e2e/pages/device.html');
  return page.evaluateHandle(() => (globalThis as unknown as { device: Device }).device);
}

test('a text comes back unit by unit, also when it was cut through an emoji', async ({ page }) => {
  const before = await open(page);
  await before.evaluate(({ keyValueStore }) =>
    keyValueStore.set('cut', `x${'😀'.repeat(393_216)}`.slice(0, -1)),
  );
  const after = await open(page);
  const isWhole = await after.evaluate(
    async ({ keyValueStore }) => (await keyValueStore.get('cut')) === `x${'😀'.repeat(393_216)}`.slice(0, -1),
  );
  expect(isWhole).toBe(true);
});

test('of values that don’t all find room, none is stored', async ({ page, serviceUrl }) => {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Storage.overrideQuotaForOrigin', { origin: serviceUrl, quotaSize: 10_000_000 });
  const device = await open(page);
  await device.evaluate(({ keyValueStore }) => keyValueStore.set('a', 'old'));
  const isStored = await device.evaluate(({ keyValueStore }) => {
    // Some browsers pack what repeats itself.
    const noise = Array.from({ length: 320 }, () =>
      String.fromCharCode(...crypto.getRandomValues(new Uint16Array(32_768))),
    );
    return keyValueStore
      .multiSet([
        ['a', 'new'],
        ['b', noise.join('')],
      ])
      .then(
        () => true,
        () => false,
      );
  });
  expect(isStored).toBe(false);
  // The small value would have found room by itself, but it must not be changed when the other one
  // fails.
  expect(await device.evaluate(({ keyValueStore }) => keyValueStore.get('a'))).toBe('old');
});

test('a secret outlives a restart, its key can’t be read out, and without the key there is none', async ({
  page,
}) => {
  await (await open(page)).evaluate(({ setSecret }) => setSecret('token', 'grüße'));
  const device = await open(page);
  expect(await device.evaluate(({ getSecret }) => getSecret('token'))).toBe('grüße');

  const isExtractable = await page.evaluate(
    () =>
      new Promise((resolve) => {
        const request = indexedDB.open('tesk.tv.protected');
        request.onsuccess = () => {
          const secrets = request.result.transaction('secrets', 'readwrite').objectStore('secrets');
          // Requests of one transaction run in order, so the key is read before it is deleted
          // below.
          const key = secrets.get('#key');
          key.onsuccess = () => resolve(key.result.extractable);
          secrets.delete('#key');
        };
      }),
  );
  expect(isExtractable).toBe(false);
  // A secret that can't be unlocked counts as absent and doesn't throw. Storing one afterwards has
  // to work again, with a new key.
  expect(await device.evaluate(({ getSecret }) => getSecret('token'))).toBeNull();
  await device.evaluate(({ setSecret }) => setSecret('token', 'next'));
  expect(await device.evaluate(({ getSecret }) => getSecret('token'))).toBe('next');
  await device.evaluate(({ setSecret }) => setSecret('token', null));
  expect(await device.evaluate(({ getSecret }) => getSecret('token'))).toBeNull();
});

test('two tabs take turns, and are one device', async ({ page, context }) => {
  const first = await open(page);
  const second = await open(await context.newPage());
  // Each adds to what it read half a second ago: without turns one of the two is lost.
  const add = async ({ keyValueStore, withLock }: Device) =>
    withLock('sum', async () => {
      const sum = Number(await keyValueStore.get('sum'));
      await new Promise((resolve) => setTimeout(resolve, 500));
      await keyValueStore.set('sum', String(sum + 1));
    });
  await Promise.all([first.evaluate(add), second.evaluate(add)]);
  expect(await first.evaluate(({ keyValueStore }) => keyValueStore.get('sum'))).toBe('2');

  const identities = await Promise.all(
    [first, first, second].map((device) => device.evaluate(({ deviceIdentity }) => deviceIdentity())),
  );
  expect(new Set(identities.map(({ deviceKey }) => deviceKey)).size).toBe(1);
});

test('work waits for a transition that ends, not for a pulse that never does', async ({ page }) => {
  const device = await open(page);
  const waited = await device.evaluate(async ({ afterInteractions }) => {
    const fade = [{ opacity: 0 }, { opacity: 1 }];
    // This pulse runs for the rest of the test. If the wait counted it, the next line would never
    // return.
    document.body.animate(fade, { duration: 100, iterations: Number.POSITIVE_INFINITY });
    await afterInteractions();
    const transition = document.body.animate(fade, 300);
    await afterInteractions();
    // Read right after the wait: "running" would mean that it hadn't waited for the 300 ms.
    return transition.playState;
  });
  expect(waited).toBe('finished');
});

test('with no room to store anything the app still starts, and says that something is wrong', async ({
  page,
  serviceUrl,
}) => {
  const devtools = await page.context().newCDPSession(page);
  // The quota is set before the app loads, so its very first attempt to store something fails.
  await devtools.send('Storage.overrideQuotaForOrigin', { origin: serviceUrl, quotaSize: 1 });
  await page.goto('/app?device=tv');
  await expect(page.getByText('Retry')).toBeVisible();
});

test('storage works again when there is room, and after it was cleared under the open app', async ({
  page,
  serviceUrl: origin,
}) => {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Storage.overrideQuotaForOrigin', { origin, quotaSize: 1 });
  const device = await open(page);
  // Turns a refusal into false, so that the same page can try again and again without being loaded
  // anew.
  const isStored = () =>
    device.evaluate(({ keyValueStore }) =>
      keyValueStore.set('a', 'x').then(
        () => true,
        () => false,
      ),
    );
  expect(await isStored()).toBe(false);
  // Without a size, the limit is lifted.
  await devtools.send('Storage.overrideQuotaForOrigin', { origin });
  expect(await isStored()).toBe(true);
  // Takes the database away while the page has it in use; the next attempt has to open a new one
  // by itself.
  await devtools.send('Storage.clearDataForOrigin', { origin, storageTypes: 'indexeddb' });
  expect(await isStored()).toBe(true);
});

test('a television in a zoomed browser, a pixel too narrow, isn’t framed again', async ({ page }) => {
  await page.goto('/');
  await page.locator('iframe').evaluate((frame: HTMLIFrameElement) => {
    frame.style.width = '959px';
    // The app decides about its frame when it loads, so it has to load again at the new width.
    frame.contentWindow!.location.reload();
  });
  // Looks only into the outer frame: had the app framed itself once more, the text would be one
  // frame deeper and not be found.
  await expect(page.frameLocator('iframe').getByText('Trending movies')).toBeVisible();
});
