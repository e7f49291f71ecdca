/*
 * Measures the focus handling on a test page: how many elements one move looks at, and how much
 * script a held key costs in very long lists. The keys under measurement are dispatched as events
 * inside the page, so that the way from the test to the browser isn't part of the figures. Each
 * measurement opens its own scene and waits until something has the focus.
 */
import type { Browser, Page } from '@playwright/test';

const FRAME_MS = 1000 / 60;
const REPEATS = 300; // ten seconds of a held key

async function openScene(browser: Browser, url: string, scene: string): Promise<Page> {
  const page = await browser.newPage({ viewport: { width: 960, height: 540 } });
  await page.goto(`${url}/e2e/pages/focus.html?scene=${scene}`);
  await page.locator('[data-focused]').waitFor();
  return page;
}

/** Ten guides of twenty targets each: only those of one may be looked at. */
async function boxesOfOneMove(browser: Browser, url: string): Promise<string> {
  const page = await openScene(browser, url, 'crowd');
  const measured = await page.evaluate(() => {
    const boxes = new Set<Element>();
    // The original is kept and still answers, so the move goes as usual while the elements are
    // noted. A set counts an element once, however often it is measured.
    const { getBoundingClientRect } = Element.prototype;
    Element.prototype.getBoundingClientRect = function () {
      boxes.add(this);
      return getBoundingClientRect.call(this);
    };
    // Dispatching runs the listeners before it returns, so what they measured is already in the
    // set when its size is read. Measuring that is put off until later isn't counted.
    window.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowRight' }));
    return boxes.size;
  });
  await page.close();
  return `one move on a page of 200 targets: ${measured} boxes measured; at most 20`;
}

/** All script from one key to the next, and how many rows exist meanwhile. */
async function heldDown(browser: Browser, url: string): Promise<string> {
  const page = await openScene(browser, url, 'lists');
  await page.keyboard.press('ArrowDown');
  const lines = [];
  for (const [from, key] of [
    ['the top', '0'],
    ['row 49,000', '6'],
  ] as const) {
    await page.keyboard.press(key);
    await page.waitForTimeout(300);
    const { times, rows } = await page.evaluate(async (repeats) => {
      const times: number[] = [];
      let rows = 0;
      const { port1, port2 } = new MessageChannel();
      for (let i = 0; i < repeats; i++) {
        const startedAt = performance.now();
        window.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowDown', repeat: i > 0 }));
        // The message arrives as a task of its own, after the promises that the key has set off.
        // The time therefore includes them, without the least delay that browsers add to nested
        // timers.
        await new Promise((resolve) => {
          port1.onmessage = resolve;
          port2.postMessage(null);
        });
        times.push(performance.now() - startedAt);
        // Counted after the clock has been read, so that the query isn't taken for the app's
        // script.
        rows = Math.max(rows, document.querySelectorAll('[data-testid=rows] [data-testid]').length);
        await new Promise((resolve) => setTimeout(resolve, 33));
      }
      // Ends the hold, so that the second round starts with a key that is pressed anew.
      window.dispatchEvent(new KeyboardEvent('keyup', { key: 'ArrowDown' }));
      return { times, rows };
    }, REPEATS);
    // The 95th percentile: of 300 sorted times the one at index 285, so 14 slower keys may go
    // unnoticed.
    const slow = times.sort((a, b) => a - b)[Math.floor(0.95 * times.length)]!;
    lines.push(
      `Down held in 50,000 rows from ${from}: ${(slow / FRAME_MS).toFixed(2)} frames of script a key; at most 1. ${rows} rows exist; at most 100`,
    );
  }
  await page.close();
  return lines.join('\n');
}

export const focus = [boxesOfOneMove, heldDown];
