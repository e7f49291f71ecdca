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
