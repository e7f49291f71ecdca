/*
 * Checks that equal items keep their identity through a copy and through a new order.
 */
import { expect, test } from 'vitest';
import { keepSame } from './sameItems';

test('items with the same values stay the same objects, wherever they stand', () => {
  const former = [
    { id: 'a', score: 1 },
    { id: 'b', score: 0 },
    { id: 'c', score: 0 },
  ];
  expect(keepSame(former, structuredClone(former))).toBe(former);
  // Only `a` has a new score, hence the single false in the middle.
  const next = keepSame(former, [
    { id: 'c', score: 0 },
    { id: 'a', score: 2 },
    { id: 'b', score: 0 },
  ]);
  expect(next.map((item) => former.includes(item))).toEqual([true, false, true]);
});
