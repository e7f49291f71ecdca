import { useState } from 'react';
import { messageKeyOf } from './messageKeyOf';

/** For forms: one try at a time, and the text key that says what was wrong with the last one. */
export function useAttempt(reasonOf: (error: unknown) => string = messageKeyOf) {
  const [isBusy, setBusy] = useState(false);
  const [errorKey, setErrorKey] = useState<string | null>(null);

  const attempt = async (run: () => Promise<unknown>) => {
    if (isBusy) return;
    setBusy(true);
    setErrorKey(null);
    await run().catch((error) => setErrorKey(reasonOf(error)));
    setBusy(false);
  };
  return { isBusy, errorKey, attempt, refuse: setErrorKey };
}
