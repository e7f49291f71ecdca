/*
 * Leads from an e-mail address to a session, one step at a time. The address decides between
 * signing in and registering, and both registering and a forgotten password go on to a step that
 * takes a code. Moves made here pass through `goTo`, which also records or removes the awaited
 * code, so a reload can return to it.
 */
import { useEffect, useRef, useState } from 'react';
import { api } from '@/api/api';
import type { AuthSession } from '@/api/contracts/auth';
import { applySession } from '@/app/session';
import { useAttempt } from '@/app/useAttempt';
import { keepAwaitedCode, readAwaitedCode } from './awaitedCode';
import { isEmail, tidyEmail } from './signIn';

/** The service takes no shorter password. */
export const LEAST_LETTERS = 8;

export type SignInStep = 'email' | 'password' | 'create' | 'verify' | 'reset';

const EMPTY = { email: '', password: '', again: '', code: '' };

/** From an address to a session: it signs in, registers, or sets a new password. `goOn` does what the step is for. */
export function useSignInSteps() {
  const [step, setStep] = useState<SignInStep>('email');
  const [fields, setFields] = useState(EMPTY);
  const { isBusy, errorKey, attempt, refuse } = useAttempt();
  const { password, again, code } = fields;
  // Requests get the tidied address, while the field keeps what was typed.
  const email = tidyEmail(fields.email);
  const type = (typed: Partial<typeof EMPTY>) => setFields((known) => ({ ...known, ...typed }));

  // Restores the step and the address only. It sets them directly, since `goTo` would store the
  // address of this first render, which is still empty.
  useEffect(() => {
    void readAwaitedCode().then((awaited) => {
      if (!awaited) return;
      setFields((known) => ({ ...known, email: awaited.email }));
      setStep(awaited.step);
    });
  }, []);

  // A request keeps the `step` of the render it was sent from; the ref tells the present one when
  // the answer comes.
  const shown = useRef(step);
  useEffect(() => {
    shown.current = step;
  }, [step]);
  const goTo = (next: SignInStep) => {
    // Steps that await no code remove the record, so a reload then begins with the address.
    void keepAwaitedCode(next === 'verify' || next === 'reset' ? { step: next, email } : null);
    setStep(next);
    type({ code: '' });
    refuse(null);
  };
  /** Sends something, and leads on unless the user has gone elsewhere meanwhile. */
  const send = (ask: () => Promise<SignInStep>) =>
    attempt(async () => {
      const next = await ask();
      // Asked at 'password' and answered after a return to 'email', the reset step isn't forced on
      // the user.
      if (shown.current === step) goTo(next);
    });
  const enter = async (session: AuthSession) => {
    void keepAwaitedCode(null);
    await applySession(session);
  };

  const forget = () =>
    send(async () => {
      await api.auth.passwordForgot(email);
      // The password typed for signing in mustn't stand in the field for the new one.
      type({ password: '' });
      return 'reset';
    });
  const register = () =>
    send(async () => {
      await api.auth.registerStart(email, password);
      return 'verify';
    });
  const isShort = password.length < LEAST_LETTERS;

  const goOn: Record<SignInStep, () => unknown> = {
    email: () =>
      isEmail(email)
        ? send(async () => ((await api.auth.emailExists(email)).exists ? 'password' : 'create'))
        : refuse('auth.emailInvalid'),
    password: () => attempt(async () => enter(await api.auth.login(email, password))),
    create: () => {
      if (isShort) return refuse('auth.passwordTooShort');
      return password === again ? register() : refuse('auth.passwordMismatch');
    },
    verify: () => attempt(async () => enter(await api.auth.registerVerify(email, code.trim()))),
    reset: () =>
      isShort
        ? refuse('auth.passwordTooShort')
        : attempt(async () => enter(await api.auth.passwordReset(email, code.trim(), password))),
  };
  return {
    step,
    fields,
    type,
    isBusy,
    errorKey,
    goOn: () => void goOn[step](),
    forget: () => void forget(),
    /** After a reload the password is gone, and has to be chosen anew. */
    renewCode: () => void (step === 'reset' ? forget() : password ? register() : goTo('create')),
    // The address stays to be corrected; `goTo` empties the code.
    backToEmail: () => {
      type({ password: '', again: '' });
      goTo('email');
    },
  };
}
