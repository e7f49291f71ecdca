import { useState } from 'react';
import { api } from '@/api/api';
import { ApiRequestError } from '@/api/http';
import { messageKeyOf } from '@/app/messageKeyOf';
import { useAttempt } from '@/app/useAttempt';
import { tvLink } from './tvLink';

const FEWEST_SIGNS = 4;
const MOST_SIGNS = 12;

/** Signs a television in to this account by the code on its screen; the television's own link brings it along. */
export function useTvCode() {
  const [code, setCode] = useState(() => tidyCode(codeOfLink));
  const [isOpen, setOpen] = useState(code !== '');
  const [isDone, setDone] = useState(false);
  const { isBusy, errorKey, attempt } = useAttempt(problemOf);
  return {
    code,
    type: (typed: string) => setCode(tidyCode(typed)),
    isOpen,
    turn: () => {
      setDone(false);
      setOpen(!isOpen);
    },
    isDone,
    isBusy,
    errorKey,
    send: () => {
      if (code.length < FEWEST_SIGNS) return;
      void attempt(async () => {
        await api.auth.linkClaim(code);
        codeOfLink = '';
        setCode('');
        setOpen(false);
        setDone(true);
      });
    },
  };
}

/** Used once: signing in before that shows the page anew, and the code is still wanted. */
let codeOfLink = tvLink?.code ?? '';

/** The television spaces it out, and keyboards begin in small letters. */
export const tidyCode = (typed: string) =>
  typed
    .toUpperCase()
    .replace(/[^A-Z0-9]/g, '')
    .slice(0, MOST_SIGNS);

const problemOf = (error: unknown) =>
  error instanceof ApiRequestError && error.code === 'link_code_invalid'
    ? 'settings.linkTvInvalid'
    : messageKeyOf(error);
