import { createFocusEngine, type TargetNode } from './engine';

/** The one focus of the screen. What has it carries `data-focused`. */
export const focusEngine = createFocusEngine(
  (focused, former) => {
    const element = elements.get(focused!);
    elements.get(former!)?.removeAttribute('data-focused');
    element?.setAttribute('data-focused', '');
    shownOrHidden.disconnect();
    if (!element) return;
    if (!focused?.props.scrollsItself) scrollIntoSight(element);
    shownOrHidden.observe(element);
  },
  (awaited) => shownOrHidden.observe(elements.get(awaited)!),
);

/** The element that draws a target. It stays known while its page is frozen and React has let go of it. */
export const elements = new WeakMap<TargetNode, HTMLElement>();

/** After the changes of this turn are all on the screen, sees to it that something has the focus. */
export function settleSoon() {
  if (isSettling) return;
  isSettling = true;
  queueMicrotask(() => {
    isSettling = false;
    focusEngine.settle();
  });
}

let isSettling = false;

/** An element that gets hidden, by whatever style around it, loses its size; one that shows gets it. */
const shownOrHidden = new ResizeObserver(settleSoon);

const MARGIN_PX = 24;

/** Only real scroll areas move: browsers would also shift what merely hides its overflow. */
function scrollIntoSight(element: HTMLElement) {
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
