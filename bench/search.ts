/*
 * Measures two sides of search: the script that a typed letter costs in the page, and the time
 * that firstMatches needs in this process, without a browser, when nothing matches. Both take the
 * median of many runs and return a line that names its limit; the limit is only printed. The
 * typing itself is a function of its own, which needs a page whose field already has the focus.
 */
import type { Browser, Page } from '@playwright/test';
import { firstMatches, fold } from '../src/data/search/relevance';
import { withLargeLibrary } from './largeLibrary';
import { median } from './median';

const TEXT = 'the silent harbour of ';

/** Typing with 50,000 channels and 100,000 films at hand. */
const typing = (browser: Browser) =>
  withLargeLibrary(browser, async (page) => {
    for (const key of ['Escape', 'ArrowUp', 'Enter']) await page.keyboard.press(key);
    await page.getByRole('textbox').waitFor();
    return `script from a key to its letter in search: ${(await typeText(page)).toFixed(1)} ms; at most a frame, 16.7`;
  });

/** Into the field that has the focus. Returns ms of script for a letter. */
export async function typeText(page: Page): Promise<number> {
  const times = await page.evaluate(async (text) => {
    const letters: number[] = [];
    for (const letter of text) {
      const startedAt = performance.now();
      // Fires the input event before it returns, so the time includes the handlers that run on it.
      document.execCommand('insertText', false, letter);
      letters.push(performance.now() - startedAt);
      // Outside the measured time: work that a letter puts off can run before the next letter is
      // timed.
      await new Promise((done) => setTimeout(done, 150));
    }
    return letters;
  }, TEXT);
  return median(times);
}

const NAMES = 100_000;
const RUNS = 50;

/** A text that is in no name has to look at all of them. */
async function withoutHits(): Promise<string> {
  const films = Array.from({ length: NAMES }, (_, i) => ({ name: `The Night Train to Harbour ${i} (1984)` }));
  const names = films.map(({ name }) => fold(name));
  const times = { ours: [] as number[], bare: [] as number[] };
  for (let run = 0; run < RUNS; run++) {
    // Another text in each run, so no answer can be reused. After "Harbour " each name goes on
    // with a digit, never with an x.
    const query = `harbour x${run}`;
    const startedAt = performance.now();
    names.filter((name) => name.includes(query));
    const scannedAt = performance.now();
    // With no hit the limit of 20 is never reached, so it cannot end the search early.
    firstMatches(films, names, query, { limit: 20, isOpen: () => true });
    times.bare.push(scannedAt - startedAt);
    times.ours.push(performance.now() - scannedAt);
  }
  const [ours, bare] = [median(times.ours), median(times.bare)];
  return `a text that no name has: ${ours.toFixed(1)} ms, ${(ours / bare).toFixed(2)} of a bare scan of the names; at most 1.3`;
}

export const search = [withoutHits, typing];
