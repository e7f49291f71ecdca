import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { deleteAccount, useAuthStore } from '@/app/session';
import { useAttempt } from '@/app/useAttempt';
import { isConfirmed } from './isConfirmed';

/** The account goes for good: a word has to be typed, and the password where there is one. */
export function useAccountDeletion() {
  const { t } = useTranslation();
  const hasPassword = useAuthStore(({ session }) => !!session?.hasPassword);
  const [password, setPassword] = useState('');
  const [typed, setTyped] = useState('');
  const { isBusy, errorKey, attempt, refuse } = useAttempt();
  const word = t('settings.deleteAccountWord');
  const confirm = () => {
    if (!isConfirmed(typed, word)) return refuse('settings.deleteAccountWrongWord');
    void attempt(() => deleteAccount(password));
  };
  return { hasPassword, password, setPassword, word, typed, setTyped, isBusy, errorKey, confirm };
}
