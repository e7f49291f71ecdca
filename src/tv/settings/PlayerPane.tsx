/*
 * Draws the player settings and hands each change straight to the hook that holds them, so there
 * is no save button. Until that hook is ready, a waiting card stands in for everything. After
 * that, one card opens a picker for a language wish, and another changes the subtitle style and
 * shows the result on a sample line. Both cards report the hook's one `feedbackKey` in their
 * footers.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { SUBTITLE_COLORS, usePlayerSettings } from '@/data/settings/playerSettings';
import { shownWhole } from '@/native/focus/scrollIntoSight';
import { FocusPressable } from '@/tv/ui/FocusPressable';
import { CheckIcon } from '@/tv/ui/icons';
import { PickerPanel } from '@/tv/ui/PickerPanel';
import { shadow } from '@/tv/ui/shadow';
import { TvButton } from '@/tv/ui/TvButton';
import { text, theme } from '@/tv/ui/theme';
import { OpenSubtitlesSection } from './OpenSubtitlesSection';
import { Choice, PaneRow, PaneSection } from './Pane';
import { OwnSettingsWait } from './PaneWait';

/** The languages to play in, and what subtitles look like. */
export function PlayerPane() {
  const { t } = useTranslation();
  const player = usePlayerSettings();
  const { isReady, feedbackKey, wishes, style, changeStyle } = player;
  // Keeps just the id. The wish is looked up again on every render, so an open picker shows the
  // current value and options and not a copy from when it was opened.
  const [pickingId, setPickingId] = useState<string | null>(null);
  // The hooks above have to stay before this return, because React needs the same hooks in the
  // same order on every render. `player` is passed whole, as it also carries the sign-in state,
  // the problem and the retry that the waiting card reads.
  if (!isReady) return <OwnSettingsWait title={t('settings.playerTitle')} of={player} />;
  // Undefined while no id is set, and also when the wish with that id is gone, so the picker then
  // disappears without further handling.
  const picking = wishes.find(({ id }) => id === pickingId);
  // Each `changeStyle` call names just the field that changes, such as `{ size }`. The picker's
  // `onPick` doesn't touch `pickingId`; it is `onClose` that clears it.
  return (
    <>
      <PaneSection
        hasRows
        title={t('settings.audiosubTitle')}
        footer={t(feedbackKey ?? 'settings.audiosubSub')}
      >
        {wishes.map(({ id, title, valueText }) => (
          <PaneRow key={id} label={title}>
            <TvButton kind="ghost" size="compact" label={valueText} onSelect={() => setPickingId(id)} />
          </PaneRow>
        ))}
      </PaneSection>
      <OpenSubtitlesSection />
      {/* With the preview of what is chosen. */}
      <View {...shownWhole}>
        <PaneSection hasRows title={t('settings.substyleTitle')} footer={feedbackKey && t(feedbackKey)}>
          <PaneRow label={t('settings.substyleSize')}>
            <Choice options={player.sizes} value={style.size} onChoose={(size) => changeStyle({ size })} />
          </PaneRow>
          <PaneRow label={t('settings.substyleColor')}>
            <View style={styles.swatches}>
              {SUBTITLE_COLORS.map(({ value: color, labelKey }) => (
                <FocusPressable
                  key={color}
                  accessibilityLabel={t(labelKey)}
                  radius={theme.radius.pill}
                  onPress={() => changeStyle({ color })}
                >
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
              options={player.backgrounds}
              value={style.background}
              onChoose={(background) => changeStyle({ background })}
            />
          </PaneRow>
          <View style={styles.shown}>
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
          </View>
        </PaneSection>
      </View>
      {picking && (
        <PickerPanel
          title={picking.title}
          options={picking.options}
          value={picking.value}
          onPick={picking.choose}
          onClose={() => setPickingId(null)}
        />
      )}
    </>
  );
}

/**
 * Needs an entry for every value `style.size` can have. The preview is 110 high with 14 of padding
 * above and below, which leaves about 82, so two lines of the large sample (2 × 35 = 70) still
 * fit.
 */
const SAMPLE_SIZES = {
  small: { fontSize: 16, lineHeight: 22 },
  medium: { fontSize: 20, lineHeight: 27 },
  large: { fontSize: 26, lineHeight: 35 },
};

/**
 * The round shapes depend on matching numbers: a swatch of 34 has a radius of 17, and the tick of
 * 12 with 3 of padding on both sides makes a disc of 18 with a radius of 9. Change them together.
 */
const styles = StyleSheet.create({
  swatches: { flexDirection: 'row', gap: 8 },
  swatch: { width: 34, height: 34, alignItems: 'center', justifyContent: 'center', borderRadius: 17 },
  chosen: { padding: 3, borderRadius: 9, backgroundColor: 'rgba(0,0,0,0.6)' },
  shown: { gap: 8, marginTop: 4 },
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
