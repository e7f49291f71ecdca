export type ScrollItem = {
  id: string;
  /** Takes a line for itself. */
  isHeading?: boolean;
};

/** Where each item begins along the axis that scrolls, px, and in which column. One more start tells the end. */
export type ScrollLayout = { starts: Float64Array; columnOf: Uint8Array };

/** `sizeOf` tells px along the axis that scrolls; a line is as large as the largest item in it. */
export function layOut<Item extends ScrollItem>(
  items: readonly Item[],
  sizeOf: (item: Item) => number,
  columns: number,
  begin: number,
): ScrollLayout {
  const starts = new Float64Array(items.length + 1);
  const columnOf = new Uint8Array(items.length);
  let start = begin;
  let lineSize = 0;
  let column = 0;
  for (const [i, item] of items.entries()) {
    if (column === columns || (item.isHeading && column > 0)) {
      start += lineSize;
      lineSize = 0;
      column = 0;
    }
    starts[i] = start;
    columnOf[i] = column;
    lineSize = Math.max(lineSize, sizeOf(item));
    column = item.isHeading ? columns : column + 1;
  }
  starts[items.length] = start + lineSize;
  return { starts, columnOf };
}

/** The first item that begins after an offset. */
export function firstAfter(starts: Float64Array, offset: number): number {
  let low = 0;
  let high = starts.length - 1;
  while (low < high) {
    const middle = (low + high) >> 1;
    if (starts[middle]! > offset) high = middle;
    else low = middle + 1;
  }
  return low;
}

/** The first item of the line at an offset. */
export function lineAt(starts: Float64Array, offset: number): number {
  const start = starts[Math.max(0, firstAfter(starts, offset) - 1)]!;
  return firstAfter(starts, start - 0.5);
}

/**
 * Where to stop drawing for all up to an offset to be there. The line behind comes item by item while the one
 * at the offset passes: a whole line at once would cost a fling a frame.
 */
export function drawnUntil(starts: Float64Array, offset: number): number {
  const next = firstAfter(starts, offset);
  if (next === 0 || next === starts.length - 1) return next;
  const passed = (offset - starts[next - 1]!) / (starts[next]! - starts[next - 1]!);
  return next + Math.floor(passed * (firstAfter(starts, starts[next]!) - next));
}

/** An item and where it stood, to find it again in a list that has changed. */
export type Mark = { id: string; index: number; start: number };

/** -1 when it is gone. */
export const indexOfMark = (items: readonly ScrollItem[], { id, index }: Mark): number =>
  items[index]?.id === id ? index : items.findIndex((item) => item.id === id);
