import { create } from 'zustand';
import { createTimer } from '@/app/timer';
import type { Player, PlayerState } from '@/playback/playerState';

/** What the keys act on. In the panel the focus moves by itself, as on a page. */
export type Zone = 'video' | 'transport' | 'seek' | 'buttons' | 'menu' | 'panel' | 'countdown';

export type TransportId = 'prev' | 'seekback' | 'playpause' | 'seekfwd' | 'next';
export type MenuKind = 'audio' | 'subtitle' | 'quality' | 'speed';
export type PlayerAction = MenuKind | 'favorite' | 'zoom';
export type ButtonId = PlayerAction | 'live';

export type OpenMenu = {
  kind: MenuKind;
  /** The id of the selected row: others may come and go around it. */
  row: string;
  /** The subtitles from outside the stream, in place of its own. */
  isOnline: boolean;
  returnTo: 'video' | 'buttons' | 'panel';
};

export type OsdState = {
  zone: Zone;
  isOsdVisible: boolean;
  /** Where the user wants to go in the film. */
  scrubSec: number | null;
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

const CLOSED: OsdState = {
  zone: 'video',
  isOsdVisible: false,
  scrubSec: null,
  hold: null,
  transport: 'playpause',
  button: 'audio',
  menu: null,
  digits: '',
  toastKey: null,
  countdown: null,
};

/** Where the remote's keys are, and what lies over the picture for them. */
export const useOsd = create<OsdState>(() => CLOSED);

/** A menu that was opened in the panel lies over it. */
export const showsPanel = ({ zone, menu }: OsdState) => zone === 'panel' || menu?.returnTo === 'panel';

export const timers = {
  osd: createTimer(),
  digits: createTimer(),
  toast: createTimer(),
  countdown: createTimer(),
  hold: createTimer(),
  menuRepeat: createTimer(),
  panel: createTimer(),
};

/** What the keys act on while the television shows one. */
export let player: Player;

export const playing = (): PlayerState => player.state.getState();

export function takePlayer(next: Player) {
  player = next;
  useOsd.setState(CLOSED);
}

export function closeOsd() {
  for (const timer of Object.values(timers)) timer.stop();
  useOsd.setState(CLOSED);
}

const TOAST_MS = 2400;

export function showToast(toastKey: string) {
  useOsd.setState({ toastKey });
  timers.toast.start(TOAST_MS, () => useOsd.setState({ toastKey: null }));
}
