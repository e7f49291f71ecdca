import type { Direction } from '../focus/types';

/** Items in lines of `columns` cells; the lines follow each other along the axis that scrolls. */
export type ListShape = { count: number; columns: number; horizontal: boolean };

export type ListItem = {
  id: string;
  /** Passed over, like the day above its entries. */
  isHeading?: boolean;
  /** How many things in it can have the focus, side by side; 1 unless it says more. */
  targets?: number;
};

/** Which item the list's own focus is on. The id counts; the index finds a neighbour once it is gone. */
export type ListFocus = { id: string | null; index: number };

export type Spot = { index: number; target: number };

/** Where an arrow leads, or null when it leads out. `step` lines at a time while the key is held. */
export function indexAfter(index: number, direction: Direction, shape: ListShape, step = 1): number | null {
  const { count, columns, horizontal } = shape;
  const forward = direction === 'down' || direction === 'right';
  const alongAxis = horizontal === (direction === 'left' || direction === 'right');
  const column = index % columns;
  if (!alongAxis) {
    const next = index + (forward ? 1 : -1);
    const staysInLine = forward ? column < columns - 1 && next < count : column > 0;
    return staysInLine ? next : null;
  }
  const line = Math.floor(index / columns);
  const lastLine = Math.floor((count - 1) / columns);
  if (line === (forward ? lastLine : 0)) return null;
  const nextLine = Math.min(lastLine, Math.max(0, line + (forward ? step : -step)));
  return Math.min(count - 1, nextLine * columns + column);
}

/** Where an arrow leads among rows with headings and several targets, or null when it leads out. */
export function spotAfter(
  items: readonly ListItem[],
  { index, target }: Spot,
  direction: Direction,
  shape: ListShape,
  step = 1,
): Spot | null {
  const by = direction === 'down' || direction === 'right' ? 1 : -1;
  const isAcross = shape.horizontal === (direction === 'up' || direction === 'down');
  if (isAcross && target + by >= 0 && target + by <= lastTarget(items[index]))
    return { index, target: target + by };
  const aimed = indexAfter(index, direction, shape, step);
  if (aimed === null) return null;
  const next = openIndex(items, aimed, by);
  if (next === null || next === index) return null;
  return { index: next, target: Math.min(target, lastTarget(items[next])) };
}

export const lastTarget = (item: ListItem | undefined) => (item?.targets ?? 1) - 1;

/** The item itself or the next one that is no heading; at the end of the list the one before. */
function openIndex(items: readonly ListItem[], from: number, by: 1 | -1): number | null {
  const isOpen = (index: number) => items[index] && !items[index].isHeading;
  for (const way of [by, -by])
    for (let index = from; items[index]; index += way) if (isOpen(index)) return index;
  return null;
}

/** The same item in a new list, else what stands in its place. -1 when nothing can have the focus. */
export function keptIndex(items: readonly ListItem[], { id, index }: ListFocus): number {
  const place = Math.min(index, items.length - 1);
  if (id !== null && items[place]?.id !== id) {
    const moved = items.findIndex((item) => item.id === id);
    if (moved >= 0) return moved;
  }
  return openIndex(items, place, 1) ?? -1;
}

const LONG_LIST = 100;
const REPEATS_PER_LEVEL = 12;
const MAX_STEP = 64;

/** A held arrow covers a long list in seconds; in a short one it would only overshoot. */
export function heldStep(repeats: number, { count, columns }: ListShape): number {
  if (count / columns < LONG_LIST) return 1;
  return Math.min(MAX_STEP, 2 ** Math.floor(repeats / REPEATS_PER_LEVEL));
}
