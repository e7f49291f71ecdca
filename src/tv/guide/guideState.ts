import { create } from 'zustand';
import type { ChannelDto } from '@/api/contracts/catalog';
import { dayBounds } from '@/data/guide/days';
import { cellIndexAt, type GuideCell } from './cells';
import { type DayView, dayViewOf, offsetShowing, pxOf, TIMELINE_WIDTH } from './timeline';

/** Where the focus is in the grid: on a channel, or on what it shows at a time. */
export type Cursor = {
  channel: ChannelDto | null;
  isInTime: boolean;
  /** Remembered while the focus is on a channel: Right leads back to it. */
  ms: number;
};

type GuideState = {
  view: DayView;
  /** How far the timeline is moved, px. */
  timeline: { offset: number; glides: boolean };
  cursor: Cursor;
  /** A held key runs past several rows at a time: until it rests, they show no more than their names. */
  isRunning: boolean;
};

/** The rows select from it, so that a move draws only what it changes. */
export const useGuide = create<GuideState>(() => beginningOf(0, Date.now()));

function beginningOf(dayOffset: number, now: number): GuideState {
  const view = dayViewOf(dayOffset, dayBounds(dayOffset, now), now);
  const ms = dayOffset === 0 ? now : view.floorMs;
  return {
    view,
    timeline: { offset: offsetShowing(pxOf(ms, view.day), view), glides: false },
    cursor: { channel: null, isInTime: false, ms },
    isRunning: false,
  };
}

/** The guide opens on what its first row shows now. */
export function openGuide(now: number) {
  const beginning = beginningOf(0, now);
  useGuide.setState({ ...beginning, cursor: { ...beginning.cursor, isInTime: true } });
}

export const showDay = (dayOffset: number, now: number) => useGuide.setState(beginningOf(dayOffset, now));

/** The guide shows again after something lay over it: today goes on from now. */
export function resumeGuide(now: number) {
  const { view } = useGuide.getState();
  if (view.offset === 0) showDay(0, now);
  else followMidnight(now);
}

/** The clock stands still in standby, and at no other time for so long. */
const STANDBY_MS = 5 * 60_000;

/** With each tick of the clock: after standby the guide goes on from now, as if it had been left. */
export function followClock(before: number, now: number) {
  const { channel } = useGuide.getState().cursor;
  if (now - before > STANDBY_MS) resumeGuide(now);
  else followMidnight(now);
  // The focus hasn't left its row, which therefore doesn't tell again.
  useGuide.setState(({ cursor }) => ({ cursor: { ...cursor, channel } }));
}

/** Past midnight, today is another day. */
function followMidnight(now: number) {
  const { offset, day } = useGuide.getState().view;
  if (dayBounds(offset, now).startMs !== day.startMs) showDay(offset, now);
}

/** The focus has come to a row: to its channel, unless it was sent to a time in it or comes to the first row. */
export function enterRow(channel: ChannelDto) {
  const { cursor } = useGuide.getState();
  if (cursor.channel?.id === channel.id) return;
  useGuide.setState({ cursor: { ...cursor, channel, isInTime: cursor.isInTime && !cursor.channel } });
}

/** Left and Right in a row. `glides`: the key isn't held. */
export function moveInRow(channel: ChannelDto, cells: readonly GuideCell[], by: 1 | -1, glides: boolean) {
  const { view, cursor, timeline } = useGuide.getState();
  const index = cellIndexAt(cells, cursor.ms);
  const next = cursor.isInTime ? index + by : by > 0 ? index : -1;
  const cell = cells[next];
  if (next < 0) useGuide.setState({ cursor: { ...cursor, channel, isInTime: false } });
  if (!cell) return;
  const ms = Math.min(cell.stopMs - 1, Math.max(cell.startMs, cursor.ms));
  const offset = offsetShowing(cell.width > TIMELINE_WIDTH ? pxOf(ms, view.day) : cell.left, view);
  useGuide.setState({
    cursor: { channel, isInTime: true, ms },
    timeline: offset === timeline.offset ? timeline : { offset, glides },
  });
}

/** A click leads straight to a cell, which is in sight already. */
export const pointAt = (channel: ChannelDto, { startMs }: GuideCell) =>
  useGuide.setState({ cursor: { channel, isInTime: true, ms: startMs } });
