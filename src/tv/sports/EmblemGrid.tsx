/*
 * Lays emblem cards out in columns that fill the page and take the focus when shown. Callers
 * choose the items, the columns and the press; line height and drawing are fixed here.
 */
import { StyleSheet, View } from 'react-native';
import { FocusList, type FocusListProps } from '@/native/list/FocusList';
import { tvMetrics } from '@/tv/ui/theme';
import { EmblemCard, type EmblemCardItem } from './EmblemCard';

type EmblemGridProps = Pick<FocusListProps<EmblemCardItem>, 'items' | 'columns' | 'onItemSelect' | 'testID'>;

/** A page full of countries, stations or channels. */
export const EmblemGrid = (props: EmblemGridProps) => (
  <FocusList {...props} lineSize={146} drawItem={drawCard} hasTVPreferredFocus style={styles.grid} />
);

const drawCard = (item: EmblemCardItem, focused: boolean) => (
  <View style={styles.place}>
    <EmblemCard item={item} focused={focused} />
  </View>
);

/** Around each card, for its ring and its growth. */
const ROOM = 8;

/**
 * The grid's outer margins are reduced by ROOM because each card adds it again, so the outermost
 * cards still line up with the page's edges. Neighbouring cards end up 16 apart.
 */
const styles = StyleSheet.create({
  grid: {
    flex: 1,
    marginLeft: tvMetrics.contentLeft - ROOM,
    marginRight: tvMetrics.overscanX - ROOM,
    marginBottom: tvMetrics.overscanY - ROOM,
  },
  place: { flex: 1, margin: ROOM },
});
