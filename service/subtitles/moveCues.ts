/**
 * Shifts subtitle times: the text is split at blank lines, the times in each block's first arrow
 * line are rewritten, and what stays is joined again. Blocks without an arrow pass unchanged. The
 * lookbehind lets hours begin only where a run of digits begins, so a long run is not tried again
 * from each digit.
 */
const TIME = /(?<!\d)(?:(\d+):)?(\d{1,2}):(\d{2})[.,](\d{3})/g;

/** The same subtitles, shown earlier or later. What would be over before the film begins is left out. */
export function moveCues(file: string, offsetMs: number): string {
  if (offsetMs === 0) return file;
  return file
    .split(/\r?\n(?:[ \t]*\r?\n)+/)
    .flatMap((block) => {
      const line = /^.*-->.*$/m.exec(block)?.[0];
      if (!line) return block;
      const end = [...line.matchAll(TIME)][1];
      // The second time on the line is the end. With -2500, a cue ending at 00:00:02.000 comes to
      // -500 and goes; one that only starts too early starts at zero.
      if (end && msOf(end) + offsetMs <= 0) return [];
      return block.replace(line, () =>
        line.replace(TIME, (...time) => textOf(Math.max(0, msOf(time) + offsetMs))),
      );
    })
    .join('\n\n');
}

const msOf = ([, hours = '0', minutes, seconds, ms]: ArrayLike<string> & Iterable<string>) =>
  ((Number(hours) * 60 + Number(minutes)) * 60 + Number(seconds)) * 1000 + Number(ms);

function textOf(ms: number): string {
  const two = (value: number) => `${Math.floor(value)}`.padStart(2, '0');
  return `${two(ms / 3_600_000)}:${two((ms / 60_000) % 60)}:${two((ms / 1000) % 60)}.${`${ms % 1000}`.padStart(3, '0')}`;
}
