import { StyleSheet, Text, View } from 'react-native';
import { text, theme, tvMetrics } from '@/tv/ui/theme';

/** In place of a list that has nothing in it. The focus stays with what lies above. */
export const Notice = ({ title, body }: { title?: string; body: string }) => (
  <View style={styles.notice}>
    {title && <Text style={text.heading}>{title}</Text>}
    <Text style={text.paragraph}>{body}</Text>
  </View>
);

const styles = StyleSheet.create({
  notice: {
    marginLeft: tvMetrics.contentLeft,
    marginRight: tvMetrics.overscanX,
    marginTop: theme.spacing.lg,
    gap: theme.spacing.xs,
  },
});
