import type { Locator } from '@playwright/test';

/** Where something stands once it has come to rest: what appears, scrolls or gets the focus moves for a moment. */
export const placeOf = (locator: Locator) =>
  locator.evaluate(async (element) => {
    const placeNow = () => {
      const { x, y, width, height } = element.getBoundingClientRect();
      return { x, y, width, height };
    };
    let place = placeNow();
    for (let framesAtRest = 0; framesAtRest < 10; framesAtRest++) {
      await new Promise(requestAnimationFrame);
      const now = placeNow();
      if (JSON.stringify(now) !== JSON.stringify(place)) framesAtRest = 0;
      place = now;
    }
    return place;
  });
