/*
 * Drives a test frame in a touch viewport of phone size and checks how pages stack over the tabs:
 * the order in which Back takes them away, what a page that throws leaves intact, how a page leads
 * to another tab, and how tall the tab bar is. The tests press controls by test id and tell where
 * they are by exact visible text. They start by loading the frame, so none builds on the state of
 * another.
 */
import { expect, type Page } from '@playwright/test';
import { test } from './service';

test.use({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true });

const FRAME = '/e2e/pages/phone.html?device=phone';

/**
 * Pages below stay in the document, so one test id can match several elements; the last in
 * document order is taken, as a tap on more than one match would fail.
 */
const tap = (page: Page, name: string) => page.getByTestId(name).last().tap();
const expectPage = (page: Page, name: string) => expect(page.getByText(name, { exact: true })).toBeVisible();

/**
 * Runs inside the browser, so it can use nothing else from here. It watches the direct children of
 * body and disconnects before the click, so that what the click changes can't call it again.
 */
const pressBesideWhatOpens = () =>
  new MutationObserver((_changes, seen) => {
    const beside = document.querySelector<HTMLElement>('[role="dialog"] > [aria-label]');
    if (!beside) return;
    seen.disconnect();
    beside.click();
  }).observe(document.body, { childList: true });

test('Back closes the sheet, then one page after the other, and then leaves', async ({ page }) => {
  // Puts an entry into the history before the frame, which the last Back then has to return to.
  await page.goto('/e2e/pages/device.html');
  await page.goto(FRAME);
  await tap(page, 'open');
  await expectPage(page, 'Page 1');
  await tap(page, 'push');
  await expectPage(page, 'Page 2');
  await page.evaluate(pressBesideWhatOpens); // as the second half of a double tap does
  await tap(page, 'sheet');
  await expectPage(page, 'In the sheet');
  for (const left of ['Page 2', 'Page 1', 'Home 0']) {
    await page.goBack();
    await expectPage(page, left);
  }
  await expect(page.getByText('In the sheet')).toHaveCount(0);
  await page.goBack();
  await expect(page).toHaveURL(/device.html/);
});

test('a page that throws says so, and the tab below is where it was', async ({ page }) => {
  await page.goto(FRAME);
  // The element that scrolls is two levels above the list.
  const list = page.getByRole('list').locator('xpath=../..');
  await list.evaluate((element) => element.scrollTo(0, 20));
  await tap(page, 'open');
  await tap(page, 'fail');
  await expectPage(page, 'Something went wrong');
  await page.getByRole('button', { name: 'Retry' }).tap();
  // Retry renders the page again, which throws again, so the message has to come back.
  await expectPage(page, 'Something went wrong');
  await page.getByRole('button', { name: 'Back' }).tap();
  await expectPage(page, 'Page 1');
  await page.goBack();
  await expectPage(page, 'Home 0');
  expect(await list.evaluate(({ scrollTop }) => scrollTop)).toBe(20);
});

test('from any depth a page leads to another tab, and the pages are gone', async ({ page }) => {
  await page.goto(FRAME);
  await tap(page, 'open');
  await tap(page, 'push');
  await tap(page, 'tabs');
  await expectPage(page, 'Live 0');
  await expect(page.getByText(/^Page/)).toHaveCount(0);
  await page.getByRole('tab', { name: 'Home' }).tap();
  await expectPage(page, 'Home 0');
});

test('the bar below keeps clear of the edge that the phone uses itself', async ({ page }) => {
  await page.goto(FRAME);
  const heightOf = async () => (await page.getByRole('tablist').boundingBox())!.height;
  await expect.poll(heightOf).toBe(58);
  // The inset is set over the DevTools protocol, which Playwright offers for Chromium only. The
  // bar has to grow by exactly that inset: 58 + 24 = 82.
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Emulation.setSafeAreaInsetsOverride', { insets: { bottom: 24 } });
  await expect.poll(heightOf).toBe(82);
});
