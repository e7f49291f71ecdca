/*
 * Shows sides as a vertical list of `SideTile`s after an optional head. A `Side` is the tile's
 * props plus an `id`, and `SideRail` takes the same type.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSameItems } from '@/data/sameItems';
import { ScrollList } from '@/native/list/ScrollList';
import { space } from '@/phone/ui/theme';
import { SIDE_TILE_HEIGHT, SideTile, type SideTileProps } from './SideTile';

export type Side = SideTileProps & { id: string };

type SideListProps = {
  sides: readonly Side[];
  /** Scrolls along before them. */
  head?: ReactNode;
};

/** Teams or leagues, however many. */
export const SideList = ({ sides, head }: SideListProps) => (
  <ScrollList
    items={useSameItems(sides)}
    sizeOf={heightOf}
    drawItem={drawSide}
    margin={space.md}
    head={head}
  />
);

/**
 * Tile and gap together; `drawSide` fills just the tile's 64.
 */
const heightOf = () => SIDE_TILE_HEIGHT + space.sm;

/**
 * Takes `id` off, as it isn't one of the tile's props.
 */
const drawSide = ({ id: _, ...side }: Side) => (
  <View style={styles.place}>
    <SideTile {...side} />
  </View>
);

const styles = StyleSheet.create({ place: { height: SIDE_TILE_HEIGHT } });
