import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { SubtitleStyle } from '@/api/contracts/userData';
import { usePreferencesEditor } from '@/data/usePreferencesEditor';
import { shownWhole } from '@/native/focus/scrollIntoSight';
import { FocusPressable } from '@/tv/ui/FocusPressable';
import { CheckIcon } from '@/tv/ui/icons';
import { PickerPanel } from '@/tv/ui/PickerPanel';
import { shadow } from '@/tv/ui/shadow';
import { TvButton } from '@/tv/ui/TvButton';
import { text, theme } from '@/tv/ui/theme';
import { GuestNote } from './GuestNote';
import { OpenSubtitlesSection } from './OpenSubtitlesSection';
import { Choice, PaneRow, PaneSection } from './Pane';

const LANGUAGES: Record<string, string> = {
  tr: 'Türkçe',
  en: 'English',
  de: 'Deutsch',
  fr: 'Français',
  es: 'Español',
  ar: 'العربية',
  ru: 'Русский',
};
const SIZES = ['small', 'medium', 'large'] as const;
const COLORS = ['#FFFFFF', '#FFEB3B', '#00E5FF'];
const BACKGROUNDS = ['none', 'dark'] as const;
const DEFAULT_STYLE: SubtitleStyle = { size: 'medium', color: '#FFFFFF', background: 'dark' };

type Wish = 'preferredAudioLang' | 'preferredSubLang';

const WISHES: Record<Wish, { titleKey: string; noneKey: string }> = {
  preferredAudioLang: { titleKey: 'settings.audioDefault', noneKey: 'settings.langOriginal' },
  preferredSubLang: { titleKey: 'settings.subDefault', noneKey: 'settings.langAuto' },
};

/** The languages to play in, and what subtitles look like. */
export function PlayerPane() {
  const { t } = useTranslation();
  const { isSignedIn, preferences, save, feedbackKey } = usePreferencesEditor();
  const [picking, setPicking] = useState<Wish | null>(null);
  if (!isSignedIn || !preferences)
    return <GuestNote title={t('settings.playerTitle')} isSignedIn={isSignedIn} />;
  const style = preferences.subtitleStyle ?? DEFAULT_STYLE;
  const setStyle = (changes: Partial<SubtitleStyle>) =>
    void save(({ subtitleStyle }) => ({
      subtitleStyle: { ...(subtitleStyle ?? DEFAULT_STYLE), ...changes },
    }));
  return (
    <>
      <PaneSection title={t('settings.audiosubTitle')} footer={t(feedbackKey ?? 'settings.audiosubSub')}>
        {(Object.keys(WISHES) as Wish[]).map((wish) => {
          const code = preferences[wish];
          return (
            <PaneRow key={wish} label={t(WISHES[wish].titleKey)}>
              <TvButton
                kind="ghost"
                size="compact"
                label={code ? (LANGUAGES[code] ?? code) : t(WISHES[wish].noneKey)}
                onSelect={() => setPicking(wish)}
              />
            </PaneRow>
          );
        })}
      </PaneSection>
      <OpenSubtitlesSection />
      {/* With the preview of what is chosen. */}
      <View {...shownWhole}>
        <PaneSection title={t('settings.substyleTitle')} footer={feedbackKey && t(feedbackKey)}>
          <PaneRow label={t('settings.substyleSize')}>
            <Choice
              options={SIZES.map((value) => ({ value, label: t(`settings.size_${value}`) }))}
              value={style.size}
              onChoose={(size) => setStyle({ size })}
            />
          </PaneRow>
          <PaneRow label={t('settings.substyleColor')}>
            <View style={styles.swatches}>
              {COLORS.map((color) => (
                <FocusPressable key={color} radius={theme.radius.pill} onPress={() => setStyle({ color })}>
                  <View style={[styles.swatch, { backgroundColor: color }]}>
                    {color === style.color && (
                      <View style={styles.chosen}>
                        <CheckIcon size={12} color={theme.colors.accent} />
                      </View>
                    )}
                  </View>
                </FocusPressable>
              ))}
            </View>
          </PaneRow>
          <PaneRow label={t('settings.substyleBg')}>
            <Choice
              options={BACKGROUNDS.map((value) => ({ value, label: t(`settings.bg_${value}`) }))}
              value={style.background}
              onChoose={(background) => setStyle({ background })}
            />
          </PaneRow>
          <Text style={text.strong}>{t('settings.substylePreview')}</Text>
          <View style={styles.preview}>
            <Text
              style={[
                styles.sample,
                SAMPLE_SIZES[style.size],
                { color: style.color },
                style.background === 'dark' ? styles.dark : shadow,
              ]}
            >
              {t('settings.substyleSample')}
            </Text>
          </View>
        </PaneSection>
      </View>
      {picking && (
        <PickerPanel
          title={t(WISHES[picking].titleKey)}
          options={[
            { value: null, label: t(WISHES[picking].noneKey) },
            ...Object.entries(LANGUAGES).map(([value, label]) => ({ value, label })),
          ]}
          value={preferences[picking]}
          onPick={(code) => void save(() => ({ [picking]: code }))}
          onClose={() => setPicking(null)}
        />
      )}
    </>
  );
}

const SAMPLE_SIZES = {
  small: { fontSize: 16, lineHeight: 22 },
  medium: { fontSize: 20, lineHeight: 27 },
  large: { fontSize: 26, lineHeight: 35 },
};

const styles = StyleSheet.create({
  swatches: { flexDirection: 'row', gap: 8 },
  swatch: { width: 34, height: 34, alignItems: 'center', justifyContent: 'center', borderRadius: 17 },
  chosen: { padding: 3, borderRadius: 9, backgroundColor: 'rgba(0,0,0,0.6)' },
  preview: {
    height: 110,
    alignItems: 'center',
    justifyContent: 'flex-end',
    padding: 14,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: theme.colors.outline,
    borderRadius: theme.radius.md,
    backgroundColor: '#101014',
  },
  sample: { fontFamily: theme.fonts.body, fontWeight: '600', paddingHorizontal: 8, borderRadius: 4 },
  dark: { backgroundColor: 'rgba(0,0,0,0.72)' },
});
