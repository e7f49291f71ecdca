import { cancelLaunch } from '@/playback/launch';
import { focusRail, isRailFocused } from './rail';
import { closeOverlay, navigate, type TvRoute, useTvShell } from './shell';

type Handler = { owner: 'overlay' | TvRoute; depth: number; undo: () => boolean };

/**
 * A page with something to undo hears of Back before it is left. An overlay's handlers are asked only
 * while it is on top. Returns what takes the handler away.
 */
export function registerBackHandler(owner: Handler['owner'], undo: () => boolean): () => void {
  const handler = { owner, undo, depth: useTvShell.getState().overlays.length };
  handlers.add(handler);
  return () => handlers.delete(handler);
}

/** First undoes, then leaves: the overlay, the page for the rail, the rail for home. False at the very end. */
export function handleBack(): boolean {
  if (cancelLaunch()) return true;
  const { overlays, route } = useTvShell.getState();
  const owners = [...handlers].reverse();
  if (overlays.length > 0) {
    const isUndone = owners.some(
      ({ owner, depth, undo }) => owner === 'overlay' && depth === overlays.length && undo(),
    );
    if (!isUndone) closeOverlay();
    return true;
  }
  if (owners.some(({ owner, undo }) => owner === route && undo())) return true;
  if (!isRailFocused()) {
    focusRail();
    return true;
  }
  if (route === 'home') return false;
  navigate('home');
  return true;
}

const handlers = new Set<Handler>();
