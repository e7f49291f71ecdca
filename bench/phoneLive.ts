import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import type { Browser } from '@playwright/test';
import { startServer } from '../service/server';
import { median } from './median';

const RUNS = 5;
const SLOWED = 4;

type Marks = { asked: number; read: number; shown: number };

/** Notes when the app asks the device for the stored answers, has them, and shows the first channel. */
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
  const look = () => {
    if (document.querySelector('li')) marks.shown = performance.now();
    else requestAnimationFrame(look);
  };
  requestAnimationFrame(look);
}`;

/** A start of the phone with 50,000 channels. */
async function start(browser: Browser): Promise<string> {
  const dataDir = mkdtempSync(join(tmpdir(), 'bench-'));
  const appDir = resolve('dist/test');
  const { url, close } = await startServer({ dataDir, port: 0, appDir, sample: 'large' });
  const page = await browser.newPage({
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
  });
  const open = async () => {
    await page.goto(`${url}/app?device=phone`);
    await page.getByRole('tab', { name: 'Live TV' }).tap();
    await page.getByRole('listitem').first().waitFor({ timeout: 0 });
  };
  await open();
  await page.waitForTimeout(10_000); // until the list is stored
  await page.addInitScript(NOTE_TIMES);
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: SLOWED });
  const runs: { readMs: number; shownMs: number }[] = [];
  for (let run = 0; run < RUNS; run++) {
    await open();
    await page.waitForFunction('marks.shown');
    const { asked, read, shown } = await page.evaluate<Marks>('marks');
    runs.push({ readMs: read - asked, shownMs: shown - asked });
  }
  await page.close();
  await close();
  rmSync(dataDir, { recursive: true, force: true });
  const readMs = median(runs.map((run) => run.readMs));
  const shownMs = median(runs.map((run) => run.shownMs));
  return `50,000 channels on a phone show after ${shownMs.toFixed(0)} ms, ${(shownMs / readMs).toFixed(2)} of what reading them takes; at most 1.50`;
}

export const phoneLive = [start];
