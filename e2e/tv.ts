import { type BrowserContext, expect, type Locator, type Page } from '@playwright/test';

export const APP = '/app?device=tv';

/** The TV and the phone have been set up before the app asks. */
export const endFirstRun = (context: BrowserContext) =>
  context.addInitScript(() => {
    const devices = { 'tesk.tv': 'tesk.tv.onboarded', 'tesk.phone': 'tesk.onboarding.done.v1' };
    for (const [device, key] of Object.entries(devices)) {
      const opening = indexedDB.open(device, 1);
      opening.onupgradeneeded = () => opening.result.createObjectStore('values');
      opening.onsuccess = () => {
        opening.result.transaction('values', 'readwrite').objectStore('values').put('1', key);
        opening.result.close();
      };
    }
  });

/** Like "Down Down Enter"; a number waits for so many ms. */
export async function press(page: Page, keys: string) {
  for (const key of keys.split(' ')) {
    if (/^\d+$/.test(key)) await page.waitForTimeout(Number(key));
    else await page.keyboard.press(/^(Up|Down|Left|Right)$/.test(key) ? `Arrow${key}` : key);
  }
}

/** What has the focus: of a list the item, which comes a moment later. */
const FOCUSED = '[data-focused]:not(:has([aria-selected])), [data-focused] [aria-selected="true"]';

/**
 * OK, and again as soon as something else has the focus, as by mistake. The page does it itself: from here a busy
 * machine takes longer between two keys than what has opened stays deaf.
 */
export const pressTwice = (page: Page) =>
  page.evaluate(async (selector) => {
    const pressOk = () => {
      for (const type of ['keydown', 'keyup'])
        window.dispatchEvent(new KeyboardEvent(type, { key: 'Enter' }));
    };
    const focused = () => document.querySelector(selector);
    const before = focused();
    const moved = new Promise<void>((resolve) => {
      new MutationObserver((_changes, observer) => {
        if (!focused() || focused() === before) return;
        observer.disconnect();
        resolve();
      }).observe(document, {
        subtree: true,
        childList: true,
        attributeFilter: ['data-focused', 'aria-selected'],
      });
    });
    pressOk();
    await moved;
    pressOk();
  }, FOCUSED);

/** The item of a list that has the focus. */
export const focusedIn = (page: Page, list: string) =>
  page.getByTestId(list).locator('[aria-selected="true"]');

/** Presses a key as often as it takes to come there, each time once the one before has moved the focus. */
export async function pressTo(page: Page, key: string, there: Locator) {
  const focused = page.locator(FOCUSED).first();
  await expect(focused).toBeVisible();
  while (!(await there.isVisible())) {
    const former = (await focused.elementHandle())!;
    await press(page, key);
    await expect.poll(() => former.evaluate((it, selector) => it.matches(selector), FOCUSED)).toBe(false);
    await expect(focused).toBeVisible();
  }
}

/** Through home's shelves, whichever has the focus: it stays with its card as others come in above. */
export async function goToShelf(page: Page, name: string) {
  const shelf = await page.getByTestId(name).elementHandle();
  const isBelow = await page
    .locator('[data-focused]:has([aria-selected="true"])')
    .evaluate((list, it) => list.compareDocumentPosition(it!) === Node.DOCUMENT_POSITION_FOLLOWING, shelf);
  await pressTo(page, isBelow ? 'Down' : 'Up', focusedIn(page, name));
}

/** From home down the menu, to what has this name. */
export async function goTo(page: Page, name: string) {
  const focused = page.locator('[data-focused]');
  await expect(async () => {
    if ((await focused.innerText()) !== 'Home') await press(page, 'Escape');
    await expect(focused).toHaveText('Home', { timeout: 1000 }); // who has just signed in sees it load once more
  }).toPass();
  for (let passed = 'Home'; passed !== name; passed = await focused.innerText()) {
    await press(page, 'Down');
    await expect(focused).not.toHaveText(passed);
  }
  await press(page, 'Enter');
}

/** To be called before the app starts: while the service takes the guide in, the app asks ever more rarely. */
export const guideIsTakenIn = (page: Page) =>
  Promise.all([
    // Else it may know all channels at once, and never ask for those in sight.
    page.route('**/epg/now-all', (route) => route.abort()),
    page.waitForResponse(
      async (response) =>
        response.url().includes('/epg/now?') && (await response.json()).missing?.length === 0,
    ),
  ]);

/** From the groups of the live screen. */
export async function enterChannels(page: Page) {
  await expect(page.getByTestId('channels').locator('[aria-selected]').first()).toBeVisible();
  await press(page, 'Right');
  await expect(focusedIn(page, 'channels')).toBeVisible();
}

/** From its card over its page. */
export async function playFilm(page: Page) {
  await press(page, 'Enter');
  await expect(page.locator('[data-focused]')).toHaveText('Play');
  await press(page, 'Enter');
}

/** The library is at hand, and a card of the home has the focus without a key. */
export const expectHome = (page: Page) =>
  expect(page.locator('[aria-selected="true"]').first()).toBeVisible();

export const video = (page: Page) => page.locator('video');

/** Two moments of the stream differ. */
export async function expectMoving(page: Page) {
  const at = () => video(page).evaluate((element: HTMLVideoElement) => element.currentTime);
  await expect.poll(at).toBeGreaterThan(0);
  const before = await at();
  await expect.poll(at).toBeGreaterThan(before + 0.2);
}

/**
 * OK on an action of a channel's sheet. The sheet doesn't hear the very first moment: what opened it may be
 * pressed twice.
 */
export async function pressInSheet(page: Page, action: string) {
  const focused = page.locator('[data-focused]');
  await expect(focused).toHaveText(action);
  await expect(async () => {
    if ((await focused.innerText()) === action) await press(page, 'Enter');
    await expect(focused).not.toHaveText(action, { timeout: 500 });
  }).toPass();
}

/** A question begins on "Cancel", and doesn't hear the very first moment either. */
export async function confirm(page: Page, question: string) {
  await expect(page.locator('[data-focused]')).toHaveText('Cancel');
  await press(page, 'Left');
  const asked = page.getByText(question);
  await expect(async () => {
    if (await asked.isVisible()) await press(page, 'Enter');
    await expect(asked).toBeHidden({ timeout: 500 });
  }).toPass();
}

/** Back hides what lies over the picture, if that hasn't gone by itself, and then leaves. */
export async function leavePlayer(page: Page) {
  await expect(async () => {
    if ((await video(page).count()) > 0) await press(page, 'Escape');
    await expect(video(page)).toHaveCount(0, { timeout: 2000 });
  }).toPass();
}
