import { createCueLists } from './cueLists';

const CAPTION_MS = 100;

/** Shows the lines of the selected track. `nowSec` is the time in the texts, which may differ from the picture's. */
export function startCaptions(nowSec: () => number, show: (lines: readonly string[]) => void) {
  const cues = createCueLists();
  let track: number | null = null;
  const timer = setInterval(() => {
    if (track !== null) show(cues.linesAt(track, nowSec()));
  }, CAPTION_MS);
  return {
    cues,
    select(next: number | null) {
      if (next !== track) show([]);
      track = next;
    },
    stop() {
      clearInterval(timer);
      show([]);
    },
  };
}
