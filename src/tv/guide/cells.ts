import type { EpgEntryDto } from '@/api/contracts/guide';
import { type DayView, pxOf, TIMELINE_WIDTH } from './timeline';

export type GuideCell = {
  /** Null where nothing is known. */
  programme: EpgEntryDto | null;
  /** Cut to the day, and to the end of the one before. */
  startMs: number;
  stopMs: number;
  /** In px of the day. */
  left: number;
  width: number;
};

const MIN_HOLE_MS = 300_000;
const MIN_WIDTH = 34;

/** Fills the day with a channel's programmes, which may overlap, repeat or make no sense. */
export function buildCells(entries: readonly EpgEntryDto[], view: DayView): GuideCell[] {
  const { day, floorMs } = view;
  const programmes = entries
    .map((entry) => ({ programme: entry, start: Date.parse(entry.start), stop: Date.parse(entry.stop) }))
    .filter(({ start, stop }) => stop > start && stop > day.startMs && start < day.endMs)
    .sort((a, b) => a.start - b.start);
  const spans: Pick<GuideCell, 'programme' | 'startMs' | 'stopMs'>[] = [];
  let end = day.startMs;
  const fillUntil = (ms: number) => {
    if (ms - end >= MIN_HOLE_MS) spans.push({ programme: null, startMs: end, stopMs: ms });
  };
  for (const { programme, start, stop } of programmes) {
    const startMs = Math.max(start, end);
    const stopMs = Math.min(stop, day.endMs);
    if (stopMs <= startMs) continue;
    fillUntil(startMs);
    spans.push({ programme, startMs, stopMs });
    end = stopMs;
  }
  fillUntil(day.endMs);

  const cells = spans
    .filter(({ stopMs }) => stopMs > floorMs)
    .map((span) => {
      const left = pxOf(Math.max(span.startMs, floorMs), day);
      return { ...span, left, width: Math.max(MIN_WIDTH, pxOf(span.stopMs, day) - left) };
    });
  const [first, second] = cells;
  const isNearlyOver = first && first.startMs < floorMs && pxOf(first.stopMs, day) - first.left < MIN_WIDTH;
  return isNearlyOver && second ? cells.slice(1) : cells;
}

/** The same, worked out once for an answer and a view of the day. */
export function cellsOf(entries: readonly EpgEntryDto[], view: DayView): readonly GuideCell[] {
  const known = built.get(entries);
  if (known?.view === view) return known.cells;
  const cells = buildCells(entries, view);
  built.set(entries, { view, cells });
  return cells;
}

const built = new WeakMap<readonly EpgEntryDto[], { view: DayView; cells: readonly GuideCell[] }>();

/** The cell at a time, else the next one, else the last. */
export function cellIndexAt(cells: readonly GuideCell[], ms: number): number {
  const index = cells.findIndex(({ stopMs }) => ms < stopMs);
  return index < 0 ? cells.length - 1 : index;
}

/** The timeline can move this far before other cells are drawn. */
const BUCKET_PX = 300;

export const bucketOf = (offsetPx: number) => Math.floor(offsetPx / BUCKET_PX);

/** What has to be drawn while the timeline is in a bucket: what is in sight, and what a move can bring. */
export function cellsAround(cells: readonly GuideCell[], bucket: number): readonly GuideCell[] {
  const from = (bucket - 2) * BUCKET_PX;
  const to = (bucket + 3) * BUCKET_PX + TIMELINE_WIDTH;
  return cells.filter(({ left, width }) => left + width > from && left < to);
}
