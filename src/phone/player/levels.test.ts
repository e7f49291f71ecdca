/*
 * Checks which level a drag changes and how far it moves it, on a picture of 800 by 400.
 */
import { expect, test } from 'vitest';
import { axisOf, levelAfter } from './levels';

/**
 * Here x is where the finger is now, so axisOf must take dx off again to find where it began.
 */
const finger = (x: number, dx: number, dy: number) => ({
  x: x + dx,
  y: 200 + dy,
  dx,
  dy,
  width: 800,
  height: 400,
});

// The finger from 399 is at 411 by now, past the middle at 400, yet counts as left.
test.each([
  { name: 'less may be a tap', at: finger(100, 0, 7), axis: null },
  { name: 'aside is none', at: finger(100, 20, 19), axis: null },
  { name: 'the left half', at: finger(399, 12, 12), axis: 'brightness' },
  { name: 'the right half, from its first point on', at: finger(400, -9, -9), axis: 'volume' },
  {
    name: 'anywhere after its button',
    at: finger(700, 0, -9),
    nudged: 'brightness' as const,
    axis: 'brightness',
  },
])('a drag: $name', ({ at, nudged = null, axis }) => {
  expect(axisOf(at, nudged)).toBe(axis);
});

// The whole range takes 400 * 0.7 = 280 px, so 140 up adds 0.5 and 70 down takes 0.25.
test.each([
  { axis: 'volume' as const, from: 0.5, dy: -140, level: 1 },
  { axis: 'volume' as const, from: 0.5, dy: 70, level: 0.25 },
  { axis: 'volume' as const, from: 0.5, dy: 300, level: 0 },
  { axis: 'brightness' as const, from: 1, dy: 400, level: 0.15 },
])('$axis from $from by $dy px is $level', ({ axis, from, dy, level }) => {
  expect(levelAfter(axis, from, finger(0, 0, dy))).toBeCloseTo(level);
});
