import { StyleSheet } from 'react-native';
import { FocusList, type FocusListProps } from '@/native/list/FocusList';
import { theme, tvMetrics } from '@/tv/ui/theme';
import { drawEmblemCard, type EmblemCardItem } from './EmblemCard';

type EmblemGridProps = Pick<FocusListProps<EmblemCardItem>, 'items' | 'columns' | 'onItemSelect' | 'testID'>;

/** A page full of countries, stations or channels. */
export const EmblemGrid = (props: EmblemGridProps) => (
  <FocusList
    {...props}
    lineSize={124}
    inset={EDGE}
    drawItem={drawEmblemCard}
    hasTVPreferredFocus
    style={styles.grid}
  />
);

/** Room for the ring and the growth of a focused card. */
const EDGE = 8;

const styles = StyleSheet.create({
  grid: {
    flex: 1,
    marginLeft: tvMetrics.contentLeft - theme.focus.ringWidth,
    marginRight: tvMetrics.overscanX - EDGE,
    overflow: 'visible',
  },
});
