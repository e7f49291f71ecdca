import { useEffect, useState } from 'react';
import { useAuthStore } from '@/app/session';
import { adoptDeviceLocale } from '@/i18n/i18n';
import { keyValueStore } from '@/native/keyValueStore';

/**
 * Whether the device is still to be set up; `unknown` until the storage has answered. Who signs in has done so.
 * Each interface remembers it under a key of its own.
 */
export function useFirstRun(key: string) {
  const [state, setState] = useState<'unknown' | 'runs' | 'over'>('unknown');
  useEffect(() => {
    void keyValueStore.get(key).then(
      async (isOver) => {
        if (isOver) return setState('over');
        if (useAuthStore.getState().session?.userId) {
          setState('over');
          return remember(key);
        }
        await adoptDeviceLocale().catch(() => {}); // English serves as well
        setState('runs');
      },
      () => setState('over'),
    );
  }, [key]);
  const end = () => {
    setState('over');
    remember(key);
  };
  return { state, end };
}

const remember = (key: string) => void keyValueStore.set(key, '1').catch(() => {}); // then it is offered again
