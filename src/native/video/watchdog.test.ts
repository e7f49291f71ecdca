/*
 * Runs the watchdog on made-up times in milliseconds, so no test has to wait. Asking for a verdict
 * changes what the next one says, which is why each list is asked in rising order.
 */
import { expect, test } from 'vitest';
import { createWatchdog } from './watchdog';

// Exactly 7000 ms after the picture still passes, one more hangs. That is told once, so 10 000
// plays again although nothing has come.
test('a channel that falls silent is opened anew once, and then given up', () => {
  const watchdog = createWatchdog(true, 0);
  watchdog.sawPicture(1000);
  const verdicts = [8000, 8001, 10_000, 16_000, 16_001].map(watchdog.verdict);
  expect(verdicts).toEqual(['plays', 'hangs', 'plays', 'plays', 'failed']);
});

test('a channel that never showed a picture is not opened anew, whatever comes', () => {
  const watchdog = createWatchdog(true, 0);
  watchdog.sawData(14_000);
  expect([14_000, 15_001].map(watchdog.verdict)).toEqual(['plays', 'failed']);
});

// The 15 000 ms count from the last data, at 14 000, not from the beginning.
test('a film may take its time as long as something comes', () => {
  const watchdog = createWatchdog(false, 0);
  watchdog.sawData(14_000);
  expect([20_000, 29_001].map(watchdog.verdict)).toEqual(['plays', 'failed']);
});

// The rest at 10 000 moves the start of the count, so 180 000 ms without a picture are over at 190
// 000.
test('what brings data for minutes and no picture is no film', () => {
  const watchdog = createWatchdog(false, 0);
  watchdog.rested(10_000);
  for (const now of [180_000, 190_000]) watchdog.sawData(now);
  expect([190_000, 190_001].map(watchdog.verdict)).toEqual(['plays', 'failed']);
});

test('a film that falls silent is opened anew once, and then given up', () => {
  const watchdog = createWatchdog(false, 0);
  watchdog.sawPicture(1000);
  const verdicts = [16_000, 16_001, 31_001, 31_002].map(watchdog.verdict);
  expect(verdicts).toEqual(['plays', 'hangs', 'plays', 'failed']);
});
