/*
 * Measures the panel over a playing channel, with all 50,000 channels in it: the script for
 * opening it and for marking a favorite. The keys first lead to the group of all channels and
 * start one of them. Each run then opens the panel, stars a channel and closes the panel again, so
 * that the next one starts from the bare picture.
 */
import type { Browser } from '@playwright/test';
import { withLargeLibrary } from './largeLibrary';
import { framesOf, scriptMeter } from './scriptMeter';

const RUNS = 9;

/** Over one of 50,000 channels, with all of them to zap through. */
const panelOfLargeLibrary = (browser: Browser) =>
  withLargeLibrary(browser, async (page) => {
    for (const key of ['Escape', 'ArrowDown', 'Enter']) await page.keyboard.press(key);
    await page.getByTestId('groups').waitFor();
    // Goes up to the head of the groups, where the next line expects the one with all channels.
    for (let i = 0; i < 4; i++) await page.keyboard.press('ArrowUp');
    await page.getByText(/All channels\s+·/).waitFor();
    for (const key of ['ArrowRight', 'Enter']) await page.keyboard.press(key);
    await page.locator('video').waitFor();
    await page.waitForTimeout(4000);
    const scriptOf = await scriptMeter(page);
    const opening: number[] = [];
    const starring: number[] = [];
    for (let run = 0; run < RUNS; run++) {
      opening.push(await scriptOf('Enter'));
      await page.getByTestId('panel-channels').waitFor();
      // Lets the opening come to rest, so that its late script isn't charged to the favorite.
      await page.waitForTimeout(1000);
      starring.push(await scriptOf('F1'));
      await page.waitForTimeout(500);
      await page.keyboard.press('Escape');
      await page.waitForTimeout(500);
    }
    return [
      `OK to the open panel over 50,000 channels: ${framesOf(opening)} frames of script; at most 2`,
      `a new favorite there: ${framesOf(starring)} frames of script; at most 1`,
    ].join('\n');
  });

export const panel = [panelOfLargeLibrary];
