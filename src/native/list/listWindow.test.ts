/*
 * Checks the two calculations of a list whose lines share one size: how far it must scroll to show
 * a line, and which lines to draw there. Each expected offset follows from `geometry` by hand.
 */
import { expect, test } from 'vitest';
import { linesAround, offsetShowing } from './listWindow';

const geometry = { lineCount: 50_000, lineSize: 50, viewSize: 500, inset: 10, endInset: 10 };

test.each([
  { name: 'the first lines need no scrolling', line: 3, offset: 0, shown: 0 },
  { name: 'a line at the lower edge comes in with its neighbour', line: 9, offset: 0, shown: 70 },
  { name: 'on the way back nothing moves until the upper edge', line: 5, offset: 120, shown: 120 },
  { name: 'a far line', line: 40_000, offset: 0, shown: 1_999_620 },
  { name: 'the last line ends the list', line: 49_999, offset: 0, shown: 2_499_520 },
])('$name', ({ line, offset, shown }) => expect(offsetShowing(line, offset, geometry)).toBe(shown));

// At 1,234,567 the lines from 24,686 up to 24,707 are drawn, 21 of them; without the spare halves
// it is 24,691 up to 24,702, 11 lines, as both edges cut one.
test('only a window of the lines is drawn, wherever it stands', () => {
  for (const offset of [0, 1_234_567, 2_499_520]) {
    const { from, to } = linesAround(offset, geometry);
    expect(to - from).toBeLessThanOrEqual(22);
    expect(from * 50).toBeLessThanOrEqual(offset);
    const inSight = linesAround(offset, geometry, false);
    expect(inSight.to - inSight.from).toBeLessThanOrEqual(11);
  }
});
