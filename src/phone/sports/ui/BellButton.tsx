/*
 * Draws the bell of a match as a button, and toggles it with toggleBell on a press. It keeps no
 * state of its own: the caller passes in the bell, which decides the label, the colour and whether
 * the icon is filled. A change is therefore seen only when the caller renders it with another
 * bell.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet } from 'react-native';
import type { FixtureCardDto } from '@/api/contracts/sports';
import { BELL_TEXTS, type Bell, toggleBell } from '@/data/sports/bells';
import { Touchable } from '@/native/touch/Touchable';
import { BellIcon } from '@/phone/ui/icons';
import { colors, TOUCH } from '@/phone/ui/theme';

type BellButtonProps = {
  match: FixtureCardDto;
  bell: Bell;
  /** Stands by itself, not at the end of a row. */
  isFramed?: boolean;
};

/** Reminds of a match before it begins. `useBells` tells which bell it has, if any. */
export function BellButton({ match, bell, isFramed = false }: BellButtonProps) {
  const { t } = useTranslation();
  return (
    <Touchable
      label={t(BELL_TEXTS[bell])}
      onPress={() => toggleBell(match)}
      style={[styles.button, isFramed && [styles.frame, styles[bell]]]}
    >
      <BellIcon size={20} color={INKS[bell]} filled={bell === 'set'} />
    </Touchable>
  );
}

/**
 * Here too the type demands an entry for each Bell, so none can go without a colour.
 */
const INKS: Record<Bell, string> = { off: colors.textSecondary, set: colors.accent, failed: colors.live };

/**
 * The styles off, set and failed are looked up by the value of the bell, so their names must stay
 * equal to those of Bell. They apply only to a framed button. A radius of half its size makes the
 * frame a circle.
 */
const styles = StyleSheet.create({
  button: { width: TOUCH, height: TOUCH, alignItems: 'center', justifyContent: 'center' },
  frame: { borderWidth: 1, borderRadius: TOUCH / 2 },
  off: { borderColor: colors.outline, backgroundColor: colors.surfaceRaised },
  set: { borderColor: colors.accent, backgroundColor: colors.accentSoft },
  failed: { borderColor: colors.live, backgroundColor: 'rgba(232,72,74,0.14)' },
});
