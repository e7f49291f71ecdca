import { useState, useSyncExternalStore } from 'react';
import { useWindowDimensions } from 'react-native';
import { editedField } from './focus/editedField';

/** Phones that can't let a page fill the screen have nothing to turn it with either. */
export const canFillScreen =
  !!globalThis.document?.fullscreenEnabled && 'lock' in (globalThis.screen?.orientation ?? {});

type Turnable = { lock(to: 'landscape'): Promise<void> };

/** The whole page, since sheets lie beside the picture; a phone turns it. Has to follow a tap. */
export async function fillScreen() {
  try {
    await document.documentElement.requestFullscreen({ navigationUI: 'hide' });
    await (screen.orientation as unknown as Turnable).lock('landscape');
  } catch {
    // a computer's screen can't be turned, and is wide already
  }
}

/** The phone may turn as it is held again. */
export function leaveFullScreen() {
  if (!document.fullscreenElement) return;
  screen.orientation.unlock();
  void document.exitFullscreen();
}

export const useIsScreenFilled = () => useSyncExternalStore(onFullScreenChange, isScreenFilled);

export const isScreenFilled = () => !!document.fullscreenElement;

function onFullScreenChange(listener: () => void) {
  document.addEventListener('fullscreenchange', listener);
  return () => document.removeEventListener('fullscreenchange', listener);
}

/** The window is wider than tall. That a keyboard makes it lower doesn't count. */
export function useIsWide(): boolean {
  const { width, height } = useWindowDimensions();
  const [isWide, setWide] = useState(width > height);
  if (isWide !== width > height && !editedField()) setWide(!isWide);
  return isWide;
}
