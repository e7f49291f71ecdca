import { useEffect, useState } from 'react';
import { useAuthStore } from '@/app/session';
import { adoptDeviceLocale } from '@/i18n/i18n';
import { keyValueStore } from '@/native/keyValueStore';

const KEY = 'tesk.tv.onboarded';

/** Whether the TV is still to be set up; `unknown` until the storage has answered. Who signs in has done so. */
export function useFirstRun() {
  const [state, setState] = useState<'unknown' | 'runs' | 'over'>('unknown');
  useEffect(() => {
    void keyValueStore.get(KEY).then(
      async (isOver) => {
        if (isOver) return setState('over');
        if (useAuthStore.getState().session?.userId) {
          setState('over');
          return remember();
        }
        await adoptDeviceLocale().catch(() => {}); // English serves as well
        setState('runs');
      },
      () => setState('over'),
    );
  }, []);
  const end = () => {
    setState('over');
    remember();
  };
  return { state, end };
}

const remember = () => void keyValueStore.set(KEY, '1').catch(() => {}); // then it is offered again
