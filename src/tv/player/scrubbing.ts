/*
 * Turns presses and held keys on the seek bar into a mark, scrubSec in the OSD store, and seeks
 * the player only once that mark is committed. Single steps grow with the run of presses, held
 * ones with the time held. Each move builds on the mark if there is one, otherwise on the playing
 * position.
 */
import { seekTo } from '@/playback/controls';
import { focusSeekBar, focusTransport, hideSoon } from './osdState';
import { player, timers, useOsd } from './osdStore';
import { heldStepSec, NEW_RUN, press } from './scrub';

const HOLD_TICK_MS = 150;

/** The bar needs a length. */
export function enterSeekBar(): boolean {
  if (player.progress.getState().durationSec <= 0) return false;
  run = NEW_RUN;
  focusSeekBar();
  return true;
}

/** Moves the mark only; OK goes there. */
export function stepScrub(direction: -1 | 1) {
  const pressed = press(run, Date.now());
  run = pressed.run;
  moveScrub(direction * pressed.stepSec);
}

export function commitScrub() {
  const { scrubSec } = useOsd.getState();
  // Compared with null because 0 is a valid mark: the very start.
  if (scrubSec !== null) seekTo(player, scrubSec);
  dropScrub();
  hideSoon();
}

export const dropScrub = () => useOsd.setState({ scrubSec: null });

/** A held key runs along the bar. One that was pressed elsewhere goes there when it is let go. */
export function holdScrub(direction: -1 | 1) {
  const { hold, zone } = useOsd.getState();
  // The zone was read before this call moves focus to the bar, so it still tells where the key
  // went down.
  if (hold || !enterSeekBar()) return;
  const startedAt = Date.now();
  useOsd.setState({ hold: { goesOnRelease: zone !== 'seek' } });
  const tick = () => {
    if (useOsd.getState().zone !== 'seek') return useOsd.setState({ hold: null });
    moveScrub(direction * heldStepSec(Date.now() - startedAt));
    timers.hold.start(HOLD_TICK_MS, tick);
  };
  tick();
}

export function releaseScrub() {
  timers.hold.stop();
  const { hold, zone } = useOsd.getState();
  useOsd.setState({ hold: null });
  if (!hold?.goesOnRelease || zone !== 'seek') return;
  commitScrub();
  focusTransport();
}

let run = NEW_RUN;

function moveScrub(bySec: number) {
  const { positionSec, durationSec } = player.progress.getState();
  // At 5 s without a mark, a step of -10 wants -5 and is held at 0.
  const wanted = (useOsd.getState().scrubSec ?? positionSec) + bySec;
  useOsd.setState({ scrubSec: Math.min(Math.max(0, wanted), durationSec) });
}
