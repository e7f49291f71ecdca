/*
 * Dispatches both clicks inside the page, so that no round trip to the test delays the second.
 */
import type { Locator } from '@playwright/test';

/** The second time as soon as something else lies there. */
export const tapTwice = (target: Locator) =>
  target.evaluate(async (element) => {
    // Measured once: both taps hit the same point, even if the target has moved or gone by then.
    const { x, y, width, height } = element.getBoundingClientRect();
    const hit = () => document.elementFromPoint(x + width / 2, y + height / 2)!;
    const nextFrame = () => new Promise(requestAnimationFrame);
    const tap = () => hit().dispatchEvent(new MouseEvent('click', { bubbles: true }));
    tap();
    while (element.contains(hit())) await nextFrame();
    tap();
    await nextFrame();
    await nextFrame();
  });
