/*
 * Shows choices as tiles in a grid of four columns and reports the index of the one picked. While
 * they load, or when there are none, a spinner or a text takes the grid's place, together with a
 * `FocusHolder` that gives the focus somewhere to be.
 */
import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { FocusList } from '@/native/list/FocusList';
import { FocusHolder } from '@/tv/ui/StateMessage';
import { text, theme } from '@/tv/ui/theme';

/**
 * The gap is added to the line and column sizes: a line takes 82 + 10 = 92, and four columns take
 * 4 × 160 = 640.
 */
const TILE = { width: 150, height: 82, gap: 10 };

/**
 * The icon is a function because its colour depends on the focus.
 */
type Tile = { id: string; label: string; drawIcon: (color: string) => ReactNode };

type ChoiceTilesProps = {
  items: readonly Tile[];
  isLoading: boolean;
  /** In place of none. */
  emptyText?: string;
  /**
   * The index counts in `items` as passed, so the caller looks it up in an array of the same
   * order.
   */
  onPick: (index: number) => void;
};

/** Some of a kind, to pick one. */
export function ChoiceTiles({ items, isLoading, emptyText, onPick }: ChoiceTilesProps) {
  // Loading goes first: tiles that are already there stay hidden until it ends.
  if (isLoading || items.length === 0) {
    return (
      <>
        {isLoading ? (
          <ActivityIndicator size="large" color={theme.colors.accent} style={styles.waiting} />
        ) : (
          <Text style={text.paragraph}>{emptyText}</Text>
        )}
        <FocusHolder autoFocus />
      </>
    );
  }
  return (
    <FocusList
      hasTVPreferredFocus
      columns={4}
      items={items}
      lineSize={TILE.height + TILE.gap}
      drawItem={drawTile}
      onItemSelect={({ index }) => onPick(index)}
      style={styles.tiles}
      testID="choices"
    />
  );
}

const drawTile = ({ label, drawIcon }: Tile, focused: boolean) => {
  const color = focused ? theme.colors.focusInk : theme.colors.textPrimary;
  return (
    <View style={[styles.tile, focused && styles.focused]}>
      {drawIcon(color)}
      <Text numberOfLines={2} style={[styles.label, { color }]}>
        {label}
      </Text>
    </View>
  );
};

const styles = StyleSheet.create({
  waiting: { alignSelf: 'flex-start', marginTop: 60, marginLeft: 60 },
  tiles: { flex: 1, maxWidth: 4 * (TILE.width + TILE.gap) },
  tile: {
    width: TILE.width,
    height: TILE.height,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    paddingHorizontal: 10,
    borderRadius: theme.radius.md,
    backgroundColor: theme.colors.control,
  },
  label: { ...text.small, textAlign: 'center' },
  focused: { backgroundColor: theme.colors.focusRing },
});
