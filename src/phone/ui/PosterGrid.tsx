import { type ReactNode, useCallback } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ScrollList } from '@/native/list/ScrollList';
import type { ScrollItem } from '@/native/list/scrollLayout';
import { cardHeight } from './PosterCard';
import { space } from './theme';

type PosterGridProps<Item extends ScrollItem> = {
  items: readonly Item[];
  /** Returns a component in `memo` that draws a `PosterCard` of this width. Has to stay the same function. */
  drawCard: (item: Item, width: number) => ReactNode;
  /** What the cards are. */
  variant?: 'poster' | 'landscape';
  /** Of a card. */
  titleLines?: number;
  /** The end comes into reach. */
  onNeedMore?: () => void;
  /** Scrolls along before the first one. */
  head?: ReactNode;
  label: string;
};

/** As many side by side as there is room for, but never fewer. */
const COLUMNS = { poster: { least: 3, width: 140 }, landscape: { least: 2, width: 220 } };

/** A wall of cards, however many. */
export function PosterGrid<Item extends ScrollItem>(props: PosterGridProps<Item>) {
  const { drawCard, variant = 'poster', titleLines, ...list } = props;
  const { bottom, left, right } = useSafeAreaInsets();
  // Half of the room between two cards stands beside the outer ones.
  const margin = space.md - space.sm / 2;
  const room = useWindowDimensions().width - left - right - 2 * margin;
  const { least, width } = COLUMNS[variant];
  const columns = Math.max(least, Math.floor(room / width));
  const cardWidth = Math.floor(room / columns) - space.sm;
  const height = cardHeight(cardWidth, variant, titleLines) + space.md;
  const sizeOf = useCallback(() => height, [height]);
  const drawItem = useCallback(
    (item: Item) => <View style={styles.place}>{drawCard(item, cardWidth)}</View>,
    [drawCard, cardWidth],
  );
  return (
    <ScrollList
      {...list}
      columns={columns}
      sizeOf={sizeOf}
      drawItem={drawItem}
      margin={margin}
      inset={bottom + space.sm}
    />
  );
}

const styles = StyleSheet.create({ place: { alignItems: 'center' } });
