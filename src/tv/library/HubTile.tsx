/*
 * Draws one coloured tile with an icon, a title and a count, and calls onSelect when it is
 * pressed. The tile keeps no state, and its colours come from the caller.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { wholeWords } from '@/native/motion';
import { FocusPressable } from '@/tv/ui/FocusPressable';
import { contentWidth, text, theme } from '@/tv/ui/theme';

/**
 * background fills the tile, plate lies behind the icon, and ink colours the count.
 */
export type Tint = { background: string; plate: string; ink: string };

type HubTileProps = {
  title: string;
  icon: ReactNode;
  tint: Tint;
  /**
   * Left out or 0, no number is drawn, so a count that is still loading looks the same as an empty
   * list.
   */
  count?: number;
  autoFocus?: boolean;
  onSelect: () => void;
};

/**
 * The last count written out: 999 shows as 999, and 1000 as 999+.
 */
const MAX_COUNT = 999;

/** A part of the library, and how much is in it. */
export const HubTile = ({ title, icon, tint, count = 0, autoFocus, onSelect }: HubTileProps) => (
  <FocusPressable autoFocus={autoFocus} radius={theme.radius.lg} scaleTo={1.05} onPress={onSelect}>
    <View style={[styles.tile, { backgroundColor: tint.background }]}>
      <View style={[styles.plate, { backgroundColor: tint.plate }]}>{icon}</View>
      <View style={styles.line}>
        <Text numberOfLines={1} style={styles.title}>
          {title}
        </Text>
        {count > 0 && (
          <Text style={[styles.count, { color: tint.ink }]}>
            {count > MAX_COUNT ? `${MAX_COUNT}+` : count}
          </Text>
        )}
      </View>
    </View>
  </FocusPressable>
);

/**
 * Three tiles and two gaps fit the content's width. Were that 802 and the gap 16, each would get
 * 770 / 3, rounded down to 256 so that the row can't grow too wide.
 */
const styles = StyleSheet.create({
  tile: {
    width: Math.floor((contentWidth - 2 * theme.spacing.md) / 3),
    height: 150,
    justifyContent: 'space-between',
    padding: theme.spacing.md,
    borderRadius: theme.radius.lg,
  },
  plate: {
    width: 54,
    height: 54,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: theme.radius.md,
  },
  line: { flexDirection: 'row', alignItems: 'baseline', gap: theme.spacing.sm },
  title: { ...text.heading, ...wholeWords, flex: 1 },
  count: { ...text.figures, fontSize: 16 },
});
