/*
 * Plays a stream that a worker prepares: orders go out through a port, and its reports come back
 * to one listener that drives the video element. The `open` order starts it, a `source` report
 * fills the element and starts a timer, and `started` brings the tracks and says whether jumps are
 * possible. A jump makes a round trip: the position goes to the worker, and the element moves only
 * when `ready` names that same position. `opened` settles once, so later calls to settle it change
 * nothing.
 */
import { StreamFailure } from './failure';
import { behindHole, paceFor } from './pace';
import type { Report } from './playing/messages';
import type { Stream, StreamReports } from './stream';
import { openPort } from './workerPort';

/**
 * How often the element is looked at once it has a source.
 */
const WATCH_MS = 250;
/** Sound that is refused again so soon won't play. */
const REFUSED_MS = 10_000;

/**
 * `own` means the element has been given a source here. The other kind is the worker's report,
 * passed on as it came.
 */
type Opened = { kind: 'own' } | Extract<Report, { type: 'opened' }>;
export type StreamKind = Opened['kind'];

/**
 * `opened` rejects if the stream breaks, can't be played or is closed before it has settled.
 */
export type WorkerStream = Stream & { opened: Promise<Opened> };

/** Asks the worker for a stream and shows what it makes of it. `opened` tells what it is. */
export function playInWorker(
  element: HTMLVideoElement,
  source: { url: string; isLive: boolean; startSec: number; isHls: boolean },
  reports: StreamReports,
): WorkerStream {
  const { isLive } = source;
  let watch: ReturnType<typeof setInterval> | undefined;
  let pace = 1;
  // False until `started` says otherwise, so an early seek stays within what is buffered.
  let canJump = false;
  /** Where the player was sent, until it goes there. */
  let askedSec: number | null = null;
  let wantedSec = 0;
  let refusedAt = Number.NEGATIVE_INFINITY;

  // Tells the worker the position, gets the element over holes and, for live streams only, sets
  // the pace by how much lies ahead.
  function look() {
    const { currentTime: sec } = element;
    port.send({ type: 'watch', sec });
    const ranges = rangesOf(element);
    const next = element.paused || element.seeking ? null : behindHole(ranges, sec);
    if (next !== null && element.readyState < HTMLMediaElement.HAVE_FUTURE_DATA) element.currentTime = next;
    // The end is exclusive: in a range from 10 to 20, second 10 is inside and second 20 is not.
    const here = ranges.find(({ startSec, endSec }) => startSec <= sec && sec < endSec);
    if (!isLive || !here) return;
    const now = paceFor(here.endSec - sec, pace);
    if (now !== pace) element.playbackRate = now;
    pace = now;
  }

  // Only asks for the place. The element stays where it is until `ready` comes back.
  function jump(sec: number) {
    wantedSec = sec; // of several quick ones, only the last counts
    port.send({ type: 'jump', sec });
  }

  // Leaves a mark in `askedSec`, or `onSeeking` would take this move for the viewer's and could
  // ask the worker again.
  function goTo(sec: number) {
    askedSec = sec;
    element.currentTime = sec;
  }

  /** A browser's own controls move the position without asking. */
  function onSeeking() {
    const { currentTime: sec } = element;
    // Browsers may land slightly off: asked for 60 and now at 60.04 is our own move, 60.2 is the
    // viewer's.
    const isAsked = askedSec !== null && Math.abs(sec - askedSec) < 0.1;
    askedSec = null;
    const isHere = rangesOf(element).some(({ startSec, endSec }) => startSec <= sec && sec < endSec);
    if (canJump && !isAsked && !isHere) jump(sec);
  }

  // Kept outside the promise, as both the reports and `close` settle it.
  let settle: { resolve(opened: Opened): void; reject(error: Error): void };
  const opened = new Promise<Opened>((resolve, reject) => {
    settle = { resolve, reject };
  });
  const port = openPort((report) => {
    switch (report.type) {
      case 'opened': {
        const { format } = report;
        // Without a format there is nothing to test, and the report is taken as it is.
        if (!format || element.canPlayType(format.type)) return settle.resolve(report);
        reports.onMissing({ picture: format.name, sound: null });
        return settle.reject(new Error('No browser plays it'));
      }
      case 'source':
        if (typeof report.source === 'string') element.src = report.source;
        else element.srcObject = report.source as unknown as MediaProvider;
        // A second source keeps the timer that already runs.
        watch ??= setInterval(look, WATCH_MS);
        return settle.resolve({ kind: 'own' });
      case 'started':
        canJump = report.canJump;
        element.onseeking = onSeeking;
        element.onloadedmetadata = () => {
          if (report.startSec > 0) goTo(report.startSec);
        };
        reports.onText(report.texts, null);
        return reports.onAudio(report.tracks, report.selected);
      case 'alive':
        return reports.onData();
      case 'cue':
        return reports.onCues(report.track, [report.cue]);
      case 'missing':
        return reports.onMissing(report.missing);
      case 'ready':
        // After jumps to 100 and then 200, `ready` for 100 is passed over, as 200 is wanted by
        // now.
        if (report.sec === wantedSec) goTo(report.sec);
        return;
      case 'broken':
        // A timer means the element was filled and `opened` has settled, so the fault has to go
        // through the reports. Before that, rejecting `opened` tells of it.
        if (watch) return reports.onBroken();
        return settle.reject(new StreamFailure(report.reason ?? 'broken'));
    }
  });
  port.send({ type: 'open', ...source });

  return {
    opened,
    selectAudio: (index) => port.send({ type: 'audio', index, sec: element.currentTime }),
    selectText: () => {},
    // Without jumps it stays in the buffer, a second short of its end: with 100 to 160 buffered,
    // 200 becomes 159 and 50 becomes 100.
    seek(sec) {
      const { buffered } = element;
      if (canJump) jump(sec);
      else if (buffered.length > 0)
        element.currentTime = Math.min(
          Math.max(buffered.start(0), sec),
          buffered.end(buffered.length - 1) - 1,
        );
    },
    // Takes on only errors whose message speaks of audio; false leaves others to the caller. The
    // first refusal never counts as again, since `refusedAt` starts at minus infinity.
    mend({ message }) {
      if (!/audio/i.test(message)) return false;
      port.send({ type: 'refused', sec: element.currentTime, isAgain: Date.now() - refusedAt < REFUSED_MS });
      refusedAt = Date.now();
      return true;
    },
    // The port goes first, so that no late report fills the element again. Without a timer the
    // element never got a source, and it is left untouched.
    close() {
      port.close();
      settle.reject(new Error('Closed'));
      if (!watch) return;
      clearInterval(watch);
      element.onloadedmetadata = null;
      element.onseeking = null;
      element.playbackRate = element.defaultPlaybackRate;
      element.srcObject = null;
      element.removeAttribute('src');
      element.load();
    },
  };
}

const rangesOf = ({ buffered }: HTMLVideoElement) =>
  Array.from({ length: buffered.length }, (_, i) => ({
    startSec: buffered.start(i),
    endSec: buffered.end(i),
  }));
