import { platform } from './device';

/** True when the key has done its work here. */
type BackListener = () => boolean;

/** Asked before those that came earlier. Returns what takes it away. */
export function onHardwareBack(listener: BackListener): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

/** A modal lies over everything, so it is asked before all others. */
export function onModalBack(listener: BackListener): () => void {
  modalListeners.add(listener);
  return () => modalListeners.delete(listener);
}

/** False when nobody wanted the key; the platform may then leave the app. */
export const pressBack = () => [...listeners, ...modalListeners].reverse().some((listener) => listener());

const listeners = new Set<BackListener>();
const modalListeners = new Set<BackListener>();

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
