import { useState } from 'react';

/** The way through the first run, step by step. `isReturn` tells that the user came back to this one. */
export function useSteps() {
  const [{ index, isReturn }, setPlace] = useState({ index: 0, isReturn: false });
  return {
    index,
    isReturn,
    // A step may hear late that it is done, when the user has gone elsewhere.
    next: () => setPlace((now) => (now.index === index ? { index: index + 1, isReturn: false } : now)),
    /** False on the first one, from where Back leads out. */
    back: () => {
      if (index > 0) setPlace({ index: index - 1, isReturn: true });
      return index > 0;
    },
  };
}
