import type { Day } from '@/data/guide/days';
import { tvMetrics } from '@/tv/ui/theme';

const PX_PER_MIN = 5;
const MINUTE_MS = 60_000;

export const ROW_HEIGHT = 48;
export const CHANNEL_WIDTH = 150;
export const TIMELINE_WIDTH = tvMetrics.screen.width - 2 * tvMetrics.overscanX - CHANNEL_WIDTH;
const TIMELINE_MS = (TIMELINE_WIDTH / PX_PER_MIN) * MINUTE_MS;

/** What the user goes to comes to stand here, with some of what was before it still in sight. */
const ANCHOR_PX = 0.22 * TIMELINE_WIDTH;

export const SLOT_MS = 30 * MINUTE_MS;
export const SLOT_WIDTH = 30 * PX_PER_MIN;

/** The day that the guide shows, and from when on. */
export type DayView = {
  /** From today: -1 is yesterday. */
  offset: number;
  day: Day;
  /** Nothing before it can be reached. */
  floorMs: number;
};

/** Other days show as a whole, today what is on and what comes; late in the evening the rest fills the screen. */
export function dayViewOf(offset: number, day: Day, now: number): DayView {
  const floorMs = offset === 0 ? Math.min(now, day.endMs - TIMELINE_MS) : day.startMs;
  return { offset, day, floorMs };
}

export const pxOf = (ms: number, { startMs }: Day) => ((ms - startMs) / MINUTE_MS) * PX_PER_MIN;

/** How far the timeline has to be moved so that a place in the day is in sight. */
export function offsetShowing(px: number, { day, floorMs }: DayView): number {
  const last = pxOf(day.endMs, day) - TIMELINE_WIDTH;
  return Math.min(last, Math.max(px - ANCHOR_PX, pxOf(floorMs, day)));
}
