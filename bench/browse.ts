import type { Browser, Page } from '@playwright/test';
import { withLargeLibrary } from './largeLibrary';
import { median } from './median';
import { workMeter } from './queryCache';
import { boxesInTime, framesInTime, smoothness } from './television';

const FRAME_MS = 1000 / 60;

/** What OK on the first category, all titles, costs until they show; the one below the fixed ones is open. */
async function openAllMs(page: Page, work: () => Promise<number>): Promise<number> {
  for (const key of ['Escape', 'ArrowDown', 'ArrowDown', 'ArrowDown']) await page.keyboard.press(key);
  await page.waitForTimeout(1000);
  for (const key of ['ArrowUp', 'ArrowUp', 'ArrowUp']) await page.keyboard.press(key);
  const before = await work();
  await page.keyboard.press('Enter');
  await page.locator('[data-testid=titles][data-focused]').waitFor();
  return (await work()) - before;
}

/** 100,000 films on a television. */
const browsing = (browser: Browser) =>
  withLargeLibrary(browser, async (page) => {
    const boxes = await boxesInTime(browser);
    for (const key of ['Escape', 'ArrowDown', 'ArrowDown', 'Enter']) await page.keyboard.press(key);
    await page.getByTestId('categories').waitFor();
    for (const key of ['ArrowUp', 'ArrowUp', 'ArrowUp', 'ArrowRight']) await page.keyboard.press(key);
    await page.waitForTimeout(1000);
    const opened: number[] = [];
    const work = await workMeter(page);
    for (let run = 0; run < 7; run++) opened.push(await openAllMs(page, work));
    await page.waitForTimeout(1000);
    return [
      `opening all of 100,000 films: ${(median(opened) / FRAME_MS).toFixed(2)} frames of script until they show; at most 2`,
      smoothness('down through them', await framesInTime(page, 'ArrowDown'), boxes),
    ].join('\n');
  });

export const browse = [browsing];
