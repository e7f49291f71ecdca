import type { OpenUrl } from './connecting';
import { openSession, type Session } from './session';
import type { VideoEngine, VideoEvent } from './types';
import { streamWorker } from './workerPort';

export type BrowserVideoEngine = VideoEngine & {
  element: HTMLVideoElement;
  /** Hears the lines to be shown now. Returns its end. */
  onCaptions(listener: (lines: readonly string[]) => void): () => void;
};

/** Plays whatever a provider sends. */
export function createVideoEngine(
  onEvent: (event: VideoEvent) => void,
  openUrl: OpenUrl,
): BrowserVideoEngine {
  const element = document.createElement('video');
  Object.assign(element.style, { width: '100%', height: '100%', objectFit: 'contain' });
  element.playsInline = true;
  element.disableRemotePlayback = true; // or an iPhone lets nobody fill it

  let session: Session | null = null;
  let isPaused = false;
  let textOffsetMs = 0;
  let captionListener: (lines: readonly string[]) => void = () => {};
  const play = () => void element.play().catch(() => {}); // a newer load has taken its place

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
      session = openSession(source, {
        element,
        openUrl,
        onEvent,
        play,
        isPaused: () => isPaused,
        captionSec: () => element.currentTime - textOffsetMs / 1000,
        showCaptions: (lines) => captionListener(lines),
      });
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
    showSubtitles: (cues) => session?.showFile(cues),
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
export function preloadPlayers() {
  void streamWorker();
  void import('hls.js');
}
