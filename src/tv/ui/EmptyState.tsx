import { StyleSheet, Text, View } from 'react-native';
import { FocusHolder } from './StateMessage';
import { theme, tvMetrics, tvType } from './theme';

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

const { colors, fonts, spacing } = theme;

const styles = StyleSheet.create({
  page: {
    flex: 1,
    justifyContent: 'center',
    paddingLeft: tvMetrics.contentLeft,
    paddingRight: tvMetrics.overscanX,
  },
  title: {
    marginBottom: spacing.md,
    color: colors.textPrimary,
    fontFamily: fonts.display,
    fontSize: tvType.page,
    fontWeight: '800',
  },
  body: {
    maxWidth: 420,
    color: colors.textSecondary,
    fontFamily: fonts.body,
    fontSize: tvType.body,
    lineHeight: 21,
  },
});
