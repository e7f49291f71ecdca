import { startCaptions } from './captionTimer';
import { createConnection, type OpenUrl } from './connecting';
import { type FailureReason, reasonOf } from './failure';
import { findFrameRate } from './frameRate';
import type { StreamReports } from './stream';
import type { Picture, VideoEvent, VideoSource } from './types';
import { createWatchdog } from './watchdog';

const RECONNECT_MS = 1000;
/** After so many openings without a picture the next one waits longer. */
const PAUSES_MS = [RECONNECT_MS, RECONNECT_MS, 2000, 4000];
/** Providers count a connection that has ended for a moment, and lock accounts that ask on and on. */
const MOST_REFUSALS = 3;
const WATCH_MS = 2000;
const SAME_PLACE_SEC = 5;
/** A channel that was paused or asleep for longer goes on at what is on now: no more of it is kept. */
const MOST_LATE_SEC = 30;

type Surroundings = {
  element: HTMLVideoElement;
  openUrl: OpenUrl;
  onEvent(event: VideoEvent): void;
  isPaused(): boolean;
  play(): void;
  /** The time in the subtitles. */
  captionSec(): number;
  showCaptions(lines: readonly string[]): void;
};

export type Session = ReturnType<typeof openSession>;

/** Plays one source, from its address to its end. Nothing of it is heard after that. */
export function openSession(source: VideoSource, around: Surroundings) {
  const { element } = around;
  const ending = new AbortController();
  const { signal } = ending;
  const watchdog = createWatchdog(source.isLive, Date.now());
  const captions = startCaptions(around.captionSec, around.showCaptions);
  let picture: Picture = { width: null, height: null, frameRate: null, heights: [] };
  let lastSec = source.startPositionSec ?? 0;
  let movedAt = Number.POSITIVE_INFINITY;
  let isJumping = false;
  /** Openings since there was a picture. One for the load that failed before. */
  let tries = source.isRetry ? 1 : 0;
  /** Where a film broke off, until it is past that. */
  let brokenSec = Number.NEGATIVE_INFINITY;
  let reconnect: ReturnType<typeof setTimeout> | undefined;

  /** What the viewer has chosen; `lost` is what of it the stream has to be told again since it was opened anew. */
  const chosen: { audio?: number; text?: number | null } = {};
  let lost: typeof chosen = {};

  const emit = (event: VideoEvent) => {
    if (!signal.aborted) around.onEvent(event);
  };
  const setPicture = (changes: Partial<Picture>) => {
    picture = { ...picture, ...changes };
    emit({ type: 'picture', picture });
  };
  const reports: StreamReports = {
    onPicture: setPicture,
    onAudio(tracks, selected) {
      const { audio } = lost;
      const isThere = audio !== undefined && audio < tracks.length;
      if (isThere) {
        delete lost.audio;
        connection.stream()?.selectAudio(audio);
      }
      emit({ type: 'audio', tracks, selected: isThere ? audio : selected });
    },
    onText(tracks, selected) {
      const { text } = lost;
      const isThere = text !== undefined && (text ?? 0) < tracks.length;
      if (isThere) {
        delete lost.text;
        connection.stream()?.selectText(text);
      }
      const now = isThere ? text : selected;
      captions.select(now);
      emit({ type: 'text', tracks, selected: now });
    },
    onCues: (track, more) => captions.cues.add(track, more, source.isLive ? around.captionSec() : 0),
    onData: () => watchdog.sawData(Date.now()),
    onMissing: (missing) => emit({ type: 'missing', missing }),
    onBroken(reason = 'broken') {
      if (signal.aborted || reconnect) return;
      // A channel that was on comes back in most cases; one that never was on gets a second try. So does the place
      // in a film: some providers only send it from its beginning, and what one jumps back to is gone.
      const isElsewhere = Math.abs(lastSec - brokenSec) > SAME_PLACE_SEC;
      const isBackSoon = source.isLive
        ? tries < 2 || (reason === 'broken' && watchdog.hasPlayed())
        : isElsewhere && watchdog.hasPlayed();
      const isWorthIt = isBackSoon || (reason === 'refused' && tries < MOST_REFUSALS);
      if (!isWorthIt || reason === 'replaced') return fail(reason);
      brokenSec = lastSec;
      openAgain(PAUSES_MS[tries] ?? PAUSES_MS.at(-1));
    },
  };
  const connection = createConnection(element, source, around.openUrl, reports, () => void open());

  function end() {
    if (signal.aborted) return;
    ending.abort();
    clearTimeout(reconnect);
    clearInterval(watch);
    captions.stop();
    connection.close();
  }

  function fail(reason: FailureReason) {
    emit({ type: 'failed', reason });
    end();
  }

  function openAgain(pauseMs = RECONNECT_MS) {
    connection.close(); // providers count it for a moment longer
    clearTimeout(reconnect);
    reconnect = setTimeout(open, pauseMs);
  }

  async function open() {
    reconnect = undefined;
    isJumping = false;
    tries += 1;
    lost = { ...chosen };
    movedAt = Number.POSITIVE_INFINITY;
    captions.cues.clear();
    emit({ type: 'buffering', isBuffering: true });
    try {
      const isOpen = await connection.open(source.isLive ? 0 : lastSec);
      if (isOpen && !around.isPaused()) around.play();
    } catch (error) {
      reports.onBroken(reasonOf(error));
    }
  }

  const on = (name: keyof HTMLVideoElementEventMap, listener: () => void) =>
    element.addEventListener(name, () => element.readyState > 0 && listener(), { signal });
  /** The browser itself can't jump in what comes as a whole; asked to, it would begin anew. */
  const isFixed = () => connection.kind() === 'file' && !source.isLive && lastSeekableSec(element) === 0;
  /** Without a length no place is saved, so the one from last time stays. */
  const durationSec = () => (Number.isFinite(element.duration) && !isFixed() ? element.duration : 0);
  on('loadedmetadata', () => {
    if (!around.isPaused()) around.play(); // an error that was mended has stopped it
    emit({ type: 'ready', durationSec: durationSec() });
    if (lastSec > 0 && isFixed()) emit({ type: 'fixed' });
    else if (isJumping) connection.stream()?.seek(lastSec);
  });
  on('resize', () => setPicture({ width: element.videoWidth || null, height: element.videoHeight || null }));
  on('waiting', () => emit({ type: 'buffering', isBuffering: true }));
  const sawPicture = () => {
    tries = 0;
    watchdog.sawPicture(Date.now());
  };
  on('playing', () => {
    sawPicture();
    emit({ type: 'buffering', isBuffering: false });
  });
  on('ended', () => (source.isLive ? reports.onBroken() : emit({ type: 'ended' })));
  on('seeking', () => {
    isJumping = false;
  });
  on('timeupdate', () => {
    if (isJumping) return; // it still tells the old place
    const positionSec = element.currentTime;
    if (positionSec !== lastSec) {
      sawPicture();
      const lateSec = (Date.now() - movedAt) / 1000 - (positionSec - lastSec);
      if (source.isLive && lateSec > MOST_LATE_SEC) return openAgain(0);
      movedAt = Date.now();
    }
    lastSec = positionSec;
    if (Math.abs(lastSec - brokenSec) > SAME_PLACE_SEC) brokenSec = Number.NEGATIVE_INFINITY;
    emit({ type: 'progress', positionSec, durationSec: durationSec() });
  });
  element.addEventListener('progress', reports.onData, { signal });
  const onError = () => {
    const kind = connection.kind();
    if (!element.error || kind === 'hls') return; // hls.js mends what it can, and tells when it can't
    if (connection.stream()?.mend?.(element.error)) return;
    // One broken picture ends a player, also the first; the next ones may be whole.
    if (kind === 'own' && source.isLive) openAgain();
    else reports.onBroken();
  };
  element.addEventListener('error', onError, { signal });
  element.requestVideoFrameCallback(() => emit({ type: 'firstFrame' }));

  let watchedAt = Date.now();
  const watch = setInterval(() => {
    const now = Date.now();
    const wasAsleep = now - watchedAt > 3 * WATCH_MS; // the device was, or nobody sees the page
    watchedAt = now;
    if (around.isPaused() || element.ended || wasAsleep) watchdog.rested(now);
    const verdict = watchdog.verdict(now);
    if (verdict === 'failed') fail('broken');
    if (verdict === 'hangs') reports.onBroken();
  }, WATCH_MS);
  findFrameRate(element, (frameRate) => !picture.frameRate && setPicture({ frameRate }), signal);

  void open();
  return {
    end,
    seek(positionSec: number) {
      if (isFixed()) return emit({ type: 'fixed' });
      isJumping = !source.isLive;
      if (isJumping) lastSec = positionSec;
      // What is still on its way would begin at its old place all the same; it jumps as soon as it is there.
      if (element.readyState > 0) connection.stream()?.seek(positionSec);
    },
    showFile: captions.showFile,
    selectAudio(index: number) {
      chosen.audio = index;
      connection.stream()?.selectAudio(index);
    },
    selectText(index: number | null) {
      chosen.text = index;
      captions.select(index);
      connection.stream()?.selectText(index);
    },
  };
}

const lastSeekableSec = ({ seekable }: HTMLVideoElement) =>
  seekable.length > 0 ? seekable.end(seekable.length - 1) : 0;
