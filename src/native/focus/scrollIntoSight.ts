import type { Direction } from './types';

const MARGIN_PX = 24;

/** For a view that comes into sight as a whole when something in it gets the focus, like a rail with its title. */
export const shownWhole = { dataSet: { shownWhole: '' } };

const RAIL_TOP_PX = 16;

/** For a scroll area whose views with `shownWhole` stand at its top, unless they fit below the page's beginning. */
export const railsAtTop = { dataSet: { railsAtTop: '' } };

/** Only real scroll areas move: browsers would also shift what merely hides its overflow. */
export function scrollIntoSight(target: HTMLElement) {
  const element = target.closest('[data-shown-whole]') ?? target;
  for (let area = element.parentElement; area; area = area.parentElement) {
    const { overflowX, overflowY } = getComputedStyle(area);
    const scrolls = (overflow: string) => overflow === 'auto' || overflow === 'scroll';
    if (!scrolls(overflowX) && !scrolls(overflowY)) continue;
    const view = area.getBoundingClientRect();
    const whole = element.getBoundingClientRect();
    const focused = target.getBoundingClientRect();
    // What has the focus counts more than the beginning of something tall.
    const box = focused.bottom - whole.top <= view.height - 2 * MARGIN_PX ? whole : focused;
    const isRail = box === whole && element !== target && area.matches('[data-rails-at-top]');
    area.scrollBy({
      left: scrolls(overflowX) ? excess(box.left, box.right, view.left, view.right) : 0,
      top: isRail
        ? toTop(area, whole, view)
        : scrolls(overflowY)
          ? excess(box.top, box.bottom, view.top, view.bottom)
          : 0,
      behavior: 'smooth',
    });
  }
}

const toTop = ({ scrollTop }: HTMLElement, rail: DOMRect, view: DOMRect) =>
  rail.bottom + scrollTop <= view.bottom - MARGIN_PX ? -scrollTop : rail.top - view.top - RAIL_TOP_PX;

/** Scrolls on within something taller than its area, like a long text. False at its end. */
export function scrollThrough(element: HTMLElement, direction: Direction): boolean {
  if (direction === 'left' || direction === 'right') return false;
  const area = scrollAreaOf(element);
  if (!area) return false;
  const [box, view] = [element.getBoundingClientRect(), area.getBoundingClientRect()];
  if (box.height <= view.height - 2 * MARGIN_PX) return false;
  const hiddenPx = direction === 'down' ? box.bottom - view.bottom : view.top - box.top;
  if (hiddenPx <= MARGIN_PX) return false;
  const by = Math.min(hiddenPx + MARGIN_PX, view.height / 2);
  area.scrollBy({ top: direction === 'down' ? by : -by, behavior: 'smooth' });
  return true;
}

function scrollAreaOf(element: HTMLElement): HTMLElement | null {
  for (let area = element.parentElement; area; area = area.parentElement)
    if (/auto|scroll/.test(getComputedStyle(area).overflowY)) return area;
  return null;
}

function excess(start: number, end: number, viewStart: number, viewEnd: number): number {
  if (start < viewStart + MARGIN_PX) return start - viewStart - MARGIN_PX;
  return Math.max(0, Math.min(end - viewEnd + MARGIN_PX, start - viewStart - MARGIN_PX));
}
