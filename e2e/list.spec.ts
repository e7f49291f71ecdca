/*
 * Tests the list component on a bare page without the app. That page logs what the list reports:
 * focus, select and exit. `takeLog` hands the log over and empties it, so an expectation covers
 * just what happened since the last call. Before each test the scene is opened and its first entry
 * taken, and the digit keys make the page change its lists.
 */
import { expect, type Page } from '@playwright/test';
import { test } from './service';

const takeLog = (page: Page) =>
  page.evaluate(() => (globalThis as unknown as { takeLog: () => string }).takeLog());

async function press(page: Page, ...keys: string[]) {
  // Single characters and Enter go through as they are; the rest become arrows, so "Down" is sent
  // as ArrowDown and "5" as 5.
  for (const key of keys)
    await page.keyboard.press(key.length === 1 || key === 'Enter' ? key : `Arrow${key}`);
}

/** The item with the list's own focus draws a dot. */
const expectItem = (page: Page, id: string) =>
  expect(page.getByText(`${id} ●`, { exact: false })).toBeVisible();

test.beforeEach(async ({ page }) => {
  await page.goto('/e2e/pages/focus.html?scene=lists');
  await expectItem(page, 'r0');
  expect(await takeLog(page)).toBe('focus:r0');
});

test('one target to the page: moves inside, leaves at its edges, and reports each return', async ({
  page,
}) => {
  await press(page, 'Right', 'Right', 'Enter', 'Left');
  expect(await takeLog(page)).toBe('focus:r1 focus:r2 select:r2 focus:r1');
  await press(page, 'Up');
  await expect(page.locator('[data-focused]')).toHaveAttribute('data-testid', 'top');
  await press(page, 'Down');
  // Coming back from outside is reported again, though r1 was also the last item before the list
  // was left.
  expect(await takeLog(page)).toBe('focus:r1');
  await press(page, 'Left', 'Left');
  expect(await takeLog(page)).toBe('focus:r0 exit:left');
});

test('the focus stays on its item when the list changes, and goes to the next when it is gone', async ({
  page,
}) => {
  await press(page, 'Right', '1');
  await expectItem(page, 'r1');
  // A single entry, from the arrow: the change of the list must not report the same item anew.
  expect(await takeLog(page)).toBe('focus:r1');
  await press(page, '2');
  await expectItem(page, 'r2');
  expect(await takeLog(page)).toBe('focus:r2');
});

test('a request for an item waits until it arrives and nothing covers the list', async ({ page }) => {
  await press(page, '5', '3', '4');
  await expectItem(page, 'r0');
  await press(page, '5');
  await expectItem(page, 'late');
  // The log wasn't read in between, so this also shows that no other item had the focus on the
  // way.
  expect(await takeLog(page)).toBe('focus:late');
});

test('50,000 rows: far rows come at once, and never more than a window of them exists', async ({ page }) => {
  await press(page, '6');
  await expectItem(page, 'r49000');
  await press(page, 'Down', 'Down');
  await expectItem(page, 'r49002');
  // Counted after a jump and two steps, when rows of the old window could have been left behind.
  expect(await page.getByTestId('rows').locator('[data-testid^=r]').count()).toBeLessThan(60);
});

test('a held arrow runs far, and what it runs over stays in sight', async ({ page }) => {
  await press(page, 'Down');
  const rows = await page.getByTestId('rows').elementHandle();
  // The loop runs inside the page, so that the pace of the repeats doesn't depend on round trips.
  // It gives back the text of the row it reached, or a message when the focused row was out of
  // sight.
  const wentTo = await page.evaluate(async (list) => {
    const view = list!.getBoundingClientRect();
    const send = (repeat: boolean) =>
      window.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowDown', repeat }));
    send(false);
    for (let i = 0; i < 60; i++) {
      await new Promise((resolve) => setTimeout(resolve, 30));
      const { top, bottom } = list!.querySelector('[aria-selected="true"]')!.getBoundingClientRect();
      if (top < view.top || bottom > view.bottom) return `out of sight after ${i} repeats`;
      send(true);
    }
    return list!.querySelector('[aria-selected="true"]')!.textContent;
  }, rows);
  // A message such as "out of sight after 5 repeats" doesn't start with a row's number, so it
  // becomes NaN and fails, with the message shown. More than 300 rows in 60 repeats means over
  // five rows for each: a held key has to speed up.
  expect(Number(/^r(\d+)/.exec(wentTo!)?.[1]), wentTo!).toBeGreaterThan(300);
  // Once it rests, the next ones stand ready below.
  const isNextDrawn = () =>
    rows!.evaluate((list) => {
      const { bottom } = list.getBoundingClientRect();
      return [...list.querySelectorAll('[aria-selected]')].some(
        (row) => row.getBoundingClientRect().top > bottom,
      );
    });
  await expect.poll(isNextDrawn).toBe(true);
});

test('new items above the focused one don’t push it out of sight', async ({ page }) => {
  // The first Down enters the lower list, the second goes to its r1, and 7 puts the new items
  // above.
  await press(page, 'Down', 'Down', '7');
  await expectItem(page, 'r1');
  await expect(page.getByText('r1 ●')).toBeInViewport();
});

test('a click selects what it points at', async ({ page }) => {
  // Both lists use the same ids, so the row is looked up within the rail.
  await page.getByTestId('rail').getByTestId('r3').click();
  expect(await takeLog(page)).toBe('focus:r3 select:r3');
});

test('headings are passed over, and a row can have a second target', async ({ page }) => {
  await page.goto('/e2e/pages/focus.html?scene=days');
  await expectItem(page, 'a');
  await takeLog(page);
  // The row itself is .0 and its bell .1. Right moves to the bell without an entry of its own;
  // Enter then selects b.1, and the next Right leaves the list.
  await press(page, 'Down', 'Down', 'Up', 'Right', 'Enter', 'Right');
  expect(await takeLog(page)).toBe('focus:b.0 focus:c.0 focus:b.0 select:b.1 exit:right');
  await press(page, '1'); // new rows leave the focus on the bell
  await expect(page.getByTestId('bell-b')).toHaveText('◆');
  await press(page, '2'); // and when its row has gone, on the next one's
  await expect(page.getByTestId('bell-c')).toHaveText('◆');
  await takeLog(page);
  await press(page, 'Down', 'Down');
  // Down keeps to the bells. The second press finds no further row, so no other focus follows.
  expect(await takeLog(page)).toBe('focus:d.1 more');
  await page.getByTestId('bell-a').click();
  expect(await takeLog(page)).toBe('focus:a.1 select:a.1');
});
