import { useEffect, useEffectEvent, useState } from 'react';
import { api } from '@/api/api';
import type { LinkCodeRes } from '@/api/contracts/auth';
import { serviceNow } from '@/api/http';
import { applySession, useAuthStore } from '@/app/session';
import { useAttempt } from '@/app/useAttempt';

const POLL_MS = 3000;
/** A code that is shown again must leave the time to type it. */
const LEAST_LEFT_MS = 60_000;

/** A code that signs this device in once it is entered on a phone. It is watched while the screen is open. */
export function useLinkCode() {
  const [code, setCode] = useState(() => (held && msLeft(held) > LEAST_LEFT_MS ? held : null));
  const [isExpired, setExpired] = useState(false);
  const { isBusy, errorKey, attempt } = useAttempt();

  const renew = () =>
    attempt(async () => {
      held = await api.auth.createLinkCode();
      setCode(held);
      setExpired(false);
    });
  const begin = useEffectEvent(() => void (code ?? renew()));
  useEffect(() => begin(), []);

  useEffect(() => {
    if (!code || isExpired) return;
    const poll = setInterval(async () => {
      if (msLeft(code) <= 0) return setExpired(true);
      const session = await api.auth.session().catch(() => null); // the next one may come through
      if (session?.userId) await applySession(session).catch(() => {}); // the session's own screen tells
    }, POLL_MS);
    return () => clearInterval(poll);
  }, [code, isExpired]);

  return { code, isExpired, isBusy, errorKey, renew };
}

/** Survives its screen, so that whoever looks again finds the code that they are typing. */
let held: LinkCodeRes | null = null;

/** It is no good to another session than the one that asked for it. */
useAuthStore.subscribe(({ session }, former) => {
  if (session !== former.session) held = null;
});

const msLeft = ({ expiresAt }: LinkCodeRes) => Date.parse(expiresAt) - serviceNow();

/** As one types it: without what a browser adds by itself. */
export const readableUrl = (url: string) => url.replace(/^https?:\/\//i, '').replace(/\?.*$/, '');
