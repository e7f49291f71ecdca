const MARGIN_PX = 24;

/** Only real scroll areas move: browsers would also shift what merely hides its overflow. */
export function scrollIntoSight(element: HTMLElement) {
  for (let area = element.parentElement; area; area = area.parentElement) {
    const { overflowX, overflowY } = getComputedStyle(area);
    const scrolls = (overflow: string) => overflow === 'auto' || overflow === 'scroll';
    if (!scrolls(overflowX) && !scrolls(overflowY)) continue;
    const box = element.getBoundingClientRect();
    const view = area.getBoundingClientRect();
    area.scrollBy({
      left: scrolls(overflowX) ? excess(box.left, box.right, view.left, view.right) : 0,
      top: scrolls(overflowY) ? excess(box.top, box.bottom, view.top, view.bottom) : 0,
      behavior: 'smooth',
    });
  }
}

function excess(start: number, end: number, viewStart: number, viewEnd: number): number {
  if (start < viewStart + MARGIN_PX) return start - viewStart - MARGIN_PX;
  return Math.max(0, Math.min(end - viewEnd + MARGIN_PX, start - viewStart - MARGIN_PX));
}
