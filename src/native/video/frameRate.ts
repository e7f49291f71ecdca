/** How often to look. */
export const FRAME_RATE_MS = 2000;

type Seen = { frames: number; atSec: number };

/** Counts the frames of a while that was played through, without a jump or a stop. */
export function createFrameRateMeter() {
  let before: Seen = { frames: 0, atSec: 0 };
  return (now: Seen): number | null => {
    const since = before;
    before = now;
    const playedSec = now.atSec - since.atSec;
    if (since.frames === 0 || Math.abs(playedSec * 1000 - FRAME_RATE_MS) > 200) return null;
    const perSec = Math.round((now.frames - since.frames) / playedSec);
    return perSec >= 5 && perSec <= 120 ? perSec : null;
  };
}
