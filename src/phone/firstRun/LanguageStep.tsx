/*
 * Lets the user pick the language of the app from tiles that act as one radio group. A press goes
 * straight to `choose` of `useAppLanguage`, and the tile whose value equals the current one is
 * drawn as chosen. Nothing is kept here, so the setting itself is what the tiles show.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { useAppLanguage } from '@/data/settings/appLanguage';
import { Touchable } from '@/native/touch/Touchable';
import { Button } from '@/phone/ui/Button';
import { CheckIcon } from '@/phone/ui/icons';
import { colors, mradius, space, text } from '@/phone/ui/theme';
import type { StepProps } from './FirstRun';
import { StepFrame } from './StepFrame';

/**
 * Choosing doesn't lead on. Only the button calls `onContinue`, so a user may try several
 * languages, or go on with the one already set.
 */
export function LanguageStep({ onContinue }: StepProps) {
  const { t } = useTranslation();
  const { options, value, choose } = useAppLanguage();
  return (
    <StepFrame
      title={t('onboarding.languageTitle')}
      sub={t('onboarding.languageSub')}
      actions={<Button size="large" label={t('onboarding.next')} onPress={onContinue} />}
    >
      <View role="radiogroup" aria-label={t('onboarding.languageTitle')} style={styles.tiles}>
        {options.map((option) => {
          // Worked out from the setting at each draw, not from the last press: a choice that
          // didn't take hold isn't marked.
          const isChosen = option.value === value;
          return (
            <Touchable
              key={option.value}
              role="radio"
              checked={isChosen}
              onPress={() => choose(option.value)}
              style={[styles.tile, isChosen && styles.chosen]}
            >
              <View style={styles.texts}>
                <Text numberOfLines={1} style={[text.strong, isChosen && styles.accent]}>
                  {option.label}
                </Text>
                <Text style={styles.code}>{option.value.toUpperCase()}</Text>
              </View>
              {isChosen && <CheckIcon size={20} color={colors.accent} />}
            </Touchable>
          );
        })}
      </View>
    </StepFrame>
  );
}

/**
 * Two tiles of 48.5% fill 97% of a row, so a third wraps and the 3% left over becomes the gap
 * between them. With an odd number of options the last tile stands alone at the start of its row.
 */
const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', rowGap: 10 },
  tile: {
    width: '48.5%',
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 60,
    paddingHorizontal: space.md - 2,
    borderWidth: 1,
    borderColor: colors.outline,
    borderRadius: mradius.lg,
    backgroundColor: colors.surface,
  },
  chosen: { borderColor: colors.accent, backgroundColor: colors.accentSoft },
  texts: { flex: 1, minWidth: 0 },
  accent: { color: colors.accent },
  code: { ...text.figures, marginTop: 3, color: colors.textSecondary, fontWeight: '500' },
});
