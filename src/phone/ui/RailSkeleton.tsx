/*
 * Draws the header of a rail and five empty boxes under it, with the gap, padding and row height
 * of the real thing, so that little moves when the cards come.
 */
import { StyleSheet, View } from 'react-native';
import { CHANNEL_TILE } from './ChannelTile';
import { CARD_WIDTHS } from './MediaRail';
import { cardHeight } from './PosterCard';
import { RAIL_GAP } from './Rail';
import { SectionHeader } from './SectionHeader';
import { colors, mradius, space } from './theme';

type RailSkeletonProps = { title: string; of: 'titles' | 'channels' };

/**
 * `height` is that of the whole row, `art` that of the box in it; the rest stays free where the
 * texts will be. `art` is written out by hand and does not follow a change of the widths.
 */
const SHAPES = {
  titles: { width: CARD_WIDTHS.poster, height: cardHeight(CARD_WIDTHS.poster), art: 177 },
  channels: { ...CHANNEL_TILE, art: 76 },
};

/** Takes the place of a rail whose cards are on their way. */
export function RailSkeleton({ title, of }: RailSkeletonProps) {
  const { width, height, art } = SHAPES[of];
  return (
    <View aria-busy style={styles.rail}>
      <SectionHeader title={title} />
      <View style={[styles.cards, { height }]}>
        {Array.from({ length: 5 }, (_, i) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: they are all the same
          <View key={i} style={[styles.card, { width, height: art }]} />
        ))}
      </View>
    </View>
  );
}

/**
 * The bottom margin is the one `Rail` has. Boxes keep their full width and are cut off at the
 * edge.
 */
const styles = StyleSheet.create({
  rail: { marginBottom: 28 },
  cards: { flexDirection: 'row', gap: RAIL_GAP, paddingLeft: space.md, overflow: 'hidden' },
  card: { flexShrink: 0, borderRadius: mradius.md, backgroundColor: colors.surface },
});
