import { platform } from './device';
import { createKeyListeners } from './focus/keyListeners';
import { focusEngine } from './focus/screenFocus';

/** True when the key has done its work here. */
type BackListener = () => boolean;

const listeners = createKeyListeners<BackListener>();

/** Asked before those that came earlier, unless a modal lies over the component. */
export const useHardwareBack = (listener: BackListener) => listeners.useListener(listener);

/** False when nobody wanted the key; the platform may then leave the app. */
export function pressBack(): boolean {
  const modal = focusEngine.topModal();
  const isUsed = listeners
    .inFront()
    .reverse()
    .some(({ listener }) => listener());
  if (!isUsed) modal?.close?.();
  return isUsed || modal !== null;
}

const STEP = 'back';

/**
 * A phone's own Back takes a step in the browser's history, so after each touch there is one to take. On
 * the first page the next one leaves.
 */
function keepAStep() {
  if (history.state !== STEP) history.pushState(STEP, '');
}

if (!platform.isTV) {
  window.addEventListener('click', keepAStep, true);
  window.addEventListener('popstate', ({ state }) => {
    if (state !== STEP && pressBack()) keepAStep();
  });
}
