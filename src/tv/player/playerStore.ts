import { create } from 'zustand';
import type { ChannelDto } from '@/api/contracts/catalog';
import type { EpgEntryDto } from '@/api/contracts/guide';
import { createTimer } from '@/app/timer';
import type { Fit, MediaTrack, Missing, Picture, VideoEngine } from '@/native/video/types';
import type { PlaybackQueueItem, TvPlaybackRequest, VodPlayback } from '@/playback/request';

/** What the keys act on. In the panel the focus moves by itself, as on a page. */
export type Zone = 'video' | 'transport' | 'seek' | 'buttons' | 'menu' | 'panel' | 'countdown';

export type TransportId = 'prev' | 'seekback' | 'playpause' | 'seekfwd' | 'next';
export type MenuKind = 'audio' | 'subtitle' | 'quality' | 'speed';
export type PlayerAction = MenuKind | 'favorite' | 'zoom';
export type ButtonId = PlayerAction | 'live';

export type Tracks = {
  tracks: readonly MediaTrack[];
  selected: number | null;
  /** The user's wish has been applied to this stream, so that it isn't overruled. */
  isSettled: boolean;
};

export type OpenMenu = {
  kind: MenuKind;
  /** The id of the selected row: others may come and go around it. */
  row: string;
  /** The subtitles from outside the stream, in place of its own. */
  isOnline: boolean;
  returnTo: 'video' | 'buttons' | 'panel';
};

/** A programme that is over, of whichever channel. The ring waits behind it. */
export type Replay = { channel: ChannelDto; programme: EpgEntryDto };

export type PlayerState = {
  request: TvPlaybackRequest | null;
  /** Live: what zapping goes through. */
  ring: readonly ChannelDto[];
  ringIndex: number;
  /** What the ring was called where it was chosen. */
  ringLabel: string | null;
  replay: Replay | null;
  queueIndex: number;
  zone: Zone;
  isOsdVisible: boolean;
  isPaused: boolean;
  isBuffering: boolean;
  errorKey: string | null;
  /** The other half plays. */
  missing: Missing | null;
  picture: Picture | null;
  audio: Tracks;
  text: Tracks;
  textOffsetMs: number;
  rate: number;
  fit: Fit;
  /** A key is held and runs along the seek bar. */
  hold: { goesOnRelease: boolean } | null;
  transport: TransportId;
  button: ButtonId;
  menu: OpenMenu | null;
  /** A channel number being typed. */
  digits: string;
  toastKey: string | null;
  countdown: { nextIndex: number; title: string; secondsLeft: number } | null;
};

const NO_TRACKS: Tracks = { tracks: [], selected: null, isSettled: false };

/** What a new source starts with. */
export const NEW_SOURCE = {
  replay: null,
  isPaused: false,
  isBuffering: true,
  errorKey: null,
  missing: null,
  picture: null,
  audio: NO_TRACKS,
  text: NO_TRACKS,
  textOffsetMs: 0,
} satisfies Partial<PlayerState>;

const CLOSED: PlayerState = {
  ...NEW_SOURCE,
  request: null,
  ring: [],
  ringIndex: 0,
  ringLabel: null,
  queueIndex: 0,
  zone: 'video',
  isOsdVisible: false,
  hold: null,
  rate: 1,
  fit: 'contain',
  transport: 'playpause',
  button: 'audio',
  menu: null,
  digits: '',
  toastKey: null,
  countdown: null,
};

/** The TV player, of which there is one. Its keys, timers and stream all act on this. */
export const usePlayer = create<PlayerState>(() => CLOSED);

/** Apart, since it changes several times a second: only what shows it redraws. */
export const useProgress = create<{ positionSec: number; durationSec: number; scrubSec: number | null }>(
  () => ({ positionSec: 0, durationSec: 0, scrubSec: null }),
);

export const timers = {
  osd: createTimer(),
  digits: createTimer(),
  toast: createTimer(),
  countdown: createTimer(),
  hold: createTimer(),
  menuRepeat: createTimer(),
  progress: createTimer(),
  history: createTimer(),
  panel: createTimer(),
  retry: createTimer(),
};

/** The stream's player, while one is open. */
export let engine: VideoEngine;

export function startPlayer(next: VideoEngine, state: Partial<PlayerState>) {
  engine = next;
  usePlayer.setState({ ...CLOSED, ...state });
  useProgress.setState({ positionSec: 0, durationSec: 0, scrubSec: null });
}

export function endPlayer() {
  for (const timer of Object.values(timers)) timer.stop();
  usePlayer.setState(CLOSED);
}

export const currentChannel = ({ ring, ringIndex }: PlayerState): ChannelDto | null =>
  ring[ringIndex] ?? null;

/** The film, or the episode of the queue that plays now. */
export function currentItem({ request, queueIndex }: PlayerState): PlaybackQueueItem | VodPlayback | null {
  return request?.type === 'vod' ? (request.queue?.[queueIndex] ?? request) : null;
}

export const queueOf = ({ request }: PlayerState) => (request?.type === 'vod' ? (request.queue ?? []) : []);

/** The channel that is on, or whose programme is replayed. */
export const shownChannel = (state: PlayerState) => state.replay?.channel ?? currentChannel(state);

export const isLivePlayer = ({ request }: PlayerState) => request?.type === 'live';

/** One can pause it and go to any place in it. */
export const isFilmLike = ({ request, replay }: PlayerState) => request?.type === 'vod' || replay !== null;

const TOAST_MS = 2400;

export function showToast(toastKey: string) {
  usePlayer.setState({ toastKey });
  timers.toast.start(TOAST_MS, () => usePlayer.setState({ toastKey: null }));
}
