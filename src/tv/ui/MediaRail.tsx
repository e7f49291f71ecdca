import { StyleSheet } from 'react-native';
import { SpringView } from '@/native/focus/SpringView';
import { CardFace, type CardFaceProps } from './CardFace';
import { Rail, type RailProps } from './Rail';
import { theme, tvMetrics } from './theme';

export type MediaRailCard = Omit<CardFaceProps, 'focused'> & { id: string };

type MediaRailProps = Pick<
  RailProps<MediaRailCard>,
  | 'count'
  | 'mark'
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
export function MediaRail(props: MediaRailProps) {
  const shape = props.items[0]?.shape ?? 'poster';
  const { width, gap } = shape === 'landscape' ? tvMetrics.landscape : tvMetrics.poster;
  return <Rail {...props} lineSize={width + gap} height={railHeight[shape]} drawItem={drawCard} />;
}

const drawCard = (card: MediaRailCard, focused: boolean) => (
  <SpringView scale={focused ? theme.focus.cardScale : 1} style={styles.card}>
    <CardFace {...card} focused={focused} />
  </SpringView>
);

const styles = StyleSheet.create({
  /** Its art begins below the title. */
  card: { alignSelf: 'flex-start', paddingVertical: theme.focus.ringWidth },
});
