/*
 * Feeds one track three times and reads it in between, covering merged duplicates, the exclusive
 * end and the dropping.
 */
import { expect, test } from 'vitest';
import { createCueLists } from './cueLists';

test('texts show once, two at a time if need be, and old ones of a channel are dropped', () => {
  const lists = createCueLists();
  const [over, beside] = [
    { startSec: 3, endSec: 6, text: 'Over the border' },
    { startSec: 5, endSec: 7, text: 'Beside it' },
  ];
  lists.add(1, [over], 0);
  lists.add(1, [over, beside], 2);
  expect(lists.linesAt(1, 5)).toEqual(['Over the border', 'Beside it']);
  expect(lists.linesAt(1, 6)).toEqual(['Beside it']);
  // Adding nothing still prunes: 6 isn't above 6.5, so both copies of the first text go.
  lists.add(1, [], 6.5);
  expect([lists.linesAt(1, 4), lists.linesAt(1, 6)]).toEqual([[], ['Beside it']]);
});
