/*
 * Checks how programmes become cells, with holes, overlaps, cuts at the day's ends and a day that
 * is partly over, and how a time finds its cell. Spans are written as short texts, and the results
 * are compared as texts with their place and width, at 5 px a minute. Everything hangs on one
 * fixed day in local time, so it does not matter when the tests run.
 */
import { expect, test } from 'vitest';
import type { EpgEntryDto } from '@/api/contracts/guide';
import { dayBounds } from '@/data/guide/days';
import { buildCells, cellIndexAt } from './cells';
import { dayViewOf, TIMELINE_WIDTH } from './timeline';

/**
 * Months count from 0, so this is in March.
 */
const NOON = new Date(2026, 2, 10, 12).getTime();

/** Like "10:00"; "-1" before it is the day before. */
const at = (text: string) => {
  const [, daysBack = '', hours, minutes] = /^(-1 )?(\d+):(\d+)$/.exec(text)!;
  // An hour of 24 rolls over to midnight of the next day, which lets "24:00" stand for the end of
  // the day.
  return new Date(2026, 2, daysBack ? 9 : 10, Number(hours), Number(minutes)).getTime();
};

/**
 * The span doubles as the title, so an expected text tells which programme a cell came from.
 */
const programme = (span: string): EpgEntryDto => {
  const [start, stop] = span.split(' to ').map((time) => new Date(at(time)).toISOString());
  return { channelExtId: '1', title: span, description: null, start: start!, stop: stop! };
};

/**
 * Without a time the same day is seen as if it were tomorrow, so it begins at 0 px and nothing is
 * cut off as past.
 */
const viewAt = (now: string | null) =>
  now ? dayViewOf(0, dayBounds(0, NOON), at(now)) : dayViewOf(1, dayBounds(0, NOON), NOON);

const cellsAt = (now: string | null, spans: readonly string[]) =>
  buildCells(spans.map(programme), viewAt(now)).map(
    ({ programme, left, width }) => `${programme?.title ?? 'nothing'} at ${left}, ${width} px`,
  );

// 10:58 is minute 658, hence 3290 px. The 2 minutes after it are below the 5 that make a hole,
// while 12:00 to 12:05 just reaches them, and its 25 px are widened to 34. In the third case 1:10
// to 1:20 vanishes under what began earlier, and 5:00 to 4:00 is dropped for ending before it
// starts. 19:42 is 5910 px; a programme until 19:45 would have only 15 px left there and gives way
// to the next.
test.each([
  { name: 'a day without programmes', now: null, spans: [], cells: ['nothing at 0, 7200 px'] },
  {
    name: 'a short hole stays open, a longer one is filled',
    now: null,
    spans: ['0:00 to 10:58', '11:00 to 12:00', '12:05 to 24:00'],
    cells: [
      '0:00 to 10:58 at 0, 3290 px',
      '11:00 to 12:00 at 3300, 300 px',
      'nothing at 3600, 34 px',
      '12:05 to 24:00 at 3625, 3575 px',
    ],
  },
  {
    name: 'cut to the day and to what comes before, in whatever order they are told',
    now: null,
    spans: ['2:00 to 24:00', '-1 23:30 to 1:00', '0:30 to 2:00', '1:10 to 1:20', '5:00 to 4:00'],
    cells: ['-1 23:30 to 1:00 at 0, 300 px', '0:30 to 2:00 at 300, 300 px', '2:00 to 24:00 at 600, 6600 px'],
  },
  {
    name: 'today begins now, within what is on',
    now: '19:42',
    spans: ['0:00 to 19:00', '19:00 to 20:30', '20:30 to 24:00'],
    cells: ['19:00 to 20:30 at 5910, 240 px', '20:30 to 24:00 at 6150, 1050 px'],
  },
  {
    name: 'what is over in a moment is left out',
    now: '19:42',
    spans: ['19:00 to 19:45', '19:45 to 24:00'],
    cells: ['19:45 to 24:00 at 5925, 1275 px'],
  },
])('$name', ({ now, spans, cells }) => {
  expect(cellsAt(now, spans)).toEqual(cells);
});

// At 23:30 less than a screen of the day is left, so the view begins one timeline's width before
// midnight instead of at the current time.
test('late in the evening the end of the day fills the timeline', () => {
  const left = 7200 - TIMELINE_WIDTH;
  expect(cellsAt('23:30', ['0:00 to 21:00', '21:00 to 24:00'])).toEqual([
    `21:00 to 24:00 at ${left}, ${TIMELINE_WIDTH} px`,
  ]);
});

test('a time leads to its cell, from a hole to the next one, and from beyond to the last', () => {
  const cells = buildCells(
    ['0:00 to 10:58', '11:00 to 12:00', '12:00 to 24:00'].map(programme),
    viewAt(null),
  );
  // 10:59 lies in the open gap and goes to the cell after it. The end of a cell no longer belongs
  // to it, so 24:00 matches none and falls back to the last.
  expect(['9:00', '10:59', '11:00', '24:00'].map((time) => cellIndexAt(cells, at(time)))).toEqual([
    0, 1, 1, 2,
  ]);
});
