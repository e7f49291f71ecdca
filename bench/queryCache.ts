import { setTimeout } from 'node:timers/promises';
import type { Browser } from '@playwright/test';
import { endFirstRun } from '../e2e/tv';
import { median } from './median';
import { threadClock } from './scriptMeter';

/** A small answer changes beside 50,000 stored channels. */
async function smallChange(browser: Browser, url: string) {
  const page = await browser.newPage();
  await page.goto(`${url}/e2e/pages/queryCache.html`);
  const work = await threadClock(page, 'TaskDuration');
  const costOf = async (change: string) => {
    const before = await work();
    await page.evaluate(change);
    await page.waitForTimeout(2500); // the cache is stored every two seconds
    return (await work()) - before;
  };
  const costs = { all: [] as number[], small: [] as number[] };
  for (let run = 0; run < 5; run++) {
    costs.all.push(await costOf('changeChannels()'));
    await costOf('changePreferences()'); // moves behind the channels, once
    costs.small.push(await costOf('changePreferences()'));
  }
  await page.close();
  const [all, small] = [median(costs.all), median(costs.small)];
  return `storing a small change: ${small.toFixed(1)} ms, ${(small / all).toFixed(2)} of storing all (${all.toFixed(0)} ms); at most 0.10`;
}

/** Each answer of the service takes five seconds, and the home is stored: only the session is waited for. */
async function coldStart(browser: Browser, url: string) {
  const DELAY_MS = 5000;
  const page = await browser.newPage({ viewport: { width: 960, height: 540 } });
  await endFirstRun(page.context());
  const home = page.getByText('Trending movies');
  await page.goto(`${url}/app?device=tv`);
  await home.waitFor();
  await page.waitForTimeout(8000); // until cache and catalog are stored
  const start = async () => {
    const startedAt = performance.now();
    await page.reload({ waitUntil: 'commit' });
    await home.waitFor();
    return performance.now() - startedAt;
  };
  const prompt = await start();
  await page.route('**/api/**', async (route) => {
    await setTimeout(DELAY_MS);
    await route.continue().catch(() => {}); // measured, and the page closed
  });
  const late = await start();
  await page.close();
  return `reload to the stored home: ${prompt.toFixed(0)} ms; with each answer ${DELAY_MS} ms late ${(late - prompt).toFixed(0)} ms more`;
}

export const queryCache = [smallChange, coldStart];
