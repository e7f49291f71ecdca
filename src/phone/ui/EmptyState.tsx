/*
 * Fills the place of a page's content when there is none: nothing to show, a failure, or still
 * loading. `FailedState` is an `EmptyState` with the error's message and a retry button, so a
 * change to that look reaches both. `LoadingState` shares just the centred column. When to show
 * which of them is up to the page.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { messageKeyOf } from '@/app/messageKeyOf';
import { animation } from '@/native/motion';
import { Touchable } from '@/native/touch/Touchable';
import { colors, mradius, space, TOUCH, text } from './theme';

/**
 * Without `action` there is no button, and without `icon` no gap is left for it, as the margin
 * belongs to the icon's own box.
 */
type EmptyStateProps = {
  icon?: ReactNode;
  title: string;
  body: string;
  /** The way out. */
  action?: { label: string; onPress: () => void };
};

/** In place of what a page has nothing of. */
export const EmptyState = ({ icon, title, body, action }: EmptyStateProps) => (
  <View style={styles.column}>
    {icon && <View style={styles.icon}>{icon}</View>}
    <Text style={styles.title}>{title}</Text>
    <Text style={styles.body}>{body}</Text>
    {action && (
      <Touchable onPress={action.onPress} style={styles.button}>
        <Text style={styles.buttonLabel}>{action.label}</Text>
      </Touchable>
    )}
  </View>
);

type FailedStateProps = { title: string; error: unknown; onRetry: () => void };

/** In place of what couldn't be had. What was there before stays instead. */
export function FailedState({ title, error, onRetry }: FailedStateProps) {
  // `messageKeyOf` makes a translation key of the error, so the user reads a translated message
  // and not the raw error.
  const { t } = useTranslation();
  return (
    <EmptyState
      title={title}
      body={t(messageKeyOf(error))}
      action={{ label: t('common.retry'), onPress: onRetry }}
    />
  );
}

/** Only shows when it takes a while: what is stored on the device is there in a moment. */
export const LoadingState = ({ label }: { label: string }) => (
  <View style={[styles.column, styles.late]}>
    <ActivityIndicator size="large" color={colors.accent} />
    <Text style={styles.loading}>{label}</Text>
  </View>
);

/**
 * The column takes the height its parent leaves and centres within it, so the parent needs a
 * height to give. The fade starts after 500 ms: a load that takes 300 is over before it begins.
 */
const styles = StyleSheet.create({
  column: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: space.xl },
  late: animation({ from: { opacity: 0 } }, 160, { delayMs: 500 }),
  icon: { marginBottom: space.md, opacity: 0.85 },
  title: { ...text.title, fontWeight: '700', textAlign: 'center' },
  body: {
    ...text.body,
    maxWidth: 320,
    marginTop: space.sm,
    color: colors.textSecondary,
    textAlign: 'center',
  },
  button: {
    minHeight: TOUCH,
    justifyContent: 'center',
    marginTop: space.lg,
    paddingHorizontal: space.xl,
    borderRadius: mradius.md,
    backgroundColor: colors.accent,
  },
  buttonLabel: { ...text.strong, color: colors.bg },
  loading: { ...text.body, marginTop: space.md, color: colors.textSecondary },
});
