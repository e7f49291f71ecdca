/*
 * Starts a service with the large sample, opens the app on it as a television, and runs a
 * measurement once the data has settled. The measurement gets the page and the server's address,
 * and its text is passed on.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import type { Browser, Page } from '@playwright/test';
import { endFirstRun } from '../e2e/tv';
import { startServer } from '../service/server';

/** Measures on a television's home with 50,000 channels and 100,000 films, once nothing of it is on its way. */
export async function withLargeLibrary(
  browser: Browser,
  measure: (page: Page, url: string) => Promise<string>,
) {
  const dataDir = mkdtempSync(join(tmpdir(), 'bench-'));
  const appDir = resolve('dist/test');
  const { url, service, close } = await startServer({ dataDir, port: 0, appDir, sample: 'large' });
  const context = await browser.newContext({ viewport: { width: 960, height: 540 } });
  try {
    await endFirstRun(context);
    const page = await context.newPage();
    await page.goto(`${url}/app?device=tv`);
    // A timeout of 0 means no limit, as filling the library can outlast Playwright's usual one.
    await page.getByTestId('trending_movies').waitFor({ timeout: 0 });
    const hasGuide = service.library.prepare<[], 0 | 1>('select hasGuide from catalogs').pluck();
    while (hasGuide.get() !== 1) await setTimeout(500);
    await page.waitForTimeout(10_000); // until the catalog is stored
    return await measure(page, url);
  } finally {
    // This order matters: the page lets go of the server, and the server of its files, before the
    // directory is deleted.
    await context.close();
    await close();
    rmSync(dataDir, { recursive: true, force: true });
  }
}
