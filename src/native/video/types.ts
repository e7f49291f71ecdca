import type { Cue } from './cueLists';
import type { FailureReason } from './failure';

export type VideoSource = {
  url: string;
  isLive: boolean;
  startPositionSec?: number;
  /** Nobody has just asked for it, so the connection stays with a player that has taken it meanwhile. */
  isRetry?: boolean;
};

export type MediaTrack = {
  index: number;
  /** Of two letters where there are such. */
  language: string | null;
  title: string | null;
  channels?: number | null;
  /** Describes what is seen, or is easier to hear. */
  isForDisabled?: boolean;
};

export type Picture = {
  width: number | null;
  height: number | null;
  frameRate: number | null;
  /** Of all its renditions. */
  heights: readonly number[];
};

/**
 * What can't be shown or heard of a stream, and why: `scrambled`, `onlyWhole` for a film whose beginning can't be read
 * before its end, `neverWhole` for a channel without a picture to begin with, or the name of what this device can't
 * decode.
 */
export type Missing = { picture: string | null; sound: MissingSound | null };
export type MissingSound = { reason: string; language: string | null };

/** Always of the source that was loaded last. */
export type VideoEvent =
  | { type: 'ready'; durationSec: number }
  | { type: 'firstFrame' }
  | { type: 'progress'; positionSec: number; durationSec: number }
  | { type: 'buffering'; isBuffering: boolean }
  /** By somebody else: the button of a small window, a headset, a call, or a browser that wants a press first. */
  | { type: 'paused'; isPaused: boolean }
  | { type: 'picture'; picture: Picture }
  | { type: 'audio' | 'text'; tracks: readonly MediaTrack[]; selected: number | null }
  | { type: 'missing'; missing: Missing }
  /** One can't jump in it, and it stays where it is. */
  | { type: 'fixed' }
  | { type: 'failed'; reason: FailureReason }
  | { type: 'ended' };

export type Fit = 'contain' | 'cover' | 'stretch';

export type VideoEngine = {
  /** Always starts anew, also with the same address. */
  load(source: VideoSource): void;
  /** Ends the connection. Another `load` begins anew. */
  stop(): void;
  play(): void;
  pause(): void;
  seek(positionSec: number): void;
  selectAudio(index: number): void;
  selectText(index: number | null): void;
  /** Lines from elsewhere in place of the stream's own, until there are none. Each source starts without. */
  showSubtitles(cues: readonly Cue[] | null): void;
  setRate(rate: number): void;
  setFit(fit: Fit): void;
  /** From 0 to 1. */
  setVolume(level: number): void;
  setMuted(isMuted: boolean): void;
  /** In a small window over other apps, where the device has one. */
  openSmallWindow(): void;
  /** Later than in the stream when above 0. Each source starts without. */
  setTextOffset(ms: number): void;
  close(): void;
};
