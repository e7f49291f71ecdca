import { StyleSheet, Text, View } from 'react-native';
import { FocusHolder } from './StateMessage';
import { text, theme, tvMetrics } from './theme';

/** In place of a page that has nothing to show yet. */
export function EmptyState({ title, body }: { title: string; body: string }) {
  return (
    <View style={styles.page}>
      <Text style={styles.title}>{title}</Text>
      <Text style={styles.body}>{body}</Text>
      <FocusHolder />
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
  body: { ...text.paragraph, maxWidth: 420 },
});
