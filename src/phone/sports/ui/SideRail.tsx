/*
 * Shows the same `Side` items as `SideList`, but in a horizontal `Rail` with tiles of one fixed
 * width.
 */
import { StyleSheet, View } from 'react-native';
import { useSameItems } from '@/data/sameItems';
import { RAIL_GAP, Rail } from '@/phone/ui/Rail';
import type { Side } from './SideList';
import { SIDE_TILE_HEIGHT, SideTile } from './SideTile';

const WIDTH = 240;

/** Teams or leagues side by side. Without any there is none. */
export const SideRail = ({ title, sides }: { title: string; sides: readonly Side[] }) => (
  <Rail
    title={title}
    items={useSameItems(sides)}
    sizeOf={tileSpace}
    height={SIDE_TILE_HEIGHT}
    drawItem={drawSide}
  />
);

/**
 * 240 plus the gap. `drawSide` makes the tile 240 wide, so the rest stays free between tiles.
 */
const tileSpace = () => WIDTH + RAIL_GAP;

const drawSide = ({ id: _, ...side }: Side) => (
  <View style={styles.place}>
    <SideTile {...side} />
  </View>
);

const styles = StyleSheet.create({ place: { width: WIDTH, height: SIDE_TILE_HEIGHT } });
