import { startCaptions } from './captionTimer';
import { createConnection } from './connecting';
import { findFrameRate } from './frameRate';
import type { StreamReports } from './stream';
import type { Picture, VideoEvent, VideoSource } from './types';
import { createWatchdog } from './watchdog';

const RECONNECT_MS = 1000;
const WATCH_MS = 2000;

type Surroundings = {
  element: HTMLVideoElement;
  openUrl(url: string): Promise<string>;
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
  let isJumping = false;
  let tries = 0;
  let reconnect: ReturnType<typeof setTimeout> | undefined;

  const emit = (event: VideoEvent) => {
    if (!signal.aborted) around.onEvent(event);
  };
  const setPicture = (changes: Partial<Picture>) => {
    picture = { ...picture, ...changes };
    emit({ type: 'picture', picture });
  };
  const reports: StreamReports = {
    onPicture: setPicture,
    onAudio: (tracks, selected) => emit({ type: 'audio', tracks, selected }),
    onText(tracks, selected) {
      captions.select(selected);
      emit({ type: 'text', tracks, selected });
    },
    onCues: (track, more) => captions.cues.add(track, more, source.isLive ? around.captionSec() : 0),
    onData: () => watchdog.sawData(Date.now()),
    onMissing: (missing) => emit({ type: 'missing', missing }),
    onBroken() {
      if (signal.aborted) return;
      // A channel that was on comes back in most cases; one that never was on gets a second try.
      if (source.isLive && (watchdog.hasPlayed() || tries < 2)) openAgain();
      else fail();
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

  function fail() {
    emit({ type: 'failed' });
    end();
  }

  function openAgain() {
    clearTimeout(reconnect);
    reconnect = setTimeout(open, RECONNECT_MS);
  }

  async function open() {
    tries += 1;
    captions.cues.clear();
    emit({ type: 'buffering', isBuffering: true });
    try {
      const isOpen = await connection.open(source.isLive ? 0 : lastSec);
      if (isOpen && !around.isPaused()) around.play();
    } catch {
      reports.onBroken();
    }
  }

  const on = (name: keyof HTMLVideoElementEventMap, listener: () => void) =>
    element.addEventListener(name, () => element.readyState > 0 && listener(), { signal });
  const durationSec = () => (Number.isFinite(element.duration) ? element.duration : 0);
  on('loadedmetadata', () => emit({ type: 'ready', durationSec: durationSec() }));
  on('resize', () => setPicture({ width: element.videoWidth || null, height: element.videoHeight || null }));
  on('waiting', () => emit({ type: 'buffering', isBuffering: true }));
  on('playing', () => {
    watchdog.sawPicture(Date.now());
    emit({ type: 'buffering', isBuffering: false });
  });
  on('ended', () => (source.isLive ? reports.onBroken() : emit({ type: 'ended' })));
  on('seeking', () => {
    isJumping = false;
  });
  on('timeupdate', () => {
    if (isJumping) return; // it still tells the old place
    const positionSec = element.currentTime;
    if (positionSec !== lastSec) watchdog.sawPicture(Date.now());
    lastSec = positionSec;
    emit({ type: 'progress', positionSec, durationSec: durationSec() });
  });
  element.addEventListener('progress', reports.onData, { signal });
  const onError = () => {
    const kind = connection.kind();
    if (!element.error || kind === 'hls') return; // hls.js mends what it can, and tells when it can't
    // One broken picture ends a player, also the first; the next ones may be whole.
    if (kind === 'own' && source.isLive) openAgain();
    else reports.onBroken();
  };
  element.addEventListener('error', onError, { signal });
  element.requestVideoFrameCallback(() => emit({ type: 'firstFrame' }));

  const watch = setInterval(() => {
    const now = Date.now();
    if (around.isPaused() || element.ended) watchdog.rested(now);
    const verdict = watchdog.verdict(now);
    if (verdict === 'failed') fail();
    if (verdict === 'hangs') reports.onBroken();
  }, WATCH_MS);
  findFrameRate(element, (frameRate) => !picture.frameRate && setPicture({ frameRate }), signal);

  void open();
  return {
    end,
    seek(positionSec: number) {
      isJumping = !source.isLive;
      connection.stream()?.seek(positionSec);
    },
    showFile: captions.showFile,
    selectAudio: (index: number) => connection.stream()?.selectAudio(index),
    selectText(index: number | null) {
      captions.select(index);
      connection.stream()?.selectText(index);
    },
  };
}
