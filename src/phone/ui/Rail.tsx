import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { ScrollList } from '@/native/list/ScrollList';
import type { ScrollItem } from '@/native/list/scrollLayout';
import { SectionHeader, type SectionHeaderProps } from './SectionHeader';
import { space } from './theme';

export const RAIL_GAP = 12;

type RailProps<Item extends ScrollItem> = SectionHeaderProps & {
  items: readonly Item[];
  /** From the start of one item to that of the next, px. Has to stay the same function. */
  sizeOf: (item: Item) => number;
  height: number;
  /** Returns a component in `memo`. */
  drawItem: (item: Item) => ReactNode;
};

/** A titled row to swipe through. Without items there is none. */
export function Rail<Item extends ScrollItem>({
  items,
  sizeOf,
  height,
  drawItem,
  ...header
}: RailProps<Item>) {
  if (items.length === 0) return null;
  return (
    <View style={styles.rail}>
      <SectionHeader {...header} />
      <ScrollList
        horizontal
        items={items}
        sizeOf={sizeOf}
        drawItem={drawItem}
        inset={space.md}
        label={header.title}
        style={{ height }}
      />
    </View>
  );
}

const styles = StyleSheet.create({ rail: { marginBottom: 28 } });
