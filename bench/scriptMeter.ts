import type { Page } from '@playwright/test';
import { median } from './median';

const FRAME_MS = 1000 / 60;

/** What the thread of a page has worked until now, all in all or on script, in ms of its own time. */
export async function threadClock(page: Page, work: 'TaskDuration' | 'ScriptDuration') {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' });
  return async () => {
    const { metrics } = await devtools.send('Performance.getMetrics');
    return 1000 * metrics.find(({ name }) => name === work)!.value;
  };
}

/**
 * What tells the script that keys in quick succession cause until something has the focus, or else until the
 * next key could be heard.
 */
export async function scriptMeter(page: Page) {
  const scriptMs = await threadClock(page, 'ScriptDuration');
  return async (keys: string, focused = 'body') => {
    const before = await scriptMs();
    await page.evaluate(
      async ([pressed, selector]) => {
        const { port1, port2 } = new MessageChannel();
        const waiting = pressed.split(' ');
        do {
          const key = waiting.shift();
          if (key)
            for (const type of ['keydown', 'keyup']) window.dispatchEvent(new KeyboardEvent(type, { key }));
          await new Promise((done) => {
            port1.onmessage = done;
            port2.postMessage(null);
          });
        } while (waiting.length > 0 || !document.querySelector(selector));
      },
      [keys, focused] as const,
    );
    return (await scriptMs()) - before;
  };
}

export const framesOf = (times: number[]) => (median(times) / FRAME_MS).toFixed(2);
