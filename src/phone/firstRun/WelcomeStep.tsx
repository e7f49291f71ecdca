/*
 * Greets the user with the brand mark in a glow with rings, the name, and two ways on: to the next
 * step, or out of the first run altogether. Upright, these stand below each other. In a low window
 * the page becomes a row, with the glow in one half and the name above the buttons in the other.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { brandInfo } from '@/brand';
import { BrandMark } from '@/drawings/BrandMark';
import { BrandWordmark } from '@/drawings/BrandWordmark';
import { animation, linearGradient, radialGradient } from '@/native/motion';
import { Button } from '@/phone/ui/Button';
import { colors, space, text } from '@/phone/ui/theme';
import type { StepProps } from './FirstRun';
import { useIsLow } from './useIsLow';

/**
 * The box must hold the largest ring: 256 leaves 2 on each side. The light reaches 60 beyond it
 * all round, so it is 260 + 120 = 380 wide and fades to nothing at its nearest edge, without a
 * visible border.
 */
const GLOW = 260;

/** The first thing that anybody sees of the app. */
export function WelcomeStep({ onContinue, onEnd }: StepProps) {
  const { t } = useTranslation();
  const { bottom } = useSafeAreaInsets();
  // Decides three things that belong together: the direction of the page, where `Name` is drawn,
  // and whether the actions fill a half of their own. Change one and the others must follow.
  const isLow = useIsLow();
  return (
    <View style={[styles.page, isLow && styles.lying, { paddingBottom: bottom + space.md }]}>
      <View style={styles.middle}>
        <View style={styles.glow}>
          <View style={styles.light} />
          {RINGS.map((size, i) => (
            <View key={size} style={[styles.ring, ringOf(size, i)]} />
          ))}
          <View style={styles.tile}>
            <BrandMark size={56} />
          </View>
        </View>
        {!isLow && <Name />}
      </View>
      <View style={[styles.actions, isLow && styles.middle]}>
        {isLow && <Name />}
        <Button size="large" label={t('onboarding.getStarted')} onPress={onContinue} />
        <Button kind="link" label={t('onboarding.skip')} onPress={onEnd} />
      </View>
    </View>
  );
}

/**
 * Drawn in one of two places, never in both. The wordmark is a drawing, so the view around it
 * carries the name of the brand as a label.
 */
function Name() {
  const { t } = useTranslation();
  return (
    <View style={styles.name}>
      <View aria-label={brandInfo.displayName}>
        <BrandWordmark height={30} color={colors.textPrimary} />
      </View>
      <Text style={styles.tagline}>{t('onboarding.welcomeTagline')}</Text>
    </View>
  );
}

/**
 * Diameters, from the inside out. They serve as keys too, so no two may be equal, and the order
 * sets how faint and how late each ring is.
 */
const RINGS = [140, 196, 256];

/**
 * For `i` 0, 1 and 2 the opacity is 0.5, 0.35 and 0.2 and the delay 0, 120 and 240 ms, so the
 * rings spread outwards and grow fainter. A fourth would still have 0.05, a fifth would fall below
 * zero.
 */
const ringOf = (size: number, i: number) => ({
  width: size,
  height: size,
  borderRadius: size / 2,
  opacity: 0.5 - 0.15 * i,
  ...animation({ from: { opacity: 0, transform: 'scale(0.7)' } }, 900, {
    delayMs: 120 * i,
    easing: 'cubic-bezier(0.2, 0.8, 0.2, 1)',
  }),
});

/**
 * The mark of 56 leaves 20 on each side of it, and the smallest ring of 140 leaves 22 around the
 * tile.
 */
const TILE = 96;

const styles = StyleSheet.create({
  page: { flex: 1, width: '100%', maxWidth: 520, alignSelf: 'center', paddingHorizontal: space.lg },
  lying: { flexDirection: 'row', maxWidth: 800 },
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  glow: { width: GLOW, height: GLOW, alignItems: 'center', justifyContent: 'center' },
  light: {
    position: 'absolute',
    top: -60,
    left: -60,
    right: -60,
    bottom: -60,
    ...radialGradient('closest-side, rgba(255,176,66,0.34), rgba(255,160,50,0.1) 50%, rgba(255,150,40,0)'),
    ...animation({ from: { opacity: 0.65 }, to: { opacity: 1 } }, 3200, {
      swings: true,
      easing: 'ease-in-out',
    }),
  },
  ring: { position: 'absolute', borderWidth: 1, borderColor: 'rgba(232,180,74,0.35)' },
  tile: {
    width: TILE,
    height: TILE,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.14)',
    borderRadius: 26,
    ...linearGradient('160deg, #26262B, #0C0C0E'),
    boxShadow: '0 18px 40px rgba(0,0,0,0.6)',
  },
  name: { alignItems: 'center', marginVertical: space.md },
  tagline: {
    ...text.body,
    maxWidth: 320,
    marginTop: space.md,
    color: colors.textSecondary,
    lineHeight: 22,
    textAlign: 'center',
  },
  actions: { gap: space.xs, paddingTop: space.md },
});
