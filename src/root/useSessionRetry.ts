import { useEffect } from 'react';
import { ensureSession } from '@/app/session';
import { onAppStateChange, onNetworkReturn } from '@/native/appState';

const RETRY_MS = 30_000;

/** While the service hasn't confirmed the session, the device tries again by itself. */
export function useSessionRetry(isMissing: boolean) {
  useEffect(() => {
    if (!isMissing) return;
    const timer = setInterval(ensureSession, RETRY_MS);
    const releases = [
      onAppStateChange((active) => active && void ensureSession()),
      onNetworkReturn(() => void ensureSession()),
    ];
    return () => {
      clearInterval(timer);
      for (const release of releases) release();
    };
  }, [isMissing]);
}
