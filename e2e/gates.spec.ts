/*
 * Checks what can stand between the start of the app and its use: a required update, an offered
 * one and the notice of an expired list. offer fakes the config, the manifest and the package, so
 * it has to run before the page is opened. The other tests hold back or alter single answers to
 * fix the order in which messages appear, and reload to see what is remembered.
 */
import { createHash } from 'node:crypto';
import { expect, type Page } from '@playwright/test';
import { holdAnswers } from './holdAnswers';
import { test } from './service';
import { APP, expectHome, expectMoving, leavePlayer, playFilm, press } from './tv';

/** The manifest of a service on the web: a package is only taken over https. */
async function offer(page: Page, manifest: object) {
  // By default the package can't be had. A route that is added later is asked first, so a test can
  // put a real build in front of this one.
  await page.route('https://tv.example/downloads/9.apk', (route) => route.abort());
  await page.route('**/api/v1/config', (route) =>
    route.fulfill({ json: { publicUrl: 'https://tv.example' } }),
  );
  // The given fields come last and win over the defaults. The page is of another origin, so
  // without these headers the browser would not let it read the answer.
  await page.route('https://tv.example/downloads/quenvix-latest.json', (route) =>
    route.fulfill({
      json: {
        versionCode: 90000,
        versionName: '9.0',
        url: '/downloads/9.apk',
        sha256: 'ab'.repeat(32),
        ...manifest,
      },
      headers: { 'Access-Control-Allow-Origin': '*', 'Access-Control-Allow-Headers': '*' },
    }),
  );
}

test('a build that is no longer supported gets no further, whatever key is pressed', async ({ page }) => {
  await offer(page, { minVersionCode: 90000 });
  await page.goto(APP);
  await expect(page.getByText('Update required')).toBeVisible();
  for (const key of [
    'Escape',
    'ArrowUp',
    'ArrowDown',
    'ArrowLeft',
    'ArrowRight',
    'Backspace',
    'F1',
    'Escape',
  ])
    await page.keyboard.press(key);
  await expect(page.getByText('Update required')).toBeVisible();
  await page.keyboard.press('Enter'); // the package can't be had
  await expect(page.getByText('Update failed. Please try again.')).toBeVisible();
});

test('a checked build is handed over, also where answers can only be read piece by piece', async ({
  page,
}) => {
  // Runs before the scripts of the page. Without the iterator "for await" fails on a body, so the
  // build has to be read through a reader.
  await page.addInitScript(() => Reflect.deleteProperty(ReadableStream.prototype, Symbol.asyncIterator));
  const build = Buffer.alloc(500_000, 'build');
  // The true checksum of these bytes; the default one would not match them.
  await offer(page, { sha256: createHash('sha256').update(build).digest('hex') });
  await page.route('https://tv.example/downloads/9.apk', (route) =>
    route.fulfill({ body: build, headers: { 'Access-Control-Allow-Origin': '*' } }),
  );
  await page.goto('/app?device=phone');
  // Waited for before the click, so that a quick download isn't missed.
  const download = page.waitForEvent('download');
  await page.getByText('Update now').click();
  expect((await download).suggestedFilename()).toBe('9.apk');
});

test('a newer build can be put off, for this version', async ({ page }) => {
  await offer(page, {});
  await page.goto(APP);
  await expect(page.getByText('New version available')).toBeVisible();
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  await expect(page.getByText('New version available')).toBeHidden();
  await page.reload();
  // A message also counts as hidden while nothing is drawn, so Home has to stand first.
  await expectHome(page);
  await expect(page.getByText('New version available')).toBeHidden();
});

test('a film plays and hears the remote, whatever has opened since it was chosen', async ({ page }) => {
  await offer(page, {});
  // Added after offer, so it comes before that route and keeps the manifest back until tellOffer.
  const tellOffer = await holdAnswers(page, '**/quenvix-latest.json');
  await page.goto(APP);
  await expectHome(page);
  const tellPlace = await holdAnswers(page, '**/continue-watching');
  await playFilm(page);
  await expect(page.getByText('Trailer', { exact: true }).first()).toBeVisible();
  await press(page, 'Right Enter');
  const trailer = page.getByTestId('qr-code');
  await expect(trailer).toBeVisible();
  tellOffer();
  const message = page.getByText('New version available');
  await expect(message).toBeVisible();
  // Only now can the film begin, with the trailer and the message already open above the page
  // where it was chosen.
  tellPlace();
  await expectMoving(page);
  await press(page, 'Down Enter');
  await expect(message).toBeHidden();
  // From here things go in turn: the player, then the trailer, until the focus is back on the
  // button that started the film.
  await leavePlayer(page);
  await expect(trailer).toBeVisible();
  await press(page, 'Escape');
  await expect(page.locator('[data-focused]')).toHaveText('Play');
});

test('a list that has run out says so once a day', async ({ page }) => {
  await page.clock.install({ time: new Date('2026-06-01T12:00:00Z') });
  await page.route('**/api/v1/playlists', async (route) => {
    // Takes the real answer and changes only the expiry, to two hours before the time set above.
    const response = await route.fetch();
    const playlists = (await response.json()).map((playlist: object) => ({
      ...playlist,
      providerExpiresAt: '2026-06-01T10:00:00Z',
    }));
    await route.fulfill({ response, json: playlists });
  });
  const message = page.getByText('Subscription expired');
  await page.goto(APP);
  await expect(message).toBeVisible();
  await expect(page.getByText('Your list "Sample TV" expired on June 1, 2026.')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(message).toBeHidden();
  await page.reload();
  await expectHome(page);
  await expect(message).toBeHidden();
  // Only 12 hours and 10 minutes later, but on the next date: a day goes by the calendar, not by
  // 24 hours since the last notice.
  await page.clock.setSystemTime(new Date('2026-06-02T00:10:00Z'));
  await page.reload();
  await expect(message).toBeVisible();
});
