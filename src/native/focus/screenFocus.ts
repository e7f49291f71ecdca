import { createFocusEngine } from './focusEngine';

/** The one focus of the screen. */
export const focusEngine = createFocusEngine();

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

/** Hears when an element gets hidden or shows again, by whatever style around it: its size goes or comes. */
export const shownOrHidden = new ResizeObserver(settleSoon);
