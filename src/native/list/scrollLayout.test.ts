/*
 * Checks the layout of items of different sizes and the searches that run on its `starts`.
 * `layOut` makes the sorted starts, whose extra last entry is the end of the list, and the
 * searches turn an offset into an index there.
 */
import { expect, test } from 'vitest';
import { drawnUntil, firstAfter, indexOfMark, layOut, lineAt } from './scrollLayout';

const row = (id: string, size = 10) => ({ id, size });
const heading = (id: string) => ({ id, size: 4, isHeading: true });
const sizeOf = ({ size }: { size: number }) => size;

// With a heading, a row, a heading and two rows in two columns, the second heading ends the
// half-filled line at 14 and takes 4 px, so the last two rows share 18 and the list ends at 28.
test.each([
  {
    name: 'rows',
    items: [row('a'), row('b', 20), row('c')],
    columns: 1,
    starts: [0, 10, 30, 40],
    at: [0, 0, 0],
  },
  {
    name: 'lines as high as their largest',
    items: [row('a'), row('b', 30), row('c')],
    columns: 2,
    starts: [0, 0, 30, 40],
    at: [0, 1, 0],
  },
  {
    name: 'headings between',
    items: [heading('x'), row('a'), heading('y'), row('b'), row('c')],
    columns: 2,
    starts: [0, 4, 14, 18, 18, 28],
    at: [0, 0, 0, 0, 1],
  },
  { name: 'nothing', items: [], columns: 3, starts: [0], at: [] },
])('lays out $name', ({ items, columns, starts, at }) => {
  const layout = layOut(items, sizeOf, columns, 0);
  expect([...layout.starts]).toEqual(starts);
  expect([...layout.columnOf]).toEqual(at);
});

test('finds the line at an offset, whole', () => {
  const { starts } = layOut(
    ['a', 'b', 'c', 'd', 'e'].map((id) => row(id)),
    sizeOf,
    2,
    100,
  );
  // The starts are 100, 100, 110, 110, 120 and the end 130. At 110 the first later start is item
  // 4, and its line begins at item 2.
  const found = [0, 99, 100, 109, 110, 125, 500].map((offset) => [
    lineAt(starts, offset),
    firstAfter(starts, offset),
  ]);
  expect(found).toEqual([
    [0, 0],
    [0, 0],
    [0, 2],
    [0, 2],
    [2, 4],
    [4, 5],
    [4, 5],
  ]);
});

test('draws the line behind an offset item by item', () => {
  const { starts } = layOut(
    Array.from('abcdefgh', (id) => row(id)),
    sizeOf,
    3,
    100,
  );
  // At 104 the first line has passed by 0.4, and 0.4 of the next three items is 1.2, so one more
  // is drawn: 4.
  expect([0, 100, 103, 104, 107, 110, 114, 115, 120, 129, 500].map((at) => drawnUntil(starts, at))).toEqual([
    0, 3, 3, 4, 5, 6, 6, 7, 8, 8, 8,
  ]);
});

test('finds an item that has moved', () => {
  const items = ['new', 'a', 'b'].map((id) => row(id));
  expect(indexOfMark(items, { id: 'a', index: 0, start: 0 })).toBe(1);
  expect(indexOfMark(items, { id: 'gone', index: 1, start: 10 })).toBe(-1);
});
