import { type RefObject, useEffect, useState } from 'react';
import type { View } from 'react-native';

/** Whether a view has left the screen over its top edge. */
export function useIsScrolledOut(view: RefObject<View | null>): boolean {
  const [isOut, setOut] = useState(false);
  useEffect(() => {
    const watcher = new IntersectionObserver((changes) => {
      const { bottom, height } = changes.at(-1)!.boundingClientRect;
      if (height > 0) setOut(bottom <= 0); // a hidden page keeps its place
    });
    watcher.observe(view.current as unknown as Element);
    return () => watcher.disconnect();
  }, [view]);
  return isOut;
}
