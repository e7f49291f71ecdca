import { StyleSheet, Text, View } from 'react-native';
import { theme, tvType } from './theme';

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
  title: {
    color: theme.colors.textPrimary,
    fontFamily: theme.fonts.display,
    fontSize: tvType.section,
    fontWeight: '800',
    letterSpacing: -0.3,
    lineHeight: 20,
  },
  count: { color: theme.colors.textSecondary, fontFamily: theme.fonts.mono, fontSize: tvType.caption },
});
