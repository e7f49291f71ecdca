import { createCueLists } from './cueLists';
import { playHls } from './hlsStream';
import { type OpenedStream, openStream } from './openStream';
import type { Stream, StreamReports } from './stream';
import { playTs } from './tsStream';
import type { Picture, VideoEngine, VideoEvent, VideoSource } from './types';

/** This long without a new picture, a stream that should play has failed. */
const SILENCE_MS = 15_000;
/** A live connection that brings nothing for so long is opened anew, but not again and again. */
const HANGING_MS = 7000;
const HANGING_AGAIN_MS = 60_000;
const RECONNECT_MS = 1000;
const CAPTION_MS = 100;
const FRAME_RATE_MS = 2000;

export type BrowserVideoEngine = VideoEngine & {
  element: HTMLVideoElement;
  /** Hears the lines to be shown now. Returns its end. */
  onCaptions(listener: (lines: readonly string[]) => void): () => void;
};

/**
 * Plays whatever a provider sends. `openUrl` turns a provider's address into one that the browser may read.
 */
export function createVideoEngine(
  onEvent: (event: VideoEvent) => void,
  openUrl: (url: string) => Promise<string>,
): BrowserVideoEngine {
  const element = document.createElement('video');
  Object.assign(element.style, { width: '100%', height: '100%', objectFit: 'contain' });
  element.playsInline = true;

  let session: ReturnType<typeof openSession> | null = null;
  let isPaused = false;
  let textOffsetMs = 0;
  let captionListener: (lines: readonly string[]) => void = () => {};

  const captionSec = () => element.currentTime - textOffsetMs / 1000;
  const play = () => void element.play().catch(() => {}); // a newer load has taken its place

  function openSession(source: VideoSource) {
    const ending = new AbortController();
    const { signal } = ending;
    let connection = new AbortController();
    let kind: OpenedStream['kind'] | null = null;
    let stream: Stream | null = null;
    let picture: Picture = { width: null, height: null, frameRate: null, heights: [] };
    const cues = createCueLists();
    let textTrack: number | null = null;
    let hasPlayed = false;
    let lastSec = source.startPositionSec ?? 0;
    let lastSignAt = Date.now();
    let reopenedAt = Number.NEGATIVE_INFINITY;
    let reconnect: ReturnType<typeof setTimeout> | undefined;
    let counted = { frames: 0, at: 0 };

    const emit = (event: VideoEvent) => {
      if (!signal.aborted) onEvent(event);
    };
    const end = () => {
      if (signal.aborted) return;
      ending.abort();
      clearTimeout(reconnect);
      clearInterval(watch);
      clearInterval(captions);
      connection.abort();
      stream?.close();
      captionListener([]);
    };
    const fail = () => {
      if (signal.aborted) return;
      emit({ type: 'failed' });
      end();
    };
    const setPicture = (changes: Partial<Picture>) => {
      picture = { ...picture, ...changes };
      emit({ type: 'picture', picture });
    };
    const reports: StreamReports = {
      onPicture: setPicture,
      onAudio: (tracks, selected) => emit({ type: 'audio', tracks, selected }),
      onText: (tracks, selected) => {
        textTrack = selected;
        emit({ type: 'text', tracks, selected });
      },
      onCues: (track, more) => cues.add(track, more, source.isLive ? captionSec() : 0),
      onBroken: () => {
        if (signal.aborted) return;
        // A channel that was on comes back in most cases; one that never was on does not.
        if (!source.isLive || !hasPlayed) return fail();
        clearTimeout(reconnect);
        reconnect = setTimeout(open, RECONNECT_MS);
      },
    };

    async function open() {
      stream?.close();
      stream = null;
      cues.clear();
      connection.abort();
      emit({ type: 'buffering', isBuffering: true });
      const mine = new AbortController();
      connection = mine;
      const isOver = () => signal.aborted || connection !== mine;
      try {
        const url = await openUrl(source.url);
        if (isOver()) return;
        const opened = await openStream(url, source.isLive, mine);
        kind = opened.kind;
        if (kind !== 'ts' || !source.isLive) mine.abort(); // these are fetched piece by piece
        const startSec = source.isLive ? 0 : lastSec;
        const next =
          kind === 'hls'
            ? await playHls(element, opened.url, startSec, reports)
            : kind === 'ts'
              ? await playTs(element, opened, source.isLive, reports)
              : playFile(element, opened.url, startSec);
        if (isOver()) return next.close();
        stream = next;
      } catch {
        if (!isOver()) reports.onBroken();
        return;
      }
      if (!isPaused) play();
    }

    const on = (name: keyof HTMLVideoElementEventMap, listener: () => void) =>
      element.addEventListener(name, () => element.readyState > 0 && listener(), { signal });
    const durationSec = () => (Number.isFinite(element.duration) ? element.duration : 0);
    on('loadedmetadata', () => emit({ type: 'ready', durationSec: durationSec() }));
    on('resize', () =>
      setPicture({ width: element.videoWidth || null, height: element.videoHeight || null }),
    );
    on('waiting', () => emit({ type: 'buffering', isBuffering: true }));
    on('playing', () => emit({ type: 'buffering', isBuffering: false }));
    on('ended', () => (source.isLive ? reports.onBroken() : emit({ type: 'ended' })));
    on('timeupdate', () => {
      const positionSec = element.currentTime;
      if (positionSec !== lastSec) {
        hasPlayed = true;
        lastSignAt = Date.now();
      }
      lastSec = positionSec;
      emit({ type: 'progress', positionSec, durationSec: durationSec() });
    });
    // A film over a slow line may take its time, as long as something comes.
    const onData = () => {
      if (!source.isLive) lastSignAt = Date.now();
    };
    element.addEventListener('progress', onData, { signal });
    // hls.js mends what it can, and tells when it can't.
    element.addEventListener('error', () => element.error && kind !== 'hls' && reports.onBroken(), {
      signal,
    });
    element.requestVideoFrameCallback(() => emit({ type: 'firstFrame' }));

    const watch = setInterval(() => {
      const now = Date.now();
      if (isPaused || element.ended) lastSignAt = now;
      if (now - lastSignAt > SILENCE_MS) return fail();
      const isHanging = source.isLive && hasPlayed && now - lastSignAt > HANGING_MS;
      if (isHanging && now - reopenedAt > HANGING_AGAIN_MS) {
        reopenedAt = now;
        reports.onBroken();
      }
      const measured = measuredFrameRate();
      if (measured && !picture.frameRate) setPicture({ frameRate: measured });
    }, FRAME_RATE_MS);
    const captions = setInterval(() => {
      if (textTrack !== null) captionListener(cues.linesAt(textTrack, captionSec()));
    }, CAPTION_MS);

    /** Of a while that was played through, without a jump or a stop. */
    function measuredFrameRate(): number | null {
      const since = counted;
      counted = { frames: element.getVideoPlaybackQuality().totalVideoFrames, at: element.currentTime };
      const playedSec = counted.at - since.at;
      if (since.frames === 0 || Math.abs(playedSec * 1000 - FRAME_RATE_MS) > 200) return null;
      const perSec = Math.round((counted.frames - since.frames) / playedSec);
      return perSec >= 5 && perSec <= 120 ? perSec : null;
    }

    void open();
    return {
      end,
      seek(positionSec: number) {
        const { buffered } = element;
        const hasIndex = kind !== 'ts' || buffered.length === 0;
        element.currentTime = hasIndex
          ? positionSec
          : Math.min(Math.max(buffered.start(0), positionSec), buffered.end(buffered.length - 1) - 1);
      },
      selectAudio: (index: number) => stream?.selectAudio(index),
      selectText(index: number | null) {
        textTrack = index;
        captionListener([]);
        stream?.selectText(index);
      },
    };
  }

  return {
    element,
    onCaptions(listener) {
      captionListener = listener;
      return () => {
        captionListener = () => {};
      };
    },
    load(source) {
      session?.end();
      isPaused = false;
      textOffsetMs = 0;
      session = openSession(source);
    },
    stop: () => session?.end(),
    play() {
      isPaused = false;
      play();
    },
    pause() {
      isPaused = true;
      element.pause();
    },
    seek: (positionSec) => session?.seek(positionSec),
    selectAudio: (index) => session?.selectAudio(index),
    selectText: (index) => session?.selectText(index),
    setRate(next) {
      element.defaultPlaybackRate = next; // for the next source
      element.playbackRate = next;
    },
    setFit(fit) {
      element.style.objectFit = fit === 'stretch' ? 'fill' : fit;
    },
    setTextOffset(ms) {
      textOffsetMs = ms;
    },
    close() {
      session?.end();
      element.remove();
    },
  };
}

/** Loads the players before they are needed: the first channel should start as fast as the next. */
export const preloadPlayers = () => void Promise.all([import('hls.js'), import('mpegts.js')]);

function playFile(element: HTMLVideoElement, url: string, startSec: number): Stream {
  element.src = url;
  if (startSec > 0) element.currentTime = startSec;
  const close = () => {
    element.removeAttribute('src');
    element.load();
  };
  return { selectAudio: () => {}, selectText: () => {}, close };
}
