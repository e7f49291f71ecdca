/*
 * Fills a page with a title, a body and one focus target, centred vertically and set to the left.
 * With an action the target is a button that takes the focus. Without one it is an invisible
 * holder, so that the remote still has something on the page to stand on.
 */
import { StyleSheet, Text, View } from 'react-native';
import { FocusHolder } from './StateMessage';
import { TvButton } from './TvButton';
import { text, theme, tvMetrics } from './theme';

type EmptyStateProps = {
  title: string;
  body: string;
  /** The way out. */
  action?: { label: string; onPress: () => void };
};

/** In place of a page that has nothing to show yet. */
export function EmptyState({ title, body, action }: EmptyStateProps) {
  return (
    <View style={styles.page}>
      <Text style={styles.title}>{title}</Text>
      <Text style={styles.body}>{body}</Text>
      {action ? <TvButton autoFocus label={action.label} onSelect={action.onPress} /> : <FocusHolder />}
    </View>
  );
}

const { spacing } = theme;

const styles = StyleSheet.create({
  page: {
    flex: 1,
    justifyContent: 'center',
    paddingLeft: tvMetrics.contentLeft,
    paddingRight: tvMetrics.overscanX,
  },
  title: { ...text.page, marginBottom: spacing.md },
  body: { ...text.paragraph, maxWidth: 420, marginBottom: spacing.lg },
});
