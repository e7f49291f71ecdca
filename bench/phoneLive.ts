/*
 * Measures two things on a slowed phone that already holds 50,000 channels: how soon the stored
 * list shows after a start, and how long a letter takes in search. One function prepares the
 * server, the page and a first visit that fills the storage, then hands the page to the
 * measurement. For the start, a script put into the page notes the moments from which the times
 * are worked out.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import type { Browser, Page } from '@playwright/test';
import { endFirstRun } from '../e2e/tv';
import { startServer } from '../service/server';
import { median } from './median';
import { slowToPhone } from './phoneSpeed';
import { typeText } from './search';

const RUNS = 5;

/**
 * Times of the page's own clock, in milliseconds since it was loaded. The first moment counts for
 * asked, ready and tapped. For read it is the last parse of more than a million characters, so
 * several stored answers count up to the end.
 */
type Marks = { asked: number; read: number; ready: number; tapped: number; shown: number };

/**
 * Notes when the app asks the device for the stored answers, has them, can be touched and is, and shows the first
 * channel.
 */
const NOTE_TIMES = `{
  const marks = (globalThis.marks = {});
  const { get } = IDBObjectStore.prototype;
  IDBObjectStore.prototype.get = function (key) {
    if (String(key).startsWith('tesk.rq.cache')) marks.asked ??= performance.now();
    return get.call(this, key);
  };
  const { parse } = JSON;
  JSON.parse = (text, ...more) => {
    const value = parse(text, ...more);
    if (text?.length > 1e6) marks.read = performance.now();
    return value;
  };
  addEventListener('click', () => (marks.tapped ??= performance.now()), true);
  const look = () => {
    if (document.querySelector('[role=tab]')) marks.ready ??= performance.now();
    if (document.querySelector('li [aria-label^="Add to"]')) marks.shown = performance.now();
    else requestAnimationFrame(look);
  };
  requestAnimationFrame(look);
}`;

/** Measures on a slow phone with 50,000 channels at hand. */
async function onLargePhone(
  browser: Browser,
  measure: (page: Page, openLive: () => Promise<void>) => Promise<string>,
): Promise<string> {
  const dataDir = mkdtempSync(join(tmpdir(), 'bench-'));
  const appDir = resolve('dist/test');
  const { url, close } = await startServer({ dataDir, port: 0, appDir, sample: 'large' });
  const page = await browser.newPage({
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
  });
  await endFirstRun(page.context());
  // Loads the app anew and waits without limit for the first channel. It serves both to fill the
  // storage and to repeat the start.
  const openLive = async () => {
    await page.goto(`${url}/app?device=phone`);
    await page.getByRole('tab', { name: 'Live TV' }).tap();
    await page
      .getByRole('button', { name: /^Add to/ })
      .first()
      .waitFor({ timeout: 0 });
  };
  await openLive();
  await page.waitForTimeout(10_000); // until the list is stored
  // Slowed only now, since the first visit is mere preparation and would take much longer.
  await slowToPhone(page);
  const line = await measure(page, openLive);
  await page.close();
  await close();
  rmSync(dataDir, { recursive: true, force: true });
  return line;
}

const start = (browser: Browser) =>
  onLargePhone(browser, async (page, openLive) => {
    // Runs in every new document before the app's own scripts, so that their reads are seen and
    // each run begins with empty marks.
    await page.addInitScript(NOTE_TIMES);
    const runs: { readMs: number; shownMs: number }[] = [];
    for (let run = 0; run < RUNS; run++) {
      await openLive();
      // The button may be seen from outside before the page's next frame has noted it.
      await page.waitForFunction('marks.shown');
      // With asked 100, read 500, ready 700, tapped 900 and shown 1100, reading takes 400 ms and
      // showing 600 + 200 = 800 ms. The 200 ms between ready and tapped are left out.
      const { asked, read, ready, tapped, shown } = await page.evaluate<Marks>('marks');
      // Not the time that the finger takes.
      runs.push({ readMs: read - asked, shownMs: ready - asked + shown - tapped });
    }
    const readMs = median(runs.map((run) => run.readMs));
    const shownMs = median(runs.map((run) => run.shownMs));
    return `50,000 channels on a phone show after ${shownMs.toFixed(0)} ms, ${(shownMs / readMs).toFixed(2)} of what reading them takes; at most 1.50`;
  });

const typing = (browser: Browser) =>
  onLargePhone(browser, async (page) => {
    await page.getByRole('button', { name: 'Search' }).last().tap();
    await page.locator('input:focus').waitFor();
    await page.waitForTimeout(2000); // the page has come to rest
    return `script from a key to its letter in search on a phone: ${(await typeText(page)).toFixed(1)} ms; at most a frame, 16.7`;
  });

export const phoneLive = [start, typing];
