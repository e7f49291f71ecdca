/*
 * Draws small framed labels and the wrapping row that holds them; a chip's tone picks its colours
 * from one table.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { colors, mradius, text } from './theme';

type ChipProps = { label: string; tone?: keyof typeof TONES };

/** A short fact with a frame around it. */
export function Chip({ label, tone = 'default' }: ChipProps) {
  // `color` goes to the text and the rest to the frame, as text doesn't take its colour from a
  // `View` around it.
  const { color, ...frame } = TONES[tone];
  return (
    <View style={[styles.frame, frame]}>
      <Text numberOfLines={1} style={[styles.label, { color }]}>
        {label}
      </Text>
    </View>
  );
}

export const ChipRow = ({ children }: { children: ReactNode }) => <View style={styles.row}>{children}</View>;

/**
 * The names here are the tones a chip accepts, so a new one is added in this place alone.
 * `default` and `danger` have no background and let what is behind show through.
 */
const TONES = {
  default: { color: colors.textSecondary, borderColor: colors.outline },
  gold: { color: colors.accent, borderColor: 'rgba(232,180,74,0.45)', backgroundColor: colors.accentSoft },
  danger: { color: colors.live, borderColor: 'rgba(232,72,74,0.45)' },
};

const styles = StyleSheet.create({
  frame: {
    maxWidth: '100%',
    marginTop: 4,
    marginRight: 6,
    paddingHorizontal: 8,
    paddingVertical: 3,
    borderWidth: 1,
    borderRadius: mradius.pill,
  },
  label: { ...text.caption, fontWeight: '600' },
  /** The first line is flush with what is above. */
  row: { flexDirection: 'row', flexWrap: 'wrap', marginTop: -4 },
});
