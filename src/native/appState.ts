/** True while the user has the app in front of them. */
export const isAppActive = () => document.visibilityState === 'visible';

/** The one source for "went to the background" and "is back". Returns the function that ends it. */
export function onAppStateChange(listener: (active: boolean) => void): () => void {
  const report = () => listener(isAppActive());
  document.addEventListener('visibilitychange', report);
  return () => document.removeEventListener('visibilitychange', report);
}

/** The device has got a network again. Returns the function that ends it. */
export function onNetworkReturn(listener: () => void): () => void {
  window.addEventListener('online', listener);
  return () => window.removeEventListener('online', listener);
}
