/*
 * Lets the user pick the app's language from a grid of two columns in which the current one is
 * ticked. Picking calls `choose` and stays on the step, so the tick moves with the new value; only
 * the button leads on.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { useAppLanguage } from '@/data/settings/appLanguage';
import { LOCALE_ENDONYMS, type Locale, SUPPORTED_LOCALES } from '@/i18n/i18n';
import { FocusList } from '@/native/list/FocusList';
import { CheckIcon } from '@/tv/ui/icons';
import { TvButton } from '@/tv/ui/TvButton';
import { text, theme } from '@/tv/ui/theme';
import type { StepProps } from './FirstRun';
import { StepFrame } from './StepFrame';

export function LanguageStep({ step, onContinue, onEnd }: StepProps) {
  const { t } = useTranslation();
  // `current` marks the ticked row and is also where the list starts.
  const { value: current, choose } = useAppLanguage();
  return (
    <StepFrame
      step={step}
      title={t('tv.onboarding.languageTitle')}
      subtitle={t('tv.onboarding.languageBody')}
      onEnd={onEnd}
      actions={<TvButton stretch size="large" label={t('tv.onboarding.next')} onSelect={onContinue} />}
    >
      <FocusList
        hasTVPreferredFocus
        columns={2}
        items={IN_COLUMNS.map((id) => ({ id, isChosen: id === current }))}
        startId={current}
        lineSize={52}
        drawItem={drawLanguage}
        onItemSelect={({ id }) => choose(id as Locale)}
        style={styles.list}
        testID="languages"
      />
    </StepFrame>
  );
}

/** Read from top to bottom, then on in the second column. */
const ROWS = Math.ceil(SUPPORTED_LOCALES.length / 2);
/**
 * The list fills row by row, so the locales are interleaved to read down the columns. Five of
 * them, A to E, give 3 rows and the order A, D, B, E, C, drawn as A D, B E and C. With an odd
 * count the last slice is empty and adds no hole.
 */
const IN_COLUMNS = SUPPORTED_LOCALES.slice(0, ROWS).flatMap((locale, i) => [
  locale,
  ...SUPPORTED_LOCALES.slice(ROWS + i, ROWS + i + 1),
]);

/**
 * Later styles win, so the ink colour comes last: a chosen row that has the focus is drawn in ink,
 * not in the accent.
 */
const drawLanguage = ({ id, isChosen }: { id: Locale; isChosen: boolean }, focused: boolean) => (
  <View style={[styles.row, focused && styles.focused]}>
    <Text numberOfLines={1} style={[styles.name, isChosen && styles.chosen, focused && styles.ink]}>
      {LOCALE_ENDONYMS[id]}
    </Text>
    {isChosen && <CheckIcon size={16} color={focused ? theme.colors.focusInk : theme.colors.accent} />}
  </View>
);

/**
 * Two rows of 298 make 596, which fits the 620. The height of 46 leaves 6 of the 52 per line as a
 * gap.
 */
const styles = StyleSheet.create({
  list: { flex: 1, maxWidth: 620 },
  row: {
    width: 298,
    height: 46,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: 16,
    borderRadius: theme.radius.md,
  },
  focused: { backgroundColor: theme.colors.focusRing },
  name: { ...text.heading, flex: 1, color: theme.colors.textSecondary },
  chosen: { color: theme.colors.accent },
  ink: { color: theme.colors.focusInk },
});
