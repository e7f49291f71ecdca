import { useEffect, useRef, useState } from 'react';
import { createTimer } from '@/app/timer';

/** Nobody presses a key again so soon; a held one repeats faster. */
const RUN_MS = 100;

/** Whether the focus moves in quick succession, and what tells it of each move. */
export function useRunningPast(): [boolean, () => void] {
  const [isRunning, setRunning] = useState(false);
  const lastMoveAt = useRef(Number.NEGATIVE_INFINITY);
  const rest = useRef(createTimer()).current;
  useEffect(() => rest.stop, [rest]);
  const noteMove = () => {
    const now = Date.now();
    if (now - lastMoveAt.current < RUN_MS) setRunning(true);
    lastMoveAt.current = now;
    rest.start(RUN_MS, () => setRunning(false));
  };
  return [isRunning, noteMove];
}
