/** Runs work after the frame that shows what was changed just now. Returns what cancels it. */
export function onNextFrame(work: () => void): () => void {
  const frame = requestAnimationFrame(work);
  return () => cancelAnimationFrame(frame);
}

/** Until no transition is under way. What moves for ever, like a pulse, doesn't count. */
export async function afterInteractions(): Promise<void> {
  for (;;) {
    const moving = document.getAnimations().filter(isPassing);
    if (moving.length === 0) return;
    await Promise.allSettled(moving.map((animation) => animation.finished));
  }
}

const isPassing = (animation: Animation) =>
  animation.playState === 'running' &&
  animation.effect?.getComputedTiming().iterations !== Number.POSITIVE_INFINITY;
