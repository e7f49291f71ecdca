import { useCallback, useLayoutEffect, useRef } from 'react';

/** Always the same function, which does what the newest one does: rows in `memo` needn't be drawn anew for it. */
export function useSteady<Args extends unknown[]>(act: (...args: Args) => void): (...args: Args) => void {
  const newest = useRef(act);
  useLayoutEffect(() => {
    newest.current = act;
  });
  return useCallback((...args) => newest.current(...args), []);
}
