import { StyleSheet, Text, View } from 'react-native';
import { text, theme, tvType } from './theme';

export function SectionHeader({ title, count }: { title: string; count?: number }) {
  return (
    <View style={styles.row}>
      <Text numberOfLines={1} style={styles.title}>
        {title}
      </Text>
      {!!count && <Text style={styles.count}>{count}</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'baseline',
    gap: theme.spacing.md,
    marginBottom: theme.spacing.sm,
  },
  title: { ...text.section, lineHeight: 20 },
  count: { color: theme.colors.textSecondary, fontFamily: theme.fonts.mono, fontSize: tvType.caption },
});
