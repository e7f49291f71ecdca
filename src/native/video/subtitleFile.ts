import type { Cue } from './cueLists';

/** Reads WebVTT and SubRip. What is neither has no lines. */
export async function readSubtitles(file: string): Promise<Cue[]> {
  const address = URL.createObjectURL(new Blob([asWebVtt(file)], { type: 'text/vtt' }));
  const track = document.createElement('track');
  try {
    await new Promise((resolve) => {
      track.onload = resolve;
      track.onerror = resolve;
      track.src = address;
      document.createElement('video').append(track); // which needs no place on the page
      track.track.mode = 'hidden';
    });
  } finally {
    URL.revokeObjectURL(address);
  }
  return ([...(track.track.cues ?? [])] as VTTCue[]).map(cueOf);
}

/** Without its markup. */
export const cueOf = (cue: VTTCue): Cue => ({
  startSec: cue.startTime,
  endSec: cue.endTime,
  text: cue.getCueAsHTML().textContent,
});

/** SubRip writes its times with a comma, and now and then hours of one digit. */
function asWebVtt(file: string): string {
  const text = file.replace(/^\uFEFF/, '').trimStart();
  if (text.startsWith('WEBVTT')) return text;
  const times = (line: string) => line.replaceAll(',', '.').replace(/(^|\s)(\d:)/g, '$10$2');
  return `WEBVTT\n\n${text.replace(/^.*-->.*$/gm, times)}`;
}
