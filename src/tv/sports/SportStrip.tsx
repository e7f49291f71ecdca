/*
 * Lays out the sports as round icons in one horizontal focus list, each with its label and a badge
 * for the number of live matches. The list calls drawDisc with an item and whether it has the
 * focus, and a press goes to the caller's onSelect unchanged. The slot is wider than the disc, so
 * the insets are corrected to line up the discs rather than their slots.
 */
import { StyleSheet, Text, View } from 'react-native';
import { SportIcon } from '@/drawings/SportIcon';
import { SpringView } from '@/native/focus/SpringView';
import { FocusList, type FocusListProps } from '@/native/list/FocusList';
import { balancedLines, wholeLetters, wholeWords } from '@/native/motion';
import { text, theme, tvMetrics, tvType } from '@/tv/ui/theme';

/**
 * The id doubles as the sport that SportIcon draws.
 */
export type SportDisc = { id: string; label: string; liveCount: number };

type SportStripProps = { items: readonly SportDisc[]; onSelect: FocusListProps<SportDisc>['onItemSelect'] };

/** All sports on one line, with what runs in each. */
export const SportStrip = ({ items, onSelect }: SportStripProps) => (
  <FocusList
    horizontal
    items={items}
    lineSize={WIDTH}
    inset={tvMetrics.contentLeft - tvMetrics.navCollapsedWidth - (WIDTH - DISC) / 2}
    endInset={tvMetrics.overscanX - (WIDTH - DISC) / 2}
    drawItem={drawDisc}
    onItemSelect={onSelect}
    style={styles.strip}
    testID="sports"
  />
);

/** Russian has the longest word. */
const WIDTH = 96;
/**
 * The disc sits in the middle of its slot, which leaves (96 - 52) / 2 = 22 on either side. The
 * insets subtract these 22, so that the first disc, not its empty margin, starts at contentLeft.
 */
const DISC = 52;

/**
 * Later styles win, so the focus colour covers the border of a live disc. The count is compared
 * with 0 before it is used, because a bare 0 would be rendered as text outside a Text, which React
 * Native rejects.
 */
const drawDisc = ({ id, label, liveCount }: SportDisc, focused: boolean) => (
  <SpringView scale={focused ? 1.08 : 1} style={styles.place}>
    <View style={[styles.disc, liveCount > 0 && styles.liveDisc, focused && styles.focusedDisc]}>
      <SportIcon sport={id} size={25} color={focused ? colors.focusInk : colors.textPrimary} />
    </View>
    {liveCount > 0 && <Text style={styles.badge}>{liveCount}</Text>}
    <Text numberOfLines={2} style={[styles.label, focused && styles.focusedLabel]}>
      {label}
    </Text>
  </SpringView>
);

const { colors } = theme;

/**
 * The strip's 100 has to hold 8 of padding, the disc of 52, a margin of 5 and two label lines of
 * 15, which makes 95. The badge's right edge is at 22 - 5 = 17, so it hangs 5 over the disc.
 */
const styles = StyleSheet.create({
  strip: { height: 100, marginLeft: tvMetrics.navCollapsedWidth },
  place: { width: WIDTH, alignItems: 'center', paddingTop: 8 },
  disc: {
    width: DISC,
    height: DISC,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: DISC / 2,
    borderColor: colors.outline,
    backgroundColor: colors.surface,
  },
  liveDisc: { borderColor: 'rgba(232,72,74,0.5)' },
  focusedDisc: { borderColor: colors.focusRing, backgroundColor: colors.focusRing },
  badge: {
    ...text.figures,
    position: 'absolute',
    top: 5,
    right: (WIDTH - DISC) / 2 - 5,
    minWidth: 18,
    height: 18,
    paddingHorizontal: 4,
    borderWidth: 1.5,
    borderRadius: 9,
    borderColor: colors.bg,
    backgroundColor: colors.live,
    fontSize: 10,
    lineHeight: 15,
    textAlign: 'center',
  },
  label: {
    ...text.caption,
    ...wholeWords,
    ...wholeLetters(tvType.caption),
    ...balancedLines,
    maxWidth: WIDTH - 4,
    marginTop: 5,
    fontWeight: '600',
    lineHeight: 15,
    textAlign: 'center',
  },
  focusedLabel: { color: colors.textPrimary, fontWeight: '700' },
});
