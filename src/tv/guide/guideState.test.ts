/*
 * Drives the guide's store through its exported actions, without drawing anything, and reads back
 * the cursor, the timeline's offset and the floor of the view. The store is one object for the
 * whole module, so the tests begin with openGuide or showDay, which replace all of its state.
 * Times go in as local dates and come out as local clock text, so both ends agree on the time
 * zone.
 */
import { expect, test } from 'vitest';
import type { ChannelDto } from '@/api/contracts/catalog';
import { buildCells } from './cells';
import { enterRow, followClock, moveInRow, openGuide, resumeGuide, showDay, useGuide } from './guideState';
import { TIMELINE_WIDTH } from './timeline';

const [first, second] = ['a', 'b'].map((id) => ({ id }) as ChannelDto) as [ChannelDto, ChannelDto];
const at = (day: number, hour: number, minute = 0) => new Date(2026, 2, day, hour, minute).getTime();

/** Half-hours all day. */
const cells = () => {
  const { view } = useGuide.getState();
  const entries = Array.from({ length: 48 }, (_, i) => {
    const [start, stop] = [i, i + 1].map((n) => new Date(view.day.startMs + n * 1_800_000).toISOString());
    return { channelExtId: 'a', title: `${i}`, description: null, start: start!, stop: stop! };
  });
  return buildCells(entries, view);
};

const press = (channel: ChannelDto, by: 1 | -1) => moveInRow(channel, cells(), by, true);
const cursor = () => {
  const { channel, isInTime, ms } = useGuide.getState().cursor;
  // Cut to the minute, not rounded: a cursor on the last millisecond before 20:30 reads 20:29.
  const time = new Date(ms).toTimeString().slice(0, 5);
  return `${channel?.id ?? 'nowhere'}${isInTime ? ` at ${time}` : ` with ${time} in mind`}`;
};

test('the guide opens on what is on now, and another row remembers the time', () => {
  openGuide(at(10, 20, 7));
  expect(useGuide.getState().timeline.offset).toBe((20 * 60 + 7) * 5);
  enterRow(first);
  expect(cursor()).toBe('a at 20:07');
  press(first, 1);
  press(first, 1);
  enterRow(second);
  expect(cursor()).toBe('b with 21:00 in mind');
  press(second, 1);
  expect(cursor()).toBe('b at 21:00');
  // Two steps back enter the cells before 21:00 at their last millisecond, 20:59 and then 20:29.
  // The third finds no earlier cell and goes to the channel, where further presses change nothing.
  for (let i = 0; i < 5; i++) press(second, -1);
  expect(cursor()).toBe('b with 20:29 in mind');
});

test('each step brings the next cell to the same place, until the day ends', () => {
  openGuide(at(10, 12));
  showDay(1, at(10, 12));
  enterRow(first);
  const lefts = Array.from({ length: 49 }, () => {
    press(first, 1);
    const { cursor, timeline, view } = useGuide.getState();
    return Math.round(((cursor.ms - view.day.startMs) / 60_000) * 5 - timeline.offset);
  });
  const anchor = Math.round(0.22 * TIMELINE_WIDTH);
  // The first press enters the cell at midnight. The second stands at 150 px, one cell on, because
  // the timeline can't move to before the floor.
  expect(lefts.slice(0, 2)).toEqual([0, 150]);
  expect(new Set(lefts.slice(2, 40))).toEqual(new Set([anchor]));
  // The 49th press finds no cell after the last and changes nothing, so the last half-hour stays
  // against the right edge.
  expect(lefts.at(-1)).toBe(TIMELINE_WIDTH - 150);
});

test('today goes on from now when the user is back, and is another day after midnight', () => {
  openGuide(at(10, 20));
  enterRow(first);
  resumeGuide(at(10, 21, 10));
  expect(useGuide.getState().view.floorMs).toBe(at(10, 21, 10));
  expect(cursor()).toBe('nowhere with 21:10 in mind');
  // One minute within the same day moves nothing; the two minutes across midnight below begin a
  // new day.
  followClock(at(10, 23, 58), at(10, 23, 59));
  expect(useGuide.getState().view.floorMs).toBe(at(10, 21, 10));
  followClock(at(10, 23, 59), at(11, 0, 1));
  expect(useGuide.getState().view.floorMs).toBe(at(11, 0, 1));
  enterRow(second);
  followClock(at(11, 0, 1), at(11, 18)); // after standby
  expect(useGuide.getState().view.floorMs).toBe(at(11, 18));
  expect(cursor()).toBe('b with 18:00 in mind');
});

test('another day stays where it is while something lies over the guide', () => {
  showDay(1, at(10, 20));
  enterRow(first);
  press(first, 1);
  resumeGuide(at(10, 21));
  expect(cursor()).toBe('a at 00:00');
});
