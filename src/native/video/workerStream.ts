import { behindHole, paceFor } from './pace';
import type { Report } from './playing/messages';
import type { Stream, StreamReports } from './stream';
import { openPort } from './workerPort';

const WATCH_MS = 250;

type Opened = { kind: 'ts' } | Extract<Report, { type: 'opened' }>;

export type WorkerStream = Stream & { opened: Promise<Opened> };

/** Asks the worker for a stream and shows what it makes of it. `opened` tells what it is. */
export function playInWorker(
  element: HTMLVideoElement,
  { url, isLive }: { url: string; isLive: boolean },
  reports: StreamReports,
): WorkerStream {
  let watch: ReturnType<typeof setInterval> | undefined;
  let pace = 1;

  function look() {
    const { buffered, currentTime: sec } = element;
    port.send({ type: 'watch', sec });
    const ranges = Array.from({ length: buffered.length }, (_, i) => ({
      startSec: buffered.start(i),
      endSec: buffered.end(i),
    }));
    const next = element.paused || element.seeking ? null : behindHole(ranges, sec);
    if (next !== null && element.readyState < HTMLMediaElement.HAVE_FUTURE_DATA) element.currentTime = next;
    const here = ranges.find(({ startSec, endSec }) => startSec <= sec && sec < endSec);
    if (!isLive || !here) return;
    const now = paceFor(here.endSec - sec, pace);
    if (now !== pace) element.playbackRate = now;
    pace = now;
  }

  let settle: { resolve(opened: Opened): void; reject(error: Error): void };
  const opened = new Promise<Opened>((resolve, reject) => {
    settle = { resolve, reject };
  });
  const port = openPort((report) => {
    switch (report.type) {
      case 'opened':
        return settle.resolve(report);
      case 'refused':
        return settle.reject(new Error('The stream could not be opened'));
      case 'source':
        if (typeof report.source === 'string') element.src = report.source;
        else element.srcObject = report.source as unknown as MediaProvider;
        watch = setInterval(look, WATCH_MS);
        return settle.resolve({ kind: 'ts' });
      case 'started':
        return reports.onAudio(report.tracks, report.selected);
      case 'missing':
        return reports.onMissing(report.missing);
      case 'broken':
        return reports.onBroken();
    }
  });
  port.send({ type: 'open', url, isLive });

  return {
    opened,
    selectAudio: (index) => port.send({ type: 'audio', index, sec: element.currentTime }),
    selectText: () => {},
    close() {
      port.close();
      settle.reject(new Error('Closed'));
      if (!watch) return;
      clearInterval(watch);
      element.playbackRate = element.defaultPlaybackRate;
      element.srcObject = null;
      element.removeAttribute('src');
      element.load();
    },
  };
}
