import { type Cue, createCueLists, linesAt } from './cueLists';

const CAPTION_MS = 100;

/** Shows the lines of the selected track. `nowSec` is the time in the texts, which may differ from the picture's. */
export function startCaptions(nowSec: () => number, show: (lines: readonly string[]) => void) {
  const cues = createCueLists();
  let track: number | null = null;
  let file: readonly Cue[] | null = null;
  const timer = setInterval(() => {
    if (file) show(linesAt(file, nowSec()));
    else if (track !== null) show(cues.linesAt(track, nowSec()));
  }, CAPTION_MS);
  return {
    cues,
    select(next: number | null) {
      if (next !== track) show([]);
      track = next;
    },
    /** In place of the selected track, until there is none. */
    showFile(next: readonly Cue[] | null) {
      file = next;
      show([]);
    },
    stop() {
      clearInterval(timer);
      show([]);
    },
  };
}
