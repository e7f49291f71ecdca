import { type Ref, useEffect } from 'react';

/** Hands out a component's handle as `useImperativeHandle` does, but it stays while the page is frozen. */
export function useKeptHandle<Handle>(ref: Ref<Handle> | undefined, handle: Handle) {
  useEffect(() => {
    if (!ref) return;
    const set = (value: Handle | null) => {
      if (typeof ref === 'function') ref(value);
      else ref.current = value;
    };
    set(handle);
    return () => set(null);
  }, [ref, handle]);
}
