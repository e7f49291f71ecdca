/*
 * Measures how smoothly the TV guide moves when a key is held: forward in time, back again, and
 * down through its channels. The app is first steered from its home through groups and channels
 * into the guide. The three measurements follow one another on the same page, so each starts where
 * the one before has ended.
 */
import type { Browser, Page } from '@playwright/test';
import { focusedIn, press } from '../e2e/tv';
import { withLargeLibrary } from './largeLibrary';
import { boxesInTime, framesInTime, smoothness } from './television';

async function openGuide(page: Page) {
  await press(page, 'Escape Down Enter');
  await focusedIn(page, 'groups').waitFor();
  await press(page, 'Right');
  await focusedIn(page, 'channels').waitFor();
  // Enter stays down until the guide's entry shows, since it takes a held key and not a short
  // press.
  await page.keyboard.down('Enter');
  await page.getByText('TV Guide').waitFor();
  await page.keyboard.up('Enter');
  await press(page, 'Down Down 400 Enter');
  await focusedIn(page, 'guide').first().waitFor();
  await page.waitForTimeout(2000);
}

/** In a library of 50,000 channels whose guide is there. */
const guideGliding = (browser: Browser) =>
  withLargeLibrary(browser, async (page) => {
    const boxes = await boxesInTime(browser);
    await openGuide(page);
    await press(page, 'Up Right Enter 1000 Down Right');
    const right = await framesInTime(page, 'ArrowRight');
    const left = await framesInTime(page, 'ArrowLeft');
    const down = await framesInTime(page, 'ArrowDown', 10_000);
    return [
      smoothness('to the end of tomorrow in the guide', right, boxes),
      smoothness('back to its beginning', left, boxes),
      smoothness('down the guide', down, boxes),
    ].join('\n');
  });

export const guide = [guideGliding];
