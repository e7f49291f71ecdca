import { useAppLanguage } from './appLanguage';
import { usePreferencesEditor } from './usePreferencesEditor';

/** Playback and adult content as they came; what somebody has arranged, like their groups, stays. */
export function usePreferencesReset() {
  const { value: locale } = useAppLanguage();
  const { feedbackKey, save } = usePreferencesEditor();
  return {
    feedbackKey,
    reset: () => void save(() => ({ autoplayNext: true, adultMode: 'pin', epgUpdateHours: 24, locale })),
  };
}
