/*
 * Measures two things in a browser on the app with the large library: how much script opening the
 * titles takes, and how smoothly they scroll while ArrowDown is held. withLargeLibrary hands over
 * a ready page, scriptMeter takes one figure a run, and the lines returned put the figures beside
 * their limits.
 */
import type { Browser } from '@playwright/test';
import { withLargeLibrary } from './largeLibrary';
import { framesOf, scriptMeter } from './scriptMeter';
import { boxesInTime, framesInTime, smoothness } from './television';

const RUNS = 7;

/** 100,000 films on a television. */
const browsing = (browser: Browser) =>
  withLargeLibrary(browser, async (page) => {
    const press = async (...keys: string[]) => {
      for (const key of keys) await page.keyboard.press(key);
    };
    await press('Escape', 'ArrowDown', 'ArrowDown', 'Enter');
    await page.getByTestId('categories').waitFor();
    const scriptOf = await scriptMeter(page);
    const opened: number[] = [];
    for (let run = 0; run < RUNS; run++) {
      // From another category, so fast that the first one, all titles, isn't open before OK.
      const keys = 'ArrowUp ArrowUp ArrowUp Enter';
      opened.push(await scriptOf(keys, '[data-testid=titles][data-focused]'));
      await page.waitForTimeout(500);
      // Left out after the last run, so that the titles are still open and focused when ArrowDown
      // is measured on them.
      if (run < RUNS - 1) await press('Escape', 'ArrowDown', 'ArrowDown', 'ArrowDown');
      await page.waitForTimeout(1000);
    }
    await page.waitForTimeout(1000);
    return [
      `opening all of 100,000 films: ${framesOf(opened)} frames of script until they show; at most 2`,
      smoothness('down through them', await framesInTime(page, 'ArrowDown'), await boxesInTime(browser)),
    ].join('\n');
  });

export const browse = [browsing];
