type Range = { startSec: number; endSec: number };

/** How fast a channel plays, so that it neither runs dry nor falls far behind. */
export function paceFor(aheadSec: number, pace: number): number {
  if (aheadSec < 3) return 0.95;
  if (aheadSec > 10) return 1.05;
  return aheadSec > 3.5 && aheadSec < 8 ? 1 : pace;
}

/** Where to go on if nothing is there at `atSec` but later: a player waits at a hole for ever. */
export function behindHole(ranges: readonly Range[], atSec: number): number | null {
  const isInside = ranges.some(({ startSec, endSec }) => startSec <= atSec && atSec < endSec - 0.1);
  const next = ranges.find(({ startSec }) => startSec > atSec);
  return isInside || !next ? null : next.startSec + 0.01;
}
