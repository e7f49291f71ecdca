/*
 * Sets up the video engine without the app and exposes it with its events, its current captions
 * and the pitch of its sound. The element's audio runs through an analyser on its way to the
 * speakers.
 */
import type { VideoEvent } from '@/native/video/types';
import { createVideoEngine } from '@/native/video/videoEngine';

const events: VideoEvent[] = [];
const engine = createVideoEngine(
  (event) => events.push(event),
  (url) => Promise.resolve(url),
);
engine.element.style.width = '640px';
document.body.append(engine.element);

const sound = new AudioContext();
const analyser = new AnalyserNode(sound, { fftSize: 8192, smoothingTimeConstant: 0 });
// Browsers may hold audio back until the user acts.
addEventListener('click', () => void sound.resume());
sound.createMediaElementSource(engine.element).connect(analyser).connect(sound.destination);

/** The loudest tone that is heard now; null in silence. */
function toneHz(): number | null {
  // With 8192 samples at 48,000 Hz a bin is about 5.86 Hz wide, so bin 171 gives about 1002 Hz.
  const levels = new Float32Array(analyser.frequencyBinCount);
  analyser.getFloatFrequencyData(levels);
  const loudest = levels.indexOf(Math.max(...levels));
  return levels[loudest]! > -70 ? (loudest * sound.sampleRate) / analyser.fftSize : null;
}

let lines: readonly string[] = [];
engine.onCaptions((next) => {
  lines = next;
});

/**
 * A function, because lines is reassigned with each caption.
 */
const video = { engine, events, toneHz, lines: () => lines };
export type VideoPage = typeof video;

Object.assign(globalThis, { video });
