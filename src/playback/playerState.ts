import type { StoreApi } from 'zustand';
import type { ChannelDto } from '@/api/contracts/catalog';
import type { OwnerScope } from '@/app/ownerScope';
import type { createTimer } from '@/app/timer';
import type { FailureReason } from '@/native/video/failure';
import type { Fit, MediaTrack, Missing, Picture } from '@/native/video/types';
import type { BrowserVideoEngine } from '@/native/video/videoEngine';
import type { OnlineSubtitles } from './onlineSubtitles';
import type { Reports } from './reporting';
import type { PlaybackQueueItem, PlaybackRequest, Replay, VodPlayback } from './request';
import type { TrackWishes } from './trackChoice';

/**
 * What plays, whoever shows it. An interface reads its stores and calls the functions of `loading`, `controls` and
 * `tracks` with it; it can also be passed on, as it is, to another one that goes on showing it.
 */
export type Player = {
  engine: BrowserVideoEngine;
  state: StoreApi<PlayerState>;
  /** Apart, since it changes several times a second: only what shows it redraws. */
  progress: StoreApi<Progress>;
  subtitles: StoreApi<OnlineSubtitles>;
  habits: Habits;
  /** Whose places it reports, also when somebody else has signed in by then. */
  owner: OwnerScope | null;
  /** Another object for each load: what an older one waits for is dropped. */
  load: Load;
  /** The languages that the user prefers; null until they are known. */
  wishes: TrackWishes | null;
  reports: Reports;
  timers: Record<'place' | 'history' | 'retry', ReturnType<typeof createTimer>>;
  listeners: Set<(event: PlayerEvent) => void>;
  /** What it has begun outside itself, and lets go. */
  endings: (() => void)[];
  /** Until something has, whoever goes back takes their choice back. */
  hasPlayed: boolean;
  hasEnded: boolean;
};

export type PlayerState = {
  request: PlaybackRequest;
  /** Stays when a renewed ring lacks it. */
  channel: ChannelDto | null;
  /** What zapping goes through. */
  ring: readonly ChannelDto[];
  /** What the ring was called where it was chosen. */
  ringLabel: string | null;
  /** A programme that is over, of whichever channel. The ring waits behind it. See `replayOf`. */
  replay: Replay | null;
  queueIndex: number;
  isPaused: boolean;
  isBuffering: boolean;
  problem: Problem | null;
  /** The other half plays. */
  missing: Missing | null;
  /** Of an address that failed without a picture, until something plays: it says more than the next one's failure. */
  lacked: Missing | null;
  picture: Picture | null;
  audio: Tracks;
  text: Tracks;
  chosen: ChosenTracks;
  textOffsetMs: number;
  rate: number;
  fit: Fit;
  isMuted: boolean;
  /** From 0 to 1. */
  volume: number;
};

/** Why nothing plays. Each interface has its words for it. */
export type Problem = 'noAddress' | 'failed' | 'replaced';

export type Progress = { positionSec: number; durationSec: number };

export type Tracks = {
  tracks: readonly MediaTrack[];
  selected: number | null;
  /** The user's wish has been applied to this stream, so that it isn't overruled. */
  isSettled: boolean;
};

/** By hand, until something else plays. A text that is null was turned off. */
export type ChosenTracks = { audio?: MediaTrack; text?: MediaTrack | null };

/** What the interfaces do differently. */
export type Habits = {
  /** How often the place in a film is sent. */
  reportMs: number;
  /** Channels that stay on stand in the history. */
  remembersChannels: boolean;
};

/** The film, the episode or the replay has ended; one can't jump in what plays; or something else has paused it. */
export type PlayerEvent = 'ended' | 'fixed' | 'paused';

export type Load = {
  isLive: boolean;
  /** In the order in which they are tried. */
  urls: readonly string[];
  /** The place of the one that is being tried. */
  at: number;
  startSec?: number;
  /** It has a connection, or is getting one. */
  isOpen: boolean;
  /** Its account is asked anew and may bring other addresses: until then it hasn't failed. */
  awaitsAccount?: boolean;
  /** Why the addresses before didn't play. */
  failure?: FailureReason;
  /** A channel that broke off, and comes back by itself. */
  isBroken: boolean;
  /** So often it was tried again behind the message. */
  retries: number;
};

const NO_TRACKS: Tracks = { tracks: [], selected: null, isSettled: false };

/** What each load starts with, also that of another address of the same. */
export const NEW_STREAM = {
  missing: null,
  audio: NO_TRACKS,
  text: NO_TRACKS,
} satisfies Partial<PlayerState>;

/** What a new source starts with. */
export const NEW_SOURCE = {
  ...NEW_STREAM,
  replay: null,
  isPaused: false,
  isBuffering: true,
  problem: null,
  lacked: null,
  picture: null,
  chosen: {},
  textOffsetMs: 0,
} satisfies Partial<PlayerState>;

/** The film, or the episode of the queue that plays now. */
export function currentItem({ request, queueIndex }: PlayerState): PlaybackQueueItem | VodPlayback | null {
  return request.type === 'vod' ? (request.queue?.[queueIndex] ?? request) : null;
}

export const queueOf = ({ request }: PlayerState): readonly PlaybackQueueItem[] =>
  (request.type === 'vod' && request.queue) || NO_QUEUE;

const NO_QUEUE: readonly PlaybackQueueItem[] = [];

/** The programme that is replayed: over its channel, or by itself. */
export const replayOf = ({ replay, request }: PlayerState): Replay | null =>
  replay ?? ((request.type === 'vod' && request.replay) || null);

/** The channel that is on, or whose programme is replayed. */
export const shownChannel = (state: PlayerState) => replayOf(state)?.channel ?? state.channel;

/** Of a film or an episode. A channel's list says more. */
export const isAdultFilm = ({ request }: PlayerState) => request.type === 'vod' && !!request.adult;

/** What tells why there is no picture or no sound. */
export const shownMissing = ({ problem, missing, lacked }: PlayerState) =>
  (problem === 'failed' && lacked) || missing;

/** One can pause it and go to any place in it. */
export const isFilmLike = ({ request, replay }: PlayerState) => request.type === 'vod' || replay !== null;
