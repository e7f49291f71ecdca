/** At once they would cost a long frame. */
const AT_A_TIME = 3;
const FRAME_MS = 16;

const waiting = new Set<() => void>();
let next: ReturnType<typeof setTimeout> | undefined;

/**
 * Shows a picture as soon as no list flies past, a few in each frame. Returns what takes it back: what has
 * gone by then never asks for its picture.
 */
export function whenCalm(show: () => void): () => void {
  waiting.add(show);
  if (next === undefined) holdPictures(0);
  return () => void waiting.delete(show);
}

export function holdPictures(ms: number) {
  clearTimeout(next);
  next = setTimeout(() => {
    next = undefined;
    for (const show of [...waiting].slice(0, AT_A_TIME)) {
      waiting.delete(show);
      show();
    }
    if (waiting.size > 0) holdPictures(FRAME_MS);
  }, ms);
}
