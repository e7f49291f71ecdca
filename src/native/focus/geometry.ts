import type { Direction } from './types';

export type Box = { left: number; top: number; right: number; bottom: number };

/** What an arrow leads to: the nearest thing straight ahead, else the nearest that lies ahead at all. */
export function nearest<Thing extends { box: Box }>(
  from: Box,
  things: readonly Thing[],
  direction: Direction,
): Thing | null {
  let best: Thing | null = null;
  let bestRank = [Number.POSITIVE_INFINITY, Number.POSITIVE_INFINITY] as const;
  const start = turned(from, direction);
  for (const thing of things) {
    const box = turned(thing.box, direction);
    const isStraight = box.top < start.bottom && box.bottom > start.top;
    if (!isAhead(start, box, isStraight)) continue;
    const ahead = Math.max(0, box.left - start.right);
    const aside = (box.top + box.bottom - start.top - start.bottom) / 2;
    const rank = [isStraight ? 0 : 1, 13 * ahead ** 2 + aside ** 2] as const;
    if (rank[0] < bestRank[0] || (rank[0] === bestRank[0] && rank[1] < bestRank[1]))
      [best, bestRank] = [thing, rank];
  }
  return best;
}

/** The first in reading order; what overlaps in height stands in one line. */
export function firstOf<Thing extends { box: Box }>(things: readonly Thing[]): Thing | null {
  const isBefore = ({ box: a }: Thing, { box: b }: Thing) => {
    const inOneLine = a.top < b.bottom && b.top < a.bottom;
    return inOneLine ? a.left < b.left : a.top < b.top;
  };
  return things.reduce<Thing | null>(
    (first, thing) => (first && !isBefore(thing, first) ? first : thing),
    null,
  );
}

/** Nearest to a place in any direction. */
export function closest<Thing extends { box: Box }>(from: Box, things: readonly Thing[]): Thing | null {
  const distance = ({ box }: Thing) =>
    Math.hypot(box.left + box.right - from.left - from.right, box.top + box.bottom - from.top - from.bottom);
  return things.reduce<Thing | null>(
    (best, thing) => (best && distance(best) <= distance(thing) ? best : thing),
    null,
  );
}

/** Turns the picture so that the direction always points right. */
function turned({ left, top, right, bottom }: Box, direction: Direction): Box {
  switch (direction) {
    case 'right':
      return { left, top, right, bottom };
    case 'left':
      return { left: -right, top, right: -left, bottom };
    case 'down':
      return { left: top, top: left, right: bottom, bottom: right };
    case 'up':
      return { left: -bottom, top: left, right: -top, bottom: right };
  }
}

/**
 * Boxes may overlap, as a grown card does with its neighbours. What lies aside has to begin clearly later,
 * or Down would lead to a slightly taller neighbour in the same row.
 */
function isAhead(from: Box, to: Box, isStraight: boolean): boolean {
  const start = isStraight ? from.left : from.left + (from.right - from.left) / 4;
  return to.left > start && to.right > from.right;
}
