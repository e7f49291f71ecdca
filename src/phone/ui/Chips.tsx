/*
 * Draws a strip of chips that scrolls sideways, with one marked by `selectedKey`. The selection
 * lives with the caller: a press gives the key to `onSelect`, and the mark moves once a new
 * `selectedKey` comes back. The first layout of a selected chip sets where the strip begins; from
 * then on its position is left to the user.
 */
import { type ReactNode, useRef } from 'react';
import { type LayoutChangeEvent, ScrollView, StyleSheet, Text } from 'react-native';
import { Touchable } from '@/native/touch/Touchable';
import { colors, mradius, mtype, space, text } from './theme';

type ChipItem = { key: string; label: string; statusIcon?: ReactNode };

type ChipsProps = { items: readonly ChipItem[]; selectedKey: string; onSelect: (key: string) => void };

/** A strip to choose one from. It begins where the selected one is in sight. */
export function Chips({ items, selectedKey, onSelect }: ChipsProps) {
  const strip = useRef<ScrollView>(null);
  // A ref, not state, as nothing drawn depends on it. Without it a later layout, say of a newly
  // selected chip, would move the strip again.
  const isPlaced = useRef(false);
  const bringIntoSight = ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
    // `layout.x` counts from the start of the strip's content. Stopping `space.xxl` short of it
    // keeps some of what precedes the chip in sight; a result below 0 ends at the start.
    if (!isPlaced.current) strip.current!.scrollTo({ x: layout.x - space.xxl, animated: false });
    isPlaced.current = true;
  };
  return (
    <ScrollView
      ref={strip}
      horizontal
      showsHorizontalScrollIndicator={false}
      style={styles.strip}
      contentContainerStyle={styles.chips}
    >
      {items.map(({ key, label, statusIcon }) => {
        const isSelected = key === selectedKey;
        return (
          <Touchable
            key={key}
            selected={isSelected}
            onPress={() => onSelect(key)}
            onLayout={isSelected ? bringIntoSight : undefined}
            style={[styles.chip, isSelected && styles.selected]}
          >
            <Text numberOfLines={1} style={[styles.label, isSelected && styles.selectedLabel]}>
              {label}
            </Text>
            {statusIcon}
          </Touchable>
        );
      })}
    </ScrollView>
  );
}

/**
 * The strip neither grows nor shrinks in a column, so it keeps the height of its chips. The line
 * height is rounded up: a `sub` of 13 would give 18.2, so 19.
 */
const styles = StyleSheet.create({
  strip: { flexGrow: 0, flexShrink: 0 },
  chips: { paddingVertical: space.sm, paddingLeft: space.md, paddingRight: space.sm },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    minHeight: 40,
    marginRight: space.sm,
    paddingHorizontal: 14,
    borderWidth: 1,
    borderColor: colors.surfaceRaised,
    borderRadius: mradius.pill,
    backgroundColor: colors.surface,
  },
  selected: { borderColor: colors.accent, backgroundColor: colors.accent },
  label: {
    ...text.label,
    maxWidth: 180,
    color: colors.textSecondary,
    lineHeight: Math.ceil(1.4 * mtype.sub),
  },
  selectedLabel: { color: colors.bg },
});
