import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import type { Browser, Page } from '@playwright/test';
import { focusedIn, press } from '../e2e/tv';
import { startServer } from '../service/server';
import { boxesInTime, framesInTime, smoothness } from './television';

async function openGuide(page: Page) {
  await press(page, 'Escape Down Enter');
  await focusedIn(page, 'groups').waitFor();
  await press(page, 'Right');
  await focusedIn(page, 'channels').waitFor();
  await page.keyboard.down('Enter');
  await page.getByText('TV Guide').waitFor();
  await page.keyboard.up('Enter');
  await press(page, 'Down Down 400 Enter');
  await focusedIn(page, 'guide').first().waitFor();
  await page.waitForTimeout(2000);
}

/** In a library of 50,000 channels whose guide is there. */
async function guideGliding(browser: Browser): Promise<string> {
  const dataDir = mkdtempSync(join(tmpdir(), 'bench-guide-'));
  const appDir = resolve('dist/test');
  const { url, service, close } = await startServer({ dataDir, port: 0, appDir, sample: 'large' });
  const boxes = await boxesInTime(browser);
  const page = await browser.newPage({ viewport: { width: 960, height: 540 } });
  try {
    await page.goto(`${url}/app?device=tv`);
    await page.getByTestId('trending_movies').waitFor({ timeout: 0 });
    const hasGuide = service.library.prepare<[], 0 | 1>('select hasGuide from catalogs').pluck();
    while (hasGuide.get() !== 1) await setTimeout(500);
    await page.waitForTimeout(3000);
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
  } finally {
    await page.close();
    await close();
    rmSync(dataDir, { recursive: true, force: true });
  }
}

export const guide = [guideGliding];
