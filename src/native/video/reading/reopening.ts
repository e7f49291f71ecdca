import { reasonOf } from '../failure';
import type { Line } from './fileLine';

/** One that has lasted so long was worth opening. */
const WORTH_MS = 3000;
const MOST_TRIES = 4;
const PAUSE_MS = 1000;

/** Finds the next connection of a channel whose provider has ended one: at once, or less and less often. */
export function createReopening(first: Line, open: () => Promise<Line>, closing: AbortSignal) {
  let line = first;
  let openedAt = Date.now();
  let tries = 0;
  /** Null where nothing more is to be expected. */
  return async function reopen(): Promise<Line['body'] | null> {
    line.close();
    if (Date.now() - openedAt > WORTH_MS) tries = 0;
    while (!closing.aborted && tries < MOST_TRIES) {
      await new Promise((resolve) => setTimeout(resolve, tries * PAUSE_MS));
      tries += 1;
      openedAt = Date.now();
      try {
        line = await open();
        return line.body;
      } catch (error) {
        if (reasonOf(error) === 'refused') return null; // asking on would lock the account
      }
    }
    return null;
  };
}
