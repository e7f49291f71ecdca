/*
 * Puts emblem cards into a horizontal rail whose slot size, height and drawing are fixed here, so
 * that callers pass only the remaining rail props.
 */
import { StyleSheet, View } from 'react-native';
import { Rail, type RailProps } from '@/tv/ui/Rail';
import { EmblemCard, type EmblemCardItem } from './EmblemCard';

type EmblemRailProps = Omit<RailProps<EmblemCardItem>, 'lineSize' | 'height' | 'drawItem'>;

export const EMBLEM_RAIL_HEIGHT = 132;

/** Leagues side by side. */
export const EmblemRail = (props: EmblemRailProps) => (
  <Rail {...props} lineSize={184} height={EMBLEM_RAIL_HEIGHT} drawItem={drawCard} />
);

const drawCard = (item: EmblemCardItem, focused: boolean) => (
  <View style={styles.place}>
    <EmblemCard item={item} focused={focused} />
  </View>
);

/**
 * The gap is taken out of the slot: of 184, the card gets 172.
 */
const styles = StyleSheet.create({ place: { flex: 1, marginRight: 12 } });
