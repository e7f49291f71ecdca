/*
 * Holds the form that sets a password, from opening it to the note that it worked. `save` checks
 * the new password here before anything is sent, and only a successful call closes the form.
 */
import { useState } from 'react';
import { api } from '@/api/api';
import { notePassword, useAuthStore } from '@/app/session';
import { useAttempt } from '@/app/useAttempt';
import { LEAST_LETTERS } from './signInSteps';

const EMPTY = { current: '', next: '', repeated: '' };

/** Another password for the account, or its first one. */
export function usePasswordChange() {
  const hasPassword = useAuthStore(({ session }) => !!session?.hasPassword);
  const [isOpen, setOpen] = useState(false);
  const [isChanged, setChanged] = useState(false);
  const [fields, setFields] = useState(EMPTY);
  const { isBusy, errorKey, attempt, refuse } = useAttempt();
  const close = () => {
    setOpen(false);
    setFields(EMPTY);
    refuse(null);
  };
  const save = () => {
    const { current, next, repeated } = fields;
    // Length comes first, so two short passwords that differ are told to be too short.
    if (next.length < LEAST_LETTERS) return refuse('settings.passwordTooShort');
    if (next !== repeated) return refuse('settings.passwordMismatch');
    void attempt(async () => {
      // When this fails, nothing below runs: the form stays open with its fields.
      await api.auth.passwordChange(current, next);
      close();
      setChanged(true);
      notePassword();
    });
  };
  return {
    hasPassword,
    isOpen,
    open: () => {
      // The note of an earlier change goes once the form is opened again.
      setChanged(false);
      setOpen(true);
    },
    close,
    fields,
    type: (typed: Partial<typeof EMPTY>) => setFields((known) => ({ ...known, ...typed })),
    isChanged,
    isBusy,
    errorKey,
    save,
  };
}
