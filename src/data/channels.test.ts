/*
 * Checks against one fixed instant how far a programme has run, and which entries of a list are on
 * air and next. Both tables build their entries from clock times on a single UTC day and hand in
 * the same noon, so neither the machine's clock nor its time zone changes a result.
 */
import { expect, test } from 'vitest';
import type { EpgEntryDto } from '@/api/contracts/guide';
import { programProgress, splitNowNext } from './channels';

const programme = (title: string, from: string, to: string): EpgEntryDto => ({
  channelExtId: '1',
  title,
  description: null,
  start: `2026-03-01T${from}:00Z`,
  stop: `2026-03-01T${to}:00Z`,
});
const NOON = Date.parse('2026-03-01T12:00:00Z');

test.each([
  { name: 'half way', from: '11:00', to: '13:00', progress: 50 },
  { name: 'not begun', from: '12:30', to: '13:00', progress: 0 },
  { name: 'over', from: '10:00', to: '11:00', progress: 100 },
  { name: 'ends before it begins', from: '13:00', to: '11:00', progress: 0 },
  { name: 'no time at all', from: 'xx:xx', to: '13:00', progress: 0 },
])('progress of a programme: $name', ({ from, to, progress }) => {
  // From 10:00 to 11:00, noon gives 120 of 60 minutes, so 200 is cut to 100. A negative or NaN
  // length fails `length > 0` and yields 0.
  expect(programProgress(programme('x', from, to), NOON)).toBe(progress);
});

test.each([
  {
    name: 'unsorted',
    entries: [
      programme('late', '15:00', '16:00'),
      programme('soon', '13:00', '14:00'),
      programme('on', '11:30', '12:30'),
    ],
    now: 'on',
    next: 'soon',
  },
  {
    name: 'one ends and one begins this minute',
    entries: [programme('ended', '11:00', '12:00'), programme('begun', '12:00', '13:00')],
    now: 'begun',
    next: undefined,
  },
  {
    name: 'overlapping: the later in the list',
    entries: [programme('one', '11:00', '13:00'), programme('two', '11:30', '12:30')],
    now: 'two',
    next: undefined,
  },
])('on air and next: $name', ({ entries, now, next }) => {
  const split = splitNowNext(entries, NOON);
  // Nothing found is null in the split; `?.` makes it the undefined of the table.
  expect([split.now?.title, split.next?.title]).toEqual([now, next]);
});
