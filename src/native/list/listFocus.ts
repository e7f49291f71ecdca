import type { Direction } from '../focus/types';

/** Items in lines of `columns` cells; the lines follow each other along the axis that scrolls. */
export type ListShape = { count: number; columns: number; horizontal: boolean };

/** Which item the list's own focus is on. The id counts; the index finds a neighbour once it is gone. */
export type ListFocus = { id: string | null; index: number };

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

/** The same item in a new list, else what stands in its place. -1 in an empty list. */
export function keptIndex(items: readonly { id: string }[], { id, index }: ListFocus): number {
  if (id === null || items[index]?.id === id) return Math.min(index, items.length - 1);
  const moved = items.findIndex((item) => item.id === id);
  return moved >= 0 ? moved : Math.min(index, items.length - 1);
}

const LONG_LIST = 100;
const REPEATS_PER_LEVEL = 12;
const MAX_STEP = 64;

/** A held arrow covers a long list in seconds; in a short one it would only overshoot. */
export function heldStep(repeats: number, { count, columns }: ListShape): number {
  if (count / columns < LONG_LIST) return 1;
  return Math.min(MAX_STEP, 2 ** Math.floor(repeats / REPEATS_PER_LEVEL));
}
