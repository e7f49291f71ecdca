import { useState } from 'react';
import { deviceKind } from '@/native/device';
import { tabMemory } from '@/native/tabMemory';

const KEY = `tesk.firstRun.step.${deviceKind}`;

/**
 * The way through the first run, step by step. `isReturn` tells that the user has been at this one before. Phones
 * forget a page while somebody looks for their code in another app, so it goes on where it was.
 */
export function useSteps() {
  const [{ index, isReturn }, setPlace] = useState(() => {
    const first = Number(tabMemory.get(KEY) ?? 0);
    return { index: first, furthest: first, isReturn: false };
  });
  const goTo = (next: number) =>
    // A step may hear late that it is done, when the user has gone elsewhere.
    setPlace((now) => {
      if (now.index !== index) return now;
      tabMemory.set(KEY, `${next}`);
      return { index: next, furthest: Math.max(now.furthest, next), isReturn: next <= now.furthest };
    });
  return {
    index,
    isReturn,
    next: () => goTo(index + 1),
    /** False on the first one, from where Back leads out. */
    back: () => {
      if (index > 0) goTo(index - 1);
      return index > 0;
    },
  };
}
