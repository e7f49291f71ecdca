import type { Browser, CDPSession, Page } from '@playwright/test';
import { withLargeLibrary } from './largeLibrary';
import { median } from './median';

const FRAME_MS = 1000 / 60;
const RUNS = 9;

/** The script that a key causes before the next one could be heard, in time of its own thread. */
async function scriptOf(page: Page, devtools: CDPSession, key: string): Promise<number> {
  const scriptMs = async () => {
    const { metrics } = await devtools.send('Performance.getMetrics');
    return 1000 * metrics.find(({ name }) => name === 'ScriptDuration')!.value;
  };
  const before = await scriptMs();
  await page.evaluate(async (pressed) => {
    const { port1, port2 } = new MessageChannel();
    for (const type of ['keydown', 'keyup']) window.dispatchEvent(new KeyboardEvent(type, { key: pressed }));
    await new Promise((done) => {
      port1.onmessage = done;
      port2.postMessage(null);
    });
  }, key);
  return (await scriptMs()) - before;
}

/** Over one of 50,000 channels, with all of them to zap through. */
const panelOfLargeLibrary = (browser: Browser) =>
  withLargeLibrary(browser, async (page) => {
    for (const key of ['Escape', 'ArrowDown', 'Enter']) await page.keyboard.press(key);
    await page.getByTestId('groups').waitFor();
    for (let i = 0; i < 4; i++) await page.keyboard.press('ArrowUp');
    await page.getByText(/All channels\s+·/).waitFor();
    for (const key of ['ArrowRight', 'Enter']) await page.keyboard.press(key);
    await page.locator('video').waitFor();
    await page.waitForTimeout(4000);
    const devtools = await page.context().newCDPSession(page);
    await devtools.send('Performance.enable', { timeDomain: 'threadTicks' });
    const opening: number[] = [];
    const starring: number[] = [];
    for (let run = 0; run < RUNS; run++) {
      opening.push(await scriptOf(page, devtools, 'Enter'));
      await page.getByTestId('panel-channels').waitFor();
      await page.waitForTimeout(1000);
      starring.push(await scriptOf(page, devtools, 'F1'));
      await page.waitForTimeout(500);
      await page.keyboard.press('Escape');
      await page.waitForTimeout(500);
    }
    const frames = (times: number[]) => (median(times) / FRAME_MS).toFixed(2);
    return [
      `OK to the open panel over 50,000 channels: ${frames(opening)} frames of script; at most 2`,
      `a new favorite there: ${frames(starring)} frames of script; at most 1`,
    ].join('\n');
  });

export const panel = [panelOfLargeLibrary];
