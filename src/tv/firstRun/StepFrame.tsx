/*
 * Lays out a step of the first run: the wordmark, the progress dots and the button that ends the
 * setup on top, then the title, and below it the step's content beside its buttons. It keeps no
 * state; the steps pass in their place, texts and callbacks.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { BrandWordmark } from '@/drawings/BrandWordmark';
import { TVFocusGuideView } from '@/native/focus/TVFocusGuideView';
import { linearGradient } from '@/native/motion';
import { TvButton } from '@/tv/ui/TvButton';
import { text, theme, tvMetrics } from '@/tv/ui/theme';
import type { StepProps } from './FirstRun';

/**
 * Takes `step` and `onEnd` from the steps' own props, so that a step can hand them on unchanged.
 */
type StepFrameProps = Pick<StepProps, 'step' | 'onEnd'> & {
  title: string;
  /**
   * May be left out, and then takes no room.
   */
  subtitle?: string;
  children: ReactNode;
  /** The step's buttons, one below the other. */
  actions?: ReactNode;
};

/** The page around each step: how far the user is, what is asked, and the ways on. */
export function StepFrame({ title, subtitle, step, onEnd, children, actions }: StepFrameProps) {
  const { t } = useTranslation();
  // A dot is filled up to and including the current step, and the current one is wider: at step 2
  // of 4 the first two are filled and the second is the wide one. The `!!` turns an empty subtitle
  // into `false`, since React Native does not allow a bare string outside a `Text`. Without
  // actions their column is not drawn at all, and the content has the full width.
  return (
    <View style={styles.page}>
      <View style={styles.head}>
        <BrandWordmark height={20} color={theme.colors.textPrimary} />
        <View style={styles.way}>
          <View style={styles.dots} accessibilityLabel={t('tv.onboarding.stepOf', step)}>
            {Array.from({ length: step.total }, (_, i) => (
              <View
                // biome-ignore lint/suspicious/noArrayIndexKey: a dot is its place
                key={i}
                style={[styles.dot, i < step.current && styles.done, i + 1 === step.current && styles.here]}
              />
            ))}
          </View>
          <TvButton kind="ghost" size="compact" label={t('tv.onboarding.skipSetup')} onSelect={onEnd} />
        </View>
      </View>
      <Text numberOfLines={1} style={styles.title}>
        {title}
      </Text>
      {!!subtitle && (
        <Text numberOfLines={2} style={styles.subtitle}>
          {subtitle}
        </Text>
      )}
      <View style={styles.body}>
        <View style={styles.content}>{children}</View>
        {actions && (
          <TVFocusGuideView autoFocus style={styles.actions}>
            {actions}
          </TVFocusGuideView>
        )}
      </View>
    </View>
  );
}

/**
 * Stands below the component, which is fine because `styles` is read only when it renders.
 */
const { colors, spacing } = theme;

/**
 * `here` changes only the width, from 7 to 18, so it combines with `done`. The content takes what
 * room is left, while the buttons keep at least 200.
 */
const styles = StyleSheet.create({
  page: {
    flex: 1,
    paddingVertical: tvMetrics.overscanY,
    paddingHorizontal: tvMetrics.overscanX,
    backgroundColor: colors.bg,
    ...linearGradient('165deg, #1b1c22 0%, #08080a 45%, #000 100%'),
  },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  way: { flexDirection: 'row', alignItems: 'center', gap: spacing.lg },
  dots: { flexDirection: 'row', gap: 6 },
  dot: { width: 7, height: 7, borderRadius: 4, backgroundColor: colors.outline },
  done: { backgroundColor: colors.accent },
  here: { width: 18 },
  title: { ...text.hero, marginTop: spacing.lg },
  subtitle: { ...text.paragraph, maxWidth: 560, marginTop: 4 },
  body: { flex: 1, flexDirection: 'row', gap: spacing.xl, marginTop: spacing.lg },
  content: { flex: 1 },
  actions: { minWidth: 200, gap: 10 },
});
