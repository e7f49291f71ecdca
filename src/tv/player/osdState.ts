import { type ButtonId, timers, usePlayer, useProgress } from './playerStore';

const HIDE_MS = 5000;

/** Shows what is playing for a while, without giving it the keys. */
export function showInfo() {
  usePlayer.setState({ isOsdVisible: true });
  hideSoon();
}

export function focusTransport() {
  usePlayer.setState({ zone: 'transport', transport: 'playpause', isOsdVisible: true });
  hideSoon();
}

export function focusButtons(button: ButtonId = usePlayer.getState().button) {
  usePlayer.setState({ zone: 'buttons', button, isOsdVisible: true });
  hideSoon();
}

/** Back to where it was opened. */
export function closeMenu() {
  const { menu } = usePlayer.getState();
  usePlayer.setState({ menu: null, zone: menu?.returnTo === 'panel' ? 'panel' : 'video' });
  if (menu?.returnTo === 'panel') return;
  if (menu?.returnTo === 'buttons') focusButtons();
  else showInfo();
}

/** Stays as long as the user is on it. */
export function focusSeekBar() {
  usePlayer.setState({ zone: 'seek', isOsdVisible: true });
  timers.osd.stop();
}

export function hideOsd() {
  timers.osd.stop();
  usePlayer.setState({ zone: 'video', isOsdVisible: false });
}

/** Each sign of life gives it its full time again. A paused picture keeps it. */
export function hideSoon() {
  timers.osd.start(HIDE_MS, () => {
    const { isPaused, zone } = usePlayer.getState();
    const isScrubbing = useProgress.getState().scrubSec !== null;
    if (!isPaused && !isScrubbing && !['menu', 'panel', 'countdown'].includes(zone)) hideOsd();
  });
}
