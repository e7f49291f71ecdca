import { type ButtonId, playing, timers, useOsd } from './osdStore';

const HIDE_MS = 5000;

/** Shows what is playing for a while, without giving it the keys. */
export function showInfo() {
  useOsd.setState({ isOsdVisible: true });
  hideSoon();
}

export function focusTransport() {
  useOsd.setState({ zone: 'transport', transport: 'playpause', isOsdVisible: true });
  hideSoon();
}

export function focusButtons(button: ButtonId = useOsd.getState().button) {
  useOsd.setState({ zone: 'buttons', button, isOsdVisible: true });
  hideSoon();
}

/** Back to where it was opened. */
export function closeMenu() {
  const { menu } = useOsd.getState();
  useOsd.setState({ menu: null, zone: menu?.returnTo === 'panel' ? 'panel' : 'video' });
  if (menu?.returnTo === 'panel') return;
  if (menu?.returnTo === 'buttons') focusButtons();
  else showInfo();
}

/** Stays as long as the user is on it. */
export function focusSeekBar() {
  useOsd.setState({ zone: 'seek', isOsdVisible: true });
  timers.osd.stop();
}

export function hideOsd() {
  timers.osd.stop();
  useOsd.setState({ zone: 'video', isOsdVisible: false });
}

/** Each sign of life gives it its full time again. A paused picture keeps it. */
export function hideSoon() {
  timers.osd.start(HIDE_MS, () => {
    const { scrubSec, zone } = useOsd.getState();
    if (!playing().isPaused && scrubSec === null && !['menu', 'panel', 'countdown'].includes(zone)) hideOsd();
  });
}
