/*
 * Closes the first run with a check mark, a heading and one button that calls onEnd. A line about
 * the user's playlists joins in only if there is one that isn't a sample. On low screens the glow
 * around the badge gives up its padding to save height.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { usePlaylists } from '@/data/playlists';
import { animation, balancedLines, radialGradient } from '@/native/motion';
import { Button } from '@/phone/ui/Button';
import { CheckIcon } from '@/phone/ui/icons';
import { colors, space, text } from '@/phone/ui/theme';
import type { StepProps } from './FirstRun';
import { useIsLow } from './useIsLow';

export function DoneStep({ onEnd }: StepProps) {
  const { t } = useTranslation();
  const { bottom } = useSafeAreaInsets();
  const isLow = useIsLow();
  // With no data yet the list counts as empty, so the extra line stays away at first and may
  // appear once the playlists are here.
  const { data: playlists = [] } = usePlaylists();
  // The middle part takes all the height that is left, which keeps the button at the bottom. The
  // page's padding adds the safe area's inset, so the button stays clear of the system's edge.
  return (
    <View style={[styles.page, { paddingBottom: bottom + space.lg }]}>
      <View style={styles.middle}>
        <View style={[styles.glow, isLow && styles.smallGlow]}>
          <View style={styles.badge}>
            <CheckIcon size={44} color={colors.accent} />
          </View>
        </View>
        <Text role="heading" style={styles.title}>
          {t('onboarding.doneTitle')}
        </Text>
        {playlists.some(({ isSample }) => !isSample) && (
          <Text style={styles.sub}>{t('onboarding.doneSub')}</Text>
        )}
      </View>
      <Button size="large" label={t('onboarding.doneCta')} onPress={onEnd} />
    </View>
  );
}

/**
 * Width and height are both this, and half of it, 46, as the radius makes the badge a circle.
 */
const BADGE = 92;

/**
 * The glow is as large as the badge plus its padding: 92 + 2 × 44 = 180 on each side, or only 92
 * with smallGlow, which comes later in the style array and so wins. The badge's animation names
 * only where it starts, so it ends at the normal size. Its easing goes above 1 on the way, which
 * makes the badge grow slightly too large before it settles.
 */
const styles = StyleSheet.create({
  page: { flex: 1, width: '100%', maxWidth: 520, alignSelf: 'center', paddingHorizontal: space.lg },
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  glow: {
    padding: 44,
    ...radialGradient('closest-side, rgba(255,176,66,0.26), rgba(255,150,40,0)'),
  },
  smallGlow: { padding: 0 },
  badge: {
    width: BADGE,
    height: BADGE,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1.5,
    borderColor: colors.accent,
    borderRadius: BADGE / 2,
    backgroundColor: colors.accentSoft,
    ...animation({ from: { transform: 'scale(0.6)' } }, 420, {
      easing: 'cubic-bezier(0.3, 1.5, 0.5, 1)',
    }),
  },
  title: { ...text.page, textAlign: 'center' },
  sub: {
    ...text.body,
    maxWidth: 320,
    marginTop: space.sm,
    color: colors.textSecondary,
    lineHeight: 22,
    textAlign: 'center',
    ...balancedLines,
  },
});
