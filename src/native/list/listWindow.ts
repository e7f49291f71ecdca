/** All in px along the axis that scrolls. */
export type ListGeometry = {
  lineCount: number;
  lineSize: number;
  viewSize: number;
  /** Room before the first line, and after the last. */
  inset: number;
  endInset: number;
};

/** How far the list has to be scrolled so that a line and its neighbours are in sight. */
export function offsetShowing(line: number, offset: number, geometry: ListGeometry): number {
  const { lineSize, viewSize, inset, endInset } = geometry;
  const neighbours = viewSize >= 3 * lineSize ? lineSize : 0;
  const start = inset + line * lineSize;
  const lowest = start + lineSize + neighbours + endInset - viewSize;
  const highest = start - neighbours - inset;
  return clampOffset(Math.min(Math.max(offset, lowest), highest), geometry);
}

export function clampOffset(offset: number, geometry: ListGeometry): number {
  const { lineCount, lineSize, viewSize, inset, endInset } = geometry;
  const most = inset + lineCount * lineSize + endInset - viewSize;
  return Math.max(0, Math.min(offset, most));
}

/** The lines to draw: those in sight, and half a view on both sides for the glide between two offsets. */
export function linesAround(
  offset: number,
  { lineCount, lineSize, viewSize, inset }: ListGeometry,
  drawsMore = true,
): { from: number; to: number } {
  const spare = drawsMore ? viewSize / 2 : 0;
  return {
    from: Math.max(0, Math.floor((offset - inset - spare) / lineSize)),
    to: Math.min(lineCount, Math.ceil((offset - inset + viewSize + spare) / lineSize)),
  };
}
