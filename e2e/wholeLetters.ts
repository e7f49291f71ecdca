import { expect, type Locator } from '@playwright/test';
import { placeOf } from './placeOf';

/** Nothing of its letters is cut off below: with room for them it looks the same. */
export async function expectWholeLetters(text: Locator) {
  const { x, y, width, height } = await placeOf(text);
  const clip = { x, y, width, height: height + 8 };
  const shown = () => text.page().screenshot({ animations: 'disabled', clip });
  const cut = await shown();
  await text.evaluate((element) => {
    for (const it of [element, element.parentElement!]) it.style.overflow = 'visible';
  });
  expect((await shown()).equals(cut)).toBe(true);
}
