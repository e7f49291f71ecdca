import { useState } from 'react';
import { api } from '@/api/api';
import { applySession } from '@/app/session';
import { useAttempt } from '@/app/useAttempt';

export const tidyEmail = (typed: string) => typed.trim().toLowerCase();

/** Whether it can be one at all; the service knows better. */
export const isEmail = (typed: string) => /.@.+\../.test(tidyEmail(typed));

/** E-mail address and password, on a device that can't register anybody. */
export function useSignInForm() {
  const [email, setEmail] = useState('');
  const [password, setPassword] = useState('');
  const { isBusy, errorKey, attempt, refuse } = useAttempt();

  const submit = () => {
    const problem = problemOf(email, password);
    if (problem) return refuse(problem);
    void attempt(async () => applySession(await api.auth.login(tidyEmail(email), password)));
  };
  return { email, setEmail, password, setPassword, isBusy, errorKey, submit };
}

function problemOf(email: string, password: string): string | null {
  if (!isEmail(email)) return 'settings.emailInvalid';
  return password ? null : 'auth.passwordRequired';
}
