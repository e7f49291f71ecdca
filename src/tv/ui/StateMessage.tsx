import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { balancedLines } from '@/native/motion';
import { FocusPressable } from './FocusPressable';
import { fadeInLate } from './fadeInLate';
import { TvButton } from './TvButton';
import { text, theme, tvMetrics } from './theme';

type StateMessageProps = {
  message: string;
  loading?: boolean;
  retry?: { label: string; onPress: () => void };
};

/** In place of a page's content, while it loads or when it can't. Keeps the focus in the page. */
export function StateMessage({ message, loading = false, retry }: StateMessageProps) {
  return (
    <View style={[styles.page, loading && fadeInLate]}>
      {loading && <ActivityIndicator size="large" color={theme.colors.accent} />}
      <Text style={styles.message}>{message}</Text>
      {retry ? (
        <View>
          <TvButton autoFocus label={retry.label} onSelect={retry.onPress} />
        </View>
      ) : (
        <FocusHolder />
      )}
    </View>
  );
}

/** Gives the remote a target where there is nothing to do, so that its keys don't land elsewhere. */
export const FocusHolder = ({ autoFocus }: { autoFocus?: boolean }) => (
  <FocusPressable autoFocus={autoFocus} ring={false} scaleTo={1} style={styles.holder}>
    <View style={styles.dot} />
  </FocusPressable>
);

const styles = StyleSheet.create({
  page: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: tvMetrics.overscanX,
    paddingVertical: tvMetrics.overscanY,
  },
  message: {
    ...text.paragraph,
    maxWidth: 400,
    marginTop: theme.spacing.md,
    marginBottom: theme.spacing.lg,
    textAlign: 'center',
    ...balancedLines,
  },
  holder: { position: 'absolute' },
  dot: { width: 1, height: 1, opacity: 0 },
});
