import { create } from 'zustand';
import { createTimer } from '@/app/timer';
import type { Finger } from '@/native/touch/DragArea';
import { setVolume } from '@/playback/controls';
import type { Player } from '@/playback/playerState';

export type Axis = 'brightness' | 'volume';

/** Less is a tap. */
const TAP_PX = 8;
/** Of the picture's height, for the whole range. */
const RANGE = 0.7;
/** A picture that is all black looks broken. */
const LEAST = { brightness: 0.15, volume: 0 };
/** After its button a level is what a drag changes, wherever it begins. */
const NUDGED_MS = 4000;
const SHOWN_MS = 500;

type Levels = {
  brightness: number;
  /** Which one the sign tells of, and whether it is there. */
  shown: Axis;
  isShown: boolean;
};

export const useLevels = create<Levels>(() => ({ brightness: 1, shown: 'brightness', isShown: false }));

export const isTap = ({ dx, dy }: Finger) => Math.abs(dx) < TAP_PX && Math.abs(dy) < TAP_PX;

/** What a drag changes: null while it may still become a tap, or goes aside. */
export function axisOf({ x, dx, dy, width }: Finger, nudged: Axis | null): Axis | null {
  if (Math.abs(dy) < TAP_PX || Math.abs(dx) > Math.abs(dy)) return null;
  return nudged ?? (x - dx < width / 2 ? 'brightness' : 'volume');
}

/** Up is more. */
export const levelAfter = (axis: Axis, from: number, { dy, height }: Finger) =>
  Math.min(Math.max(LEAST[axis], from - dy / (height * RANGE)), 1);

export const levelOf = (axis: Axis, { state }: Player) =>
  axis === 'volume' ? state.getState().volume : useLevels.getState().brightness;

export function setLevel(axis: Axis, level: number, player: Player) {
  if (axis === 'volume') setVolume(player, level);
  else useLevels.setState({ brightness: level });
  show(axis);
}

/** Its button was pressed. */
export function nudge(axis: Axis) {
  nudged = { axis, at: Date.now() };
  show(axis);
  hideLevelSoon();
}

export const nudgedAxis = () => (Date.now() - nudged.at < NUDGED_MS ? nudged.axis : null);

export const hideLevelSoon = () => sign.start(SHOWN_MS, () => useLevels.setState({ isShown: false }));

function show(shown: Axis) {
  sign.stop();
  useLevels.setState({ shown, isShown: true });
}

const sign = createTimer();
let nudged: { axis: Axis; at: number } = { axis: 'brightness', at: Number.NEGATIVE_INFINITY };
