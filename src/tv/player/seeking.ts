/*
 * Pauses, resumes and seeks the engine, and keeps the mark that is moved along the seek bar before
 * a seek. The mark lives beside the position in the progress store, and seekTo clears it in the
 * same update that sets the new position. Pausing and resuming also steer the saving of progress
 * and the scrobbles.
 */
import { focusSeekBar, focusTransport, hideSoon } from './osdState';
import { engine, timers, usePlayer, useProgress } from './playerStore';
import { saveProgress, saveProgressRegularly, scrobble } from './reporting';
import { heldStepSec, NEW_RUN, press } from './scrub';

const HOLD_TICK_MS = 150;

export function togglePause() {
  const isPaused = !usePlayer.getState().isPaused;
  usePlayer.setState({ isPaused });
  if (isPaused) {
    engine.pause();
    timers.osd.stop(); // it stays as long as the picture stands
    // Stopped before the save below, so that no regular save follows while the film stands.
    timers.progress.stop();
    saveProgress();
    scrobble('pause');
  } else {
    engine.play();
    hideSoon();
    // Counts from one again: three intervals keep the place locally and the fourth, after 20 s,
    // sends it.
    saveProgressRegularly();
    scrobble('start');
  }
}

export function seekBy(seconds: number) {
  const { positionSec } = useProgress.getState();
  seekTo(Math.max(0, positionSec + seconds));
}

/** The bar needs a length. */
export function enterSeekBar(): boolean {
  if (useProgress.getState().durationSec <= 0) return false;
  run = NEW_RUN;
  focusSeekBar();
  return true;
}

/** Moves the mark only; OK goes there. */
export function stepScrub(direction: -1 | 1) {
  const pressed = press(run, Date.now());
  // The run has to be stored for the next press to lengthen it: presses 1 to 4 move 10 s each, the
  // fifth 30 s.
  run = pressed.run;
  moveScrub(direction * pressed.stepSec);
}

export function commitScrub() {
  const { scrubSec } = useProgress.getState();
  if (scrubSec !== null) seekTo(scrubSec);
  hideSoon();
}

export const dropScrub = () => useProgress.setState({ scrubSec: null });

/** A held key runs along the bar. One that was pressed elsewhere goes there when it is let go. */
export function holdScrub(direction: -1 | 1) {
  const { hold, zone } = usePlayer.getState();
  if (hold || !enterSeekBar()) return;
  const startedAt = Date.now();
  usePlayer.setState({ hold: { goesOnRelease: zone !== 'seek' } });
  const tick = () => {
    if (usePlayer.getState().zone !== 'seek') return usePlayer.setState({ hold: null });
    moveScrub(direction * heldStepSec(Date.now() - startedAt));
    timers.hold.start(HOLD_TICK_MS, tick);
  };
  // The first tick runs at once, so even a short hold moves the mark by 10 s.
  tick();
}

export function releaseScrub() {
  timers.hold.stop();
  const { hold, zone } = usePlayer.getState();
  usePlayer.setState({ hold: null });
  if (!hold?.goesOnRelease || zone !== 'seek') return;
  commitScrub();
  focusTransport();
}

let run = NEW_RUN;

function moveScrub(bySec: number) {
  const { scrubSec, positionSec, durationSec } = useProgress.getState();
  const wanted = (scrubSec ?? positionSec) + bySec;
  useProgress.setState({ scrubSec: Math.min(Math.max(0, wanted), durationSec) });
}

function seekTo(positionSec: number) {
  engine.seek(positionSec);
  // Set without waiting for the stream to report, so a seekBy that follows at once counts from the
  // new place.
  useProgress.setState({ positionSec, scrubSec: null });
}
