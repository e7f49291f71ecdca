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
  let captionListener: ((lines: readonly string[]) => void) | null = null;

  const notePause = (isNow: boolean) => {
    if (isNow === isPaused) return;
    isPaused = isNow;
    onEvent({ type: 'paused', isPaused });
  };
  const play = () =>
    void element.play().catch(({ name }: DOMException) => {
      if (name === 'NotAllowedError') notePause(true); // else a newer load has taken its place
    });
  // What nobody here has asked for. A source that ends, fails or is taken away stands still as well.
  const onPause = () => {
    if (element.readyState > 0 && !element.ended && !element.error) notePause(element.paused);
  };
  element.addEventListener('pause', onPause);
  element.addEventListener('play', onPause);

  return {
    element,
    onCaptions(listener) {
      captionListener = listener;
      return () => {
        if (captionListener === listener) captionListener = null; // the next one may hear already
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
        showCaptions: (lines) => captionListener?.(lines),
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
    setVolume(level) {
      element.volume = Math.min(Math.max(0, level), 1);
    },
    setMuted(isMuted) {
      element.muted = isMuted;
    },
    openSmallWindow() {
      void element.requestPictureInPicture?.().catch(() => {}); // it stays where it is
    },
    setTextOffset(ms) {
      textOffsetMs = ms;
    },
    close() {
      session?.end();
      element.removeEventListener('pause', onPause); // taken off the page, it pauses
      element.remove();
    },
  };
}

/** Loads the players before they are needed: the first channel should start as fast as the next. */
export function preloadPlayers() {
  void streamWorker();
  void import('hls.js');
}
