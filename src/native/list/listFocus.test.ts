/*
 * Checks the arithmetic that moves a list's focus, without drawing anything: where an arrow leads
 * from an index, how headings are passed over, how far a held key leaps, and which item has the
 * focus once the list has changed. Most cases are tables of a start and the index expected, where
 * null means that the focus leaves the list.
 */
import { expect, test } from 'vitest';
import type { Direction } from '../focus/types';
import { heldStep, indexAfter, keptIndex, spotAfter } from './listFocus';

const rail = { count: 5, columns: 1, horizontal: true };
const rows = { count: 5, columns: 1, horizontal: false };
/** Three lines: 0 1 2 / 3 4 5 / 6 7 */
const grid = { count: 8, columns: 3, horizontal: false };

test.each<[string, typeof rail, number, Direction, number | null]>([
  ['along a rail', rail, 1, 'right', 2],
  ['out at its end', rail, 4, 'right', null],
  ['up out of a rail', rail, 2, 'up', null],
  ['down the rows', rows, 0, 'down', 1],
  ['left out of the rows', rows, 3, 'left', null],
  ['within a line of the grid', grid, 3, 'right', 4],
  ['not into the next line', grid, 2, 'right', null],
  ['down a column', grid, 1, 'down', 4],
  ['onto the last line where it is shorter', grid, 5, 'down', 7],
  ['out of the last line', grid, 7, 'down', null],
  ['right of the last item', grid, 7, 'right', null],
  ['out at the top', grid, 2, 'up', null],
])('%s', (_name, shape, from, direction, to) => expect(indexAfter(from, direction, shape)).toBe(to));

// The line is cut to the range before the index is made: 990 + 64 becomes 999, and 10 - 64 becomes
// 0.
test('a long step ends on the last line, not outside', () => {
  expect(indexAfter(1, 'down', { ...rows, count: 1000 }, 64)).toBe(65);
  expect(indexAfter(990, 'down', { ...rows, count: 1000 }, 64)).toBe(999);
  expect(indexAfter(10, 'up', { ...rows, count: 1000 }, 64)).toBe(0);
});

test('only a long list goes faster under a held key', () => {
  expect(heldStep(40, rows)).toBe(1);
  expect(heldStep(0, { ...rows, count: 50_000 })).toBe(1);
  // The step doubles every 12 repeats: 40 / 12 rounds down to 3, and 2 ** 3 is 8.
  expect(heldStep(40, { ...rows, count: 50_000 })).toBe(8);
});

test.each([
  { name: 'moved', items: 'x b a', index: 2 },
  { name: 'gone: what took its place', items: 'x b c', index: 0 },
  { name: 'all gone', items: '', index: -1 },
])('a new list keeps the focus: $name', ({ items, index }) => {
  const list = items ? items.split(' ').map((id) => ({ id })) : [];
  expect(keptIndex(list, { id: 'a', index: 0 })).toBe(index);
});

/** A capital is a heading; a row has two targets. */
const days = (letters: string) =>
  [...letters].map((id) => ({ id, isHeading: id === id.toUpperCase(), targets: 2 }));

// In the last case the step of 9 is cut to index 3, a heading with nothing after it, so the search
// turns back to 2. In `aB` the same turn ends where it began, which counts as leading out.
test.each<[string, string, number, Direction, number, number | null]>([
  ['over a heading', 'AbCd', 1, 'down', 1, 3],
  ['not onto the heading at the top', 'Ab', 1, 'up', 1, null],
  ['not onto one at the end', 'aB', 0, 'down', 1, null],
  ['a long step that ends on the last heading goes to the row before', 'abcD', 0, 'down', 9, 2],
])('headings: %s', (_name, letters, from, direction, step, to) => {
  const items = days(letters);
  const shape = { ...rows, count: items.length };
  expect(spotAfter(items, { index: from, target: 1 }, direction, shape, step)?.index ?? null).toBe(to);
});

test('a heading where the focused row stood leaves the focus to the next row', () => {
  expect(keptIndex(days('aBc'), { id: 'gone', index: 1 })).toBe(2);
  expect(keptIndex(days('AB'), { id: null, index: 0 })).toBe(-1);
});
