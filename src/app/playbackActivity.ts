let running = 0;
let waiting: (() => void)[] = [];

/**
 * Held by a player while it is open, and by a form that would be lost; background work that would disturb them waits.
 * Returns its end.
 */
export function beginPlaybackActivity(): () => void {
  let ended = false;
  running += 1;
  return () => {
    if (!ended) running -= 1;
    ended = true;
    if (running > 0) return;
    for (const release of waiting) release();
    waiting = [];
  };
}

export const isPlaybackActive = () => running > 0;

/** At once where nothing plays. */
export const waitForPlaybackEnd = () =>
  new Promise<void>((resolve) => void (running > 0 ? waiting.push(resolve) : resolve()));
