import { StyleSheet, View } from 'react-native';
import { SpringView } from '@/native/focus/SpringView';
import { FocusList, type FocusListProps } from '@/native/list/FocusList';
import { CardFace, type CardFaceProps } from './CardFace';
import { SectionHeader } from './SectionHeader';
import { theme, tvMetrics } from './theme';

export type MediaRailCard = Omit<CardFaceProps, 'focused'> & { id: string };

type MediaRailProps = Pick<
  FocusListProps<MediaRailCard>,
  | 'hasTVPreferredFocus'
  | 'covered'
  | 'focusNonce'
  | 'onItemFocus'
  | 'onItemSelect'
  | 'onExitUp'
  | 'onExitDown'
  | 'testID'
> & {
  title: string;
  /** All of one shape. */
  items: readonly MediaRailCard[];
  /** Where the first card begins. */
  inset?: number;
};

/** The height that a rail of these cards needs for them and their focus frame. */
const railHeight = { poster: 188, logo: 206, landscape: 154 };

/** A titled row of cards. */
export function MediaRail({ title, items, inset = tvMetrics.contentLeft, ...list }: MediaRailProps) {
  const shape = items[0]?.shape;
  if (!shape) return null;
  const { width, gap } = shape === 'landscape' ? tvMetrics.landscape : tvMetrics.poster;
  const listLeft = Math.min(tvMetrics.navCollapsedWidth, inset);
  return (
    <View style={{ marginBottom: theme.spacing.md }}>
      <View style={{ marginLeft: inset, marginRight: tvMetrics.overscanX }}>
        <SectionHeader title={title} />
      </View>
      <FocusList
        {...list}
        horizontal
        items={items}
        lineSize={width + gap}
        inset={inset - listLeft}
        drawItem={drawCard}
        style={[styles.rail, { left: listLeft, height: railHeight[shape], marginRight: listLeft }]}
      />
    </View>
  );
}

const drawCard = (card: MediaRailCard, focused: boolean) => (
  <SpringView scale={focused ? theme.focus.cardScale : 1} style={styles.card}>
    <CardFace {...card} focused={focused} />
  </SpringView>
);

const styles = StyleSheet.create({
  /** A focused card grows over the edges. */
  rail: { overflow: 'visible' },
  /** Its art begins below the title. */
  card: { alignSelf: 'flex-start', paddingVertical: theme.focus.ringWidth },
});
