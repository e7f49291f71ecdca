import { type RefObject, useEffect, useRef } from 'react';

const ARM_MS = 300;

/** False in the first moment of what has opened: what opened it may be pressed twice by mistake. */
export function useArmed(): Readonly<RefObject<boolean>> {
  const isArmed = useRef(false);
  useEffect(() => {
    const timer = setTimeout(() => {
      isArmed.current = true;
    }, ARM_MS);
    return () => clearTimeout(timer);
  }, []);
  return isArmed;
}
