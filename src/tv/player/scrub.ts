const STEPS_SEC = [10, 30, 60, 120, 300];
const PRESSES_PER_STEP = 4;
const RUN_GAP_MS = 400;

export type ScrubRun = { presses: number; lastAt: number };

export const NEW_RUN: ScrubRun = { presses: 0, lastAt: Number.NEGATIVE_INFINITY };

/** Presses in quick succession make one run, and a long run takes longer steps. */
export function press(run: ScrubRun, now: number): { run: ScrubRun; stepSec: number } {
  const presses = now - run.lastAt <= RUN_GAP_MS ? run.presses + 1 : 1;
  const level = Math.min(Math.floor((presses - 1) / PRESSES_PER_STEP), STEPS_SEC.length - 1);
  return { run: { presses, lastAt: now }, stepSec: STEPS_SEC[level]! };
}

/** How far each tick of a held key goes. */
export function heldStepSec(heldMs: number): number {
  if (heldMs < 1500) return 10;
  if (heldMs < 4000) return 30;
  return heldMs < 8000 ? 60 : 120;
}
