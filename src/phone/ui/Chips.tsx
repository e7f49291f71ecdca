import { memo, type ReactNode } from 'react';
import { ScrollView, StyleSheet, Text } from 'react-native';
import { Touchable } from '@/native/touch/Touchable';
import { colors, mradius, mtype, space, text } from './theme';

export type ChipItem = { key: string; label: string; statusIcon?: ReactNode };

type ChipsProps = { items: readonly ChipItem[]; selectedKey: string; onSelect: (key: string) => void };

/** A strip to choose one from. */
export const Chips = memo(function Chips({ items, selectedKey, onSelect }: ChipsProps) {
  return (
    <ScrollView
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
});

const styles = StyleSheet.create({
  strip: { flexGrow: 0, flexShrink: 0 },
  chips: { paddingVertical: space.sm, paddingLeft: space.md, paddingRight: space.sm },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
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
