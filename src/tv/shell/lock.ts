import { unlockAdultGate } from '@/app/adultGate';
import { adultAccess } from '@/data/adult';
import { useTvShell } from './shell';

/** Does what OK asks for, for adult content after the PIN. Where that is hidden, nothing opens or asks. */
export function pastTheLock(isAdult: boolean, action: () => void) {
  const access = isAdult ? adultAccess() : 'open';
  if (access === 'open') action();
  if (access === 'locked') useTvShell.setState({ awaitsPin: action });
}

/** The PIN was right. One that is accepted after Cancel unlocks, and opens nothing. */
export function unlock() {
  const { awaitsPin } = useTvShell.getState();
  unlockAdultGate();
  cancelPin();
  awaitsPin?.();
}

export const cancelPin = () => useTvShell.setState({ awaitsPin: null });
