/*
 * Checks the playing speed and the jump over holes with plain numbers, without a player.
 */
import { expect, test } from 'vitest';
import { behindHole, paceFor } from './pace';

test('a channel slows down before it runs dry, and catches up when it is late', () => {
  let pace = 1;
  // Each result is fed into the next call, so order matters: 9 keeps 1 at first, but 1.05 after
  // 10.1.
  const paces = [5, 2.9, 3.2, 3.6, 9, 10.1, 9, 7.9].map((aheadSec) => {
    pace = paceFor(aheadSec, pace);
    return pace;
  });
  expect(paces).toEqual([1, 0.95, 0.95, 1, 1, 1.05, 1.05, 1]);
});

// At 4.95 the range ending at 5 no longer counts, since its last 0.1 s is left out.
test.each([
  { name: 'plays on', atSec: 3, to: null },
  { name: 'stands before a hole', atSec: 4.95, to: 7.01 },
  { name: 'waits for more', atSec: 9, to: null },
])('a picture that $name', ({ atSec, to }) => {
  const ranges = [
    { startSec: 1, endSec: 5 },
    { startSec: 7, endSec: 9 },
  ];
  expect(behindHole(ranges, atSec)).toBe(to);
});
