/*
 * Times the stored catalog in a page of its own: how long it takes until look-ups work, against
 * bare reading and parsing, and how long each kind of work holds up the screen. Every run opens a
 * fresh page in the context that the app has filled, and the medians over the runs are reported.
 */
import type { Browser } from '@playwright/test';
import type { Catalog } from '../e2e/pages/catalog';
import { withLargeLibrary } from './largeLibrary';
import { median } from './median';

const RUNS = 5;
/** Refreshing is the last, since it goes on storing behind. */
const WORKS = ['indexing', 'storing', 'warming', 'refreshing'] as const;

/** A television with 50,000 channels and 100,000 films. */
const largeCatalog = (browser: Browser) =>
  withLargeLibrary(browser, async (app, url) => {
    const context = app.context();
    // Only the page goes. The context stays, and with it the storage that the new pages read.
    await app.close();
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
      const devtools = await context.newCDPSession(page);
      for (const [i, work] of WORKS.entries()) {
        await devtools.send('HeapProfiler.collectGarbage'); // or a work would wait for what the former one left
        blocks[i]!.push(await catalog.evaluate((library, work) => library.blockMs(work), work));
      }
      await page.close();
    }
    // A boot of 130 ms beside 100 ms of bare reading gives 1.30, just within the limit.
    const [boot, least] = [median(boots), median(bare)];
    const longest = WORKS.map((work, i) => `${work} ${median(blocks[i]!).toFixed(0)} ms`);
    return [
      `look-ups from the stored catalog: ${boot.toFixed(0)} ms, ${(boot / least).toFixed(2)} of reading and parsing alone; at most 1.3`,
      `the catalog's longest hold-up of the screen: ${longest.join(', ')}; at most 50`,
    ].join('\n');
  });

export const catalog = [largeCatalog];
