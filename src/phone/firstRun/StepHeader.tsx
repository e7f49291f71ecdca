/*
 * Shows how far the user has come as a row of dots, with a back button over its left end.
 * `FirstRun` keeps it outside the view that is made anew for each step, so the same dots live on
 * and can glide from one state to the next.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { transition } from '@/native/motion';
import { Touchable } from '@/native/touch/Touchable';
import { BackIcon } from '@/phone/ui/icons';
import { colors, space, TOUCH } from '@/phone/ui/theme';

/** Without `onBack` only its room is there, so that nothing moves between the steps. */
type StepHeaderProps = { count: number; index: number; onBack: (() => void) | null };

/**
 * `index` counts from 0. A null `onBack` hides the dots too, by opacity, so that they keep their
 * place and can fade.
 */
export function StepHeader({ count, index, onBack }: StepHeaderProps) {
  const { t } = useTranslation();
  const { top } = useSafeAreaInsets();
  return (
    <View style={[styles.header, { marginTop: top + space.sm }]}>
      <View aria-hidden style={[styles.dots, !onBack && styles.hidden]}>
        {[...Array(count).keys()].map((step) => (
          <View key={step} style={[styles.dot, step === index && styles.current]} />
        ))}
      </View>
      {onBack && (
        <Touchable label={t('common.back')} reach={space.sm} onPress={onBack} style={styles.back}>
          <BackIcon size={22} color={colors.textPrimary} />
        </Touchable>
      )}
    </View>
  );
}

/**
 * The button is taken out of the row, so the dots stay in the middle with or without it. One dot
 * is 18 wide and the others 6: with six dots and gaps of 6 the row measures 18 + 30 + 30 = 78 at
 * each step, and only the long one seems to move.
 */
const styles = StyleSheet.create({
  header: { height: TOUCH, justifyContent: 'center', marginHorizontal: space.md },
  back: {
    position: 'absolute',
    left: 0,
    width: TOUCH,
    height: TOUCH,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: colors.outline,
    borderRadius: TOUCH / 2,
    backgroundColor: colors.surface,
  },
  dots: { flexDirection: 'row', justifyContent: 'center', gap: 6, ...transition('opacity', 280) },
  hidden: { opacity: 0 },
  dot: {
    width: 6,
    height: 6,
    borderRadius: 3,
    backgroundColor: colors.surfaceRaised,
    ...transition('width, background-color', 280),
  },
  current: { width: 18, backgroundColor: colors.accent },
});
