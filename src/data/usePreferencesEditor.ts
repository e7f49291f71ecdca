import { useState } from 'react';
import type { PreferencesDto } from '@/api/contracts/userData';
import { useAuthStore } from '@/app/session';
import { changePreferences, usePreferencesQuery } from './preferences';

/** For settings: what is set, how to change it, and the text that says how the last change went. */
export function usePreferencesEditor() {
  const isSignedIn = useAuthStore(({ session }) => !!session?.userId);
  const { data: preferences } = usePreferencesQuery();
  const [feedbackKey, setFeedbackKey] = useState<string | null>(null);

  /** True once it is saved. A failure has shown its text and taken the change back. */
  const save = async (update: (known: PreferencesDto) => Partial<PreferencesDto>): Promise<boolean> => {
    setFeedbackKey(null);
    const isSaved = await changePreferences(update).then(
      () => true,
      () => false,
    );
    setFeedbackKey(isSaved ? 'settings.saved' : 'settings.prefsError');
    return isSaved;
  };
  return { isSignedIn, preferences, save, feedbackKey };
}
