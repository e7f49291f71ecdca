export type Cue = { startSec: number; endSec: number; text: string };

/** The subtitles of a stream by track, as they come in. */
export function createCueLists() {
  const lists = new Map<number, readonly Cue[]>();
  return {
    /** What ended before `neededFromSec` is dropped: a channel's would add up all day. */
    add(track: number, cues: readonly Cue[], neededFromSec: number) {
      const kept = (lists.get(track) ?? []).filter(({ endSec }) => endSec > neededFromSec);
      lists.set(track, [...kept, ...cues]);
    },
    /** A text that lies over the border of two pieces comes with both, and shows once. */
    linesAt: (track: number, atSec: number) => linesAt(lists.get(track) ?? [], atSec),
    clear: () => lists.clear(),
  };
}

export function linesAt(cues: readonly Cue[], atSec: number): readonly string[] {
  const shown = cues.filter(({ startSec, endSec }) => startSec <= atSec && atSec < endSec);
  return [...new Set(shown.map(({ text }) => text))];
}
