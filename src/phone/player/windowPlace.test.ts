/*
 * Checks where the small window starts, where a drag leaves it and what a tap on it does, with
 * numbers at the limits.
 */
import { expect, test } from 'vitest';
import { actionAt, homeOf, settle } from './windowPlace';

/**
 * Home here: x is 390 - 184 - 12 = 194, y is 844 - 104 - 64 = 676.
 */
const room = { width: 390, height: 844, top: 24, right: 0, bottom: 0, left: 0 };

test('it begins above the bar, at the right', () => {
  expect(homeOf(room)).toEqual({ x: 194, y: 676 });
});

test('beside a camera at either side, it stays clear of it', () => {
  const turned = { width: 844, height: 390, top: 0, right: 44, bottom: 21, left: 44 };
  expect(homeOf(turned)).toEqual({ x: 604, y: 201 });
  expect(settle({ x: -600, y: 0 }, turned)).toEqual({ x: 56 - 604, y: 0 });
});

// Offsets count from home. At -91 the window's middle is 194 - 91 + 92 = 195, exactly half of 390,
// which still counts as right.
test.each([
  { name: 'a pixel left of the middle it goes left', at: { x: -92, y: -100 }, to: { x: -182, y: -100 } },
  { name: 'in the middle it goes right', at: { x: -91, y: -100 }, to: { x: 0, y: -100 } },
  { name: 'never above the edge', at: { x: 50, y: -900 }, to: { x: 0, y: -640 } },
  { name: 'never below its home', at: { x: 0, y: 30 }, to: { x: 0, y: 0 } },
])('$name', ({ at, to }) => {
  expect(settle(at, room)).toEqual(to);
});

// Limits belong to the buttons: 44 closes, 45 no longer does.
test.each([
  { x: 44, y: 44, action: 'close' },
  { x: 45, y: 44, action: 'open' },
  { x: 66, y: 58, action: 'pause' },
  { x: 119, y: 80, action: 'open' },
])('a tap at $x, $y means $action', ({ action, ...at }) => {
  expect(actionAt(at)).toBe(action);
});
