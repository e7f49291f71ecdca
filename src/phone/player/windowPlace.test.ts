import { expect, test } from 'vitest';
import { actionAt, homeOf, settle } from './windowPlace';

const room = { width: 390, height: 844, top: 24, bottom: 0 };

test('it begins above the bar, at the right', () => {
  expect(homeOf(room)).toEqual({ x: 194, y: 676 });
});

test.each([
  { name: 'a pixel left of the middle it goes left', at: { x: -92, y: -100 }, to: { x: -182, y: -100 } },
  { name: 'in the middle it goes right', at: { x: -91, y: -100 }, to: { x: 0, y: -100 } },
  { name: 'never above the edge', at: { x: 50, y: -900 }, to: { x: 0, y: -640 } },
  { name: 'never below its home', at: { x: 0, y: 30 }, to: { x: 0, y: 0 } },
])('$name', ({ at, to }) => {
  expect(settle(at, room)).toEqual(to);
});

test.each([
  { x: 44, y: 44, action: 'close' },
  { x: 45, y: 44, action: 'open' },
  { x: 66, y: 58, action: 'pause' },
  { x: 119, y: 80, action: 'open' },
])('a tap at $x, $y means $action', ({ action, ...at }) => {
  expect(actionAt(at)).toBe(action);
});
