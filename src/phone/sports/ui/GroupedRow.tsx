import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { colors, mradius } from '@/phone/ui/theme';

/** Below the last row of a card, px. */
export const CARD_GAP = 12;

type GroupedRowProps = { height: number; isFirst: boolean; isLast: boolean; children: ReactNode };

/** One of the rows that make a card together; a long list draws only those in sight. */
export const GroupedRow = ({ height, isFirst, isLast, children }: GroupedRowProps) => (
  <View style={[styles.row, { height }, isFirst && styles.first, isLast && styles.last]}>{children}</View>
);

const styles = StyleSheet.create({
  row: {
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: 'rgba(255,255,255,0.07)',
    backgroundColor: colors.surface,
    overflow: 'hidden',
  },
  first: { borderTopLeftRadius: mradius.lg, borderTopRightRadius: mradius.lg },
  last: {
    borderBottomColor: 'transparent',
    borderBottomLeftRadius: mradius.lg,
    borderBottomRightRadius: mradius.lg,
  },
});
