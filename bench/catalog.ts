import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import type { Browser } from '@playwright/test';
import type { Catalog } from '../e2e/pages/catalog';
import { endFirstRun } from '../e2e/tv';
import { startServer } from '../service/server';
import { median } from './median';

const RUNS = 5;
const WORKS = ['indexing', 'storing', 'refreshing', 'warming'] as const;

/** A television with 50,000 channels and 100,000 films. */
async function largeCatalog(browser: Browser): Promise<string> {
  const dataDir = mkdtempSync(join(tmpdir(), 'bench-catalog-'));
  const appDir = resolve('dist/test');
  const { url, service, close } = await startServer({ dataDir, port: 0, appDir, sample: 'large' });
  const context = await browser.newContext({ viewport: { width: 960, height: 540 } });
  try {
    await endFirstRun(context);
    const app = await context.newPage();
    await app.goto(`${url}/app?device=tv`);
    await app.getByTestId('trending_movies').waitFor({ timeout: 0 });
    await app.close();
    const hasGuide = service.library.prepare<[], 0 | 1>('select hasGuide from catalogs').pluck();
    while (hasGuide.get() !== 1) await setTimeout(500);
    const boots: number[] = [];
    const bare: number[] = [];
    const blocks = WORKS.map(() => [] as number[]);
    for (let run = 0; run < RUNS; run++) {
      const page = await context.newPage();
      await page.goto(`${url}/e2e/pages/catalog.html`);
      const catalog = await page.evaluateHandle(
        () => (globalThis as unknown as { catalog: Catalog }).catalog,
      );
      await catalog.evaluate((library) => library.open());
      bare.push(await catalog.evaluate((library) => library.readAndParseMs()));
      boots.push(await catalog.evaluate((library) => library.bootMs()));
      for (const [i, work] of WORKS.entries()) {
        blocks[i]!.push(await catalog.evaluate((library, work) => library.blockMs(work), work));
      }
      await page.close();
    }
    const [boot, least] = [median(boots), median(bare)];
    const longest = WORKS.map((work, i) => `${work} ${median(blocks[i]!).toFixed(0)} ms`);
    return [
      `look-ups from the stored catalog: ${boot.toFixed(0)} ms, ${(boot / least).toFixed(2)} of reading and parsing alone; at most 1.3`,
      `the catalog's longest hold-up of the screen: ${longest.join(', ')}; at most 50`,
    ].join('\n');
  } finally {
    await context.close();
    await close();
    rmSync(dataDir, { recursive: true, force: true });
  }
}

export const catalog = [largeCatalog];
