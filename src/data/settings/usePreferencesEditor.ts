import { useRef, useState } from 'react';
import type { PreferencesDto } from '@/api/contracts/userData';
import { messageKeyOf } from '@/app/messageKeyOf';
import { useIsSignedIn } from '@/app/session';
import { changePreferences, usePreferencesQuery } from '@/data/preferences';

/** For settings: what is set, how to change it, and the text that says how the last change went. */
export function usePreferencesEditor() {
  const isSignedIn = useIsSignedIn();
  const { data: preferences, error, refetch } = usePreferencesQuery();
  const [feedbackKey, setFeedbackKey] = useState<string | null>(null);

  const latest = useRef(0);

  /** True once it is saved. A failure has shown its text and taken the change back. */
  const save = async (update: (known: PreferencesDto) => Partial<PreferencesDto>): Promise<boolean> => {
    setFeedbackKey(null);
    latest.current += 1;
    const mine = latest.current;
    const isSaved = await changePreferences(update).then(
      () => true,
      () => false,
    );
    if (!isSaved) setFeedbackKey('settings.prefsError');
    else if (mine === latest.current) setFeedbackKey('settings.saved'); // the others were answered before it
    return isSaved;
  };
  return {
    isSignedIn,
    isReady: isSignedIn && !!preferences,
    preferences,
    /** Why there are none. */
    problemKey: !preferences && error ? messageKeyOf(error) : null,
    retry: refetch,
    save,
    feedbackKey,
  };
}
