import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import type { Browser, Page } from '@playwright/test';
import { startServer } from '../service/server';
import { median } from './median';
import { workMeter } from './queryCache';
import { boxesInTime, framesInTime } from './television';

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
async function browsing(browser: Browser): Promise<string> {
  const dataDir = mkdtempSync(join(tmpdir(), 'bench-browse-'));
  const appDir = resolve('dist/test');
  const { url, close } = await startServer({ dataDir, port: 0, appDir, sample: 'large' });
  const page = await browser.newPage({ viewport: { width: 960, height: 540 } });
  try {
    const boxes = await boxesInTime(browser);
    await page.goto(`${url}/app?device=tv`);
    await page.getByTestId('trending_movies').waitFor({ timeout: 0 });
    await page.waitForTimeout(10_000); // until the catalog is stored
    console.log('home', await framesInTime(page, 'ArrowRight'), 'boxes', boxes);
    for (const key of ['Escape', 'ArrowDown', 'ArrowDown', 'Enter']) await page.keyboard.press(key);
    await page.getByTestId('categories').waitFor();
    for (const key of ['ArrowUp', 'ArrowUp', 'ArrowUp', 'ArrowRight']) await page.keyboard.press(key);
    await page.waitForTimeout(1000);
    const opened: number[] = [];
    const work = await workMeter(page);
    for (let run = 0; run < 7; run++) opened.push(await openAllMs(page, work));
    console.log(opened);
    await page.waitForTimeout(1000);
    const { share, longest } = await framesInTime(page, 'ArrowDown');
    const missing = Math.max(0, 100 * (boxes.share - share));
    return [
      `opening all of 100,000 films: ${(median(opened) / FRAME_MS).toFixed(2)} frames of script until they show; at most 2`,
      `Down held through them: ${missing.toFixed(1)} % fewer frames in time than plain boxes, at most 3; the longest took ${longest.toFixed(0)} ms, at most 50`,
    ].join('\n');
  } finally {
    await page.close();
    await close();
    rmSync(dataDir, { recursive: true, force: true });
  }
}

export const browse = [browsing];
