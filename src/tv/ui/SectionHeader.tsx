/*
 * Puts a title, an optional count and an optional mark on one baseline. A count of 0 is left out
 * like a missing one; the double negation turns it into false, since a bare 0 outside a Text is an
 * error in React Native.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { wholeLetters } from '@/native/motion';
import { text, theme, tvType } from './theme';

type SectionHeaderProps = { title: string; count?: number | string; mark?: ReactNode };

export function SectionHeader({ title, count, mark }: SectionHeaderProps) {
  return (
    <View style={styles.row}>
      <Text numberOfLines={1} style={styles.title}>
        {title}
      </Text>
      {!!count && <Text style={styles.count}>{count}</Text>}
      {mark}
    </View>
  );
}

/**
 * The line height stands after the spreads so that it wins over theirs.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'baseline',
    gap: theme.spacing.md,
    marginBottom: theme.spacing.sm,
  },
  title: { ...text.section, ...wholeLetters(tvType.section), lineHeight: 20 },
  count: {
    flexShrink: 0,
    color: theme.colors.textSecondary,
    fontFamily: theme.fonts.mono,
    fontSize: tvType.caption,
  },
});
