/** How long the remote has to rest before heavy background work may go on. */
export const WORK_IDLE_MS = 900;

let lastKeyAt = Number.NEGATIVE_INFINITY;
let timer: ReturnType<typeof setTimeout> | undefined;
let waiting: (() => void)[] = [];

/** Told of every key on the remote. A phone reports none, so there the gate stands open. */
export function noteInteraction() {
  lastKeyAt = Date.now();
  if (waiting.length > 0) armTimer();
}

export const isWorkIdle = () => remainingMs() === 0;

/** Background work shares the thread with focus moves, so it asks here before each heavy step. */
export function waitForWorkIdle(): Promise<void> {
  if (isWorkIdle()) return Promise.resolve();
  return new Promise((resolve) => {
    waiting.push(resolve);
    armTimer();
  });
}

function remainingMs(): number {
  const restedMs = Date.now() - lastKeyAt;
  // Negative once a television has learnt the right time and set its clock back.
  return restedMs < 0 ? 0 : Math.max(0, WORK_IDLE_MS - restedMs);
}

function armTimer() {
  clearTimeout(timer);
  timer = setTimeout(() => {
    if (!isWorkIdle()) return armTimer();
    const released = waiting;
    waiting = [];
    for (const release of released) release();
  }, remainingMs());
}
