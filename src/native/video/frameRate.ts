const WHILE_MS = 2000;

/** Counts the frames of a while that was played through, without a jump or a stop, and tells once what it found. */
export function findFrameRate(
  element: HTMLVideoElement,
  onFound: (perSec: number) => void,
  signal: AbortSignal,
) {
  let before = { frames: 0, atSec: 0 };
  const look = setInterval(() => {
    const since = before;
    before = { frames: element.getVideoPlaybackQuality().totalVideoFrames, atSec: element.currentTime };
    const playedSec = before.atSec - since.atSec;
    if (since.frames === 0 || Math.abs(playedSec * 1000 - WHILE_MS) > 200) return;
    const perSec = Math.round((before.frames - since.frames) / playedSec);
    if (perSec < 5 || perSec > 120) return;
    clearInterval(look);
    onFound(perSec);
  }, WHILE_MS);
  signal.addEventListener('abort', () => clearInterval(look));
}
