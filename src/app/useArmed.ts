import { type RefObject, useEffect, useRef } from 'react';

const ARM_MS = 300;

/**
 * False in the first moment of what has opened: what opened it may be pressed twice by mistake. So it is again when
 * `state` changes, for what takes another's place under the focus.
 */
export function useArmed(state?: unknown): Readonly<RefObject<boolean>> {
  const isArmed = useRef(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another state begins anew
  useEffect(() => {
    isArmed.current = false;
    const timer = setTimeout(() => {
      isArmed.current = true;
    }, ARM_MS);
    return () => clearTimeout(timer);
  }, [state]);
  return isArmed;
}
