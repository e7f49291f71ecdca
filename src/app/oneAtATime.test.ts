/*
 * Asks for work every two seconds of faked time and counts the runs that come of it. Each run
 * notes how many reasons existed when it began.
 */
import { expect, test, vi } from 'vitest';
import { oneAtATime } from './oneAtATime';

test.each([
  { name: 'quick', answerMs: 50 },
  { name: 'slower than what asks', answerMs: 5000 },
])(
  'asked thirty times in a minute, $name work runs a few times and knows the last reason',
  async ({ answerMs }) => {
    vi.useFakeTimers();
    let reasons = 0;
    const known: number[] = [];
    const run = oneAtATime(async () => {
      // Taken before the wait, as real work knows only what was true when it started.
      const seen = reasons;
      await new Promise((resolve) => setTimeout(resolve, answerMs));
      known.push(seen);
    }, 20_000);
    for (let i = 0; i < 30; i++) {
      reasons += 1;
      run();
      await vi.advanceTimersByTimeAsync(2000);
    }
    await vi.advanceTimersByTimeAsync(30_000);
    // Runs start at 0, 20, 40 and 60 seconds, for both speeds. The last request comes at 58, so
    // the run at 60 knows all 30.
    expect(known.length).toBeLessThan(6);
    expect(known.at(-1)).toBe(30);
  },
);
