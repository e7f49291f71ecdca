import { useEffect, useState } from 'react';
import { createTimer } from '@/app/timer';

/** Running through the groups doesn't open each of them. */
const REST_MS = 100;

/** A group that keeps the focus for a moment shows what is in it. `show` has to go on doing the same. */
export function usePreview(show: (id: string) => void) {
  const [preview] = useState(() => {
    const timer = createTimer();
    let waiting: string | null = null;
    return {
      /** Null for one that shows already, or that mustn't by itself. */
      focus(id: string | null) {
        waiting = id;
        // It goes on waiting until the user enters it: its contents may take longer than the next key.
        timer.start(REST_MS, () => waiting !== null && show(waiting));
      },
      /** Gives the one that was waiting. */
      drop() {
        const id = waiting;
        waiting = null;
        timer.stop();
        return id;
      },
    };
  });
  useEffect(() => () => void preview.drop(), [preview]);
  return preview;
}
