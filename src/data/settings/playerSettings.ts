/*
 * Turns the stored preferences into choices of audio and subtitle language and of subtitle style.
 * Every change is saved on its own, and the values shown come from the preferences again, so no
 * state is held here.
 */
import { useTranslation } from 'react-i18next';
import type { SubtitleStyle } from '@/api/contracts/userData';
import { usePreferencesEditor } from './usePreferencesEditor';

/** Their own names for themselves; a film is rarely spoken in others. */
const LANGUAGES = [
  { value: 'tr', label: 'Türkçe' },
  { value: 'en', label: 'English' },
  { value: 'de', label: 'Deutsch' },
  { value: 'fr', label: 'Français' },
  { value: 'es', label: 'Español' },
  { value: 'ar', label: 'العربية' },
  { value: 'ru', label: 'Русский' },
];

/**
 * Each `id` is also the name of the preference that is read and saved.
 */
const WISHES = [
  { id: 'preferredAudioLang', titleKey: 'settings.audioDefault', noneKey: 'settings.langOriginal' },
  { id: 'preferredSubLang', titleKey: 'settings.subDefault', noneKey: 'settings.langAuto' },
] as const;

/**
 * The values are part of the text keys: 'small' is labelled by `settings.size_small`, so a new one
 * needs its text.
 */
const SIZES = ['small', 'medium', 'large'] as const;
const BACKGROUNDS = ['none', 'dark'] as const;
export const SUBTITLE_COLORS = [
  { value: '#FFFFFF', labelKey: 'settings.colorWhite' },
  { value: '#FFEB3B', labelKey: 'settings.colorYellow' },
  { value: '#00E5FF', labelKey: 'settings.colorCyan' },
];

export const DEFAULT_SUBTITLE_STYLE: SubtitleStyle = { size: 'medium', color: '#FFFFFF', background: 'dark' };

/** The languages to play in, and what subtitles look like. */
export function usePlayerSettings() {
  const { t } = useTranslation();
  const { preferences, save, ...editor } = usePreferencesEditor();
  const wishes = WISHES.map(({ id, titleKey, noneKey }) => {
    // Null stands for no wish and matches the first option. A stored code outside the list, such
    // as 'it', is shown as it is.
    const value = preferences?.[id] ?? null;
    const options = [{ value: null, label: t(noneKey) }, ...LANGUAGES];
    return {
      id,
      title: t(titleKey),
      options,
      value,
      valueText: options.find((option) => option.value === value)?.label ?? value ?? '',
      choose: (language: string | null) => void save(() => ({ [id]: language })),
    };
  });
  return {
    ...editor,
    wishes,
    style: preferences?.subtitleStyle ?? DEFAULT_SUBTITLE_STYLE,
    // Lays the changes over the stored style, or over the default when there is none: `{ size:
    // 'large' }` alone then saves large, #FFFFFF and dark.
    changeStyle: (changes: Partial<SubtitleStyle>) =>
      void save(({ subtitleStyle }) => ({
        subtitleStyle: { ...(subtitleStyle ?? DEFAULT_SUBTITLE_STYLE), ...changes },
      })),
    sizes: SIZES.map((value) => ({ value, label: t(`settings.size_${value}`) })),
    backgrounds: BACKGROUNDS.map((value) => ({ value, label: t(`settings.bg_${value}`) })),
  };
}
