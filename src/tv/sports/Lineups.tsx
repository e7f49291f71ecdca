/*
 * Draws a match's two line-ups as columns beside each other, each one a list that can be moved
 * through by focus. A side's starters and substitutes are flattened into one array of rows, with
 * headings as rows among the players, and a single draw function tells the two kinds apart. Each
 * half of the screen is kept even when its side is missing, so the other column doesn't spread
 * over it.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { FixtureDetailDto, LineupSideDto } from '@/api/contracts/sports';
import { type Player, playersOf } from '@/data/sports/lineups';
import { FocusList } from '@/native/list/FocusList';
import { text, theme, tvMetrics } from '@/tv/ui/theme';

/** Who plays and who waits, both sides beside each other. */
export const Lineups = ({ home, away }: FixtureDetailDto['lineups']) => (
  <View style={styles.sides}>
    <View style={styles.side}>{home && <Side side={home} isFirst testID="home-players" />}</View>
    <View style={styles.side}>{away && <Side side={away} isFirst={!home} testID="away-players" />}</View>
  </View>
);

type SideProps = { side: LineupSideDto; isFirst: boolean; testID: string };

/**
 * The home list asks for the first focus; the away list does so when there is no home side, so the
 * two never compete for it.
 */
function Side({ side, isFirst, testID }: SideProps) {
  const { t } = useTranslation();
  const { starters, substitutes } = playersOf(side);
  // Ids must differ within the list, so starters get their index and substitutes the prefix "sub".
  // Two starters and one substitute give: starters, 0, 1, substitutes, sub 0. The id comes after
  // the spread and so wins over one the player might bring. Without substitutes their heading is
  // left out too.
  const rows: Row[] = [
    { id: 'starters', isHeading: true, name: t('matchday.startingXi'), note: side.formation },
    ...starters.map((player, i) => ({ ...player, id: `${i}` })),
    ...(substitutes.length > 0
      ? [{ id: 'substitutes', isHeading: true as const, name: t('matchday.substitutes'), note: null }]
      : []),
    ...substitutes.map((player, i) => ({ ...player, id: `sub ${i}`, isSubstitute: true })),
  ];
  return (
    <FocusList
      hasTVPreferredFocus={isFirst}
      items={rows}
      lineSize={36}
      drawItem={drawRow}
      style={styles.list}
      testID={testID}
    />
  );
}

/**
 * The flag isHeading separates the two shapes; testing it lets TypeScript narrow a row to a
 * heading or a player.
 */
type Row =
  | { id: string; isHeading: true; name: string; note: string | null }
  | (Player & { id: string; isHeading?: false; isSubstitute?: boolean });

/**
 * Stands outside the component, so the list gets the same function on each render. Both kinds of
 * row are 34 high, within the list's line size of 36; change these numbers together.
 */
const drawRow = (row: Row, focused: boolean) =>
  row.isHeading ? (
    <View style={styles.heading}>
      <Text style={text.kicker}>{row.name}</Text>
      <Text style={styles.formation}>{row.note}</Text>
    </View>
  ) : (
    <View style={[styles.player, focused && styles.focused]}>
      <Text style={[styles.number, focused && styles.ink]}>{row.number}</Text>
      <Text
        numberOfLines={1}
        style={[styles.name, row.isSubstitute && styles.substitute, focused && styles.ink]}
      >
        {row.name}
      </Text>
    </View>
  );

const { colors } = theme;

const styles = StyleSheet.create({
  sides: {
    flex: 1,
    flexDirection: 'row',
    gap: theme.spacing.lg,
    marginLeft: tvMetrics.contentLeft,
    marginRight: tvMetrics.overscanX,
    marginBottom: tvMetrics.overscanY,
  },
  side: { flex: 1 },
  list: { flex: 1 },
  heading: { height: 34, flexDirection: 'row', alignItems: 'center', gap: 10, paddingHorizontal: 10 },
  formation: { ...text.figures, color: colors.accent },
  player: {
    height: 34,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: 10,
    borderRadius: theme.radius.sm,
  },
  focused: { backgroundColor: colors.focusRing },
  ink: { color: colors.focusInk },
  number: { ...text.figures, width: 30, color: colors.textSecondary },
  name: { ...text.body, flex: 1, fontWeight: '600' },
  substitute: { color: colors.textSecondary },
});
