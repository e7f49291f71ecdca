/*
 * Shows league standings as a fixed header row above a focusable list. Header and rows both walk
 * STANDING_COLUMNS, so a column added there appears in both and stays aligned. Each row is copied
 * with an id and its mark before it goes to the list, and a press uses the row's index to find the
 * original again and open its team.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { StandingRowDto } from '@/api/contracts/sports';
import { STANDING_COLUMNS } from '@/data/sports/standings';
import { FocusList } from '@/native/list/FocusList';
import { openPage } from '@/tv/shell/shell';
import { Crest } from '@/tv/ui/Crest';
import { text, theme, tvMetrics } from '@/tv/ui/theme';

type StandingsTableProps = {
  rows: readonly StandingRowDto[];
  /** Stands out, like the two sides of a match. */
  isMarked?: (row: StandingRowDto) => boolean;
  /**
   * Passed on to the list, for pages where the table should take the focus when it appears.
   */
  hasTVPreferredFocus?: boolean;
};

/** A league's table; each team opens its page. */
export function StandingsTable({ rows, isMarked, hasTVPreferredFocus }: StandingsTableProps) {
  const { t } = useTranslation();
  // The position serves as the id, so rows stay distinct even if a team occurs twice. The mark is
  // worked out here because drawRow lives outside the component and sees only the item and its
  // focus.
  const items = rows.map((row, i) => ({ ...row, id: `${i}`, isMarked: isMarked?.(row) ?? false }));
  return (
    <View style={styles.table}>
      <View style={styles.row}>
        <Text style={styles.head}>{t('matchday.thPos')}</Text>
        <Text style={[text.kicker, styles.team]}>{t('matchday.thTeam')}</Text>
        {STANDING_COLUMNS.map(({ labelKey }) => (
          <Text key={labelKey} style={styles.head}>
            {t(labelKey)}
          </Text>
        ))}
      </View>
      <FocusList
        items={items}
        lineSize={ROW_HEIGHT}
        drawItem={drawRow}
        hasTVPreferredFocus={hasTVPreferredFocus}
        onItemSelect={({ index }) => {
          const { teamId, team } = rows[index]!;
          // A row without a teamId can still take the focus, but pressing it does nothing.
          if (teamId) openPage('team', { id: teamId, name: team });
        }}
        style={styles.rows}
        testID="standings"
      />
    </View>
  );
}

/**
 * The step from one row to the next. The row itself is drawn 2 lower, at 36, which leaves the gap
 * between rows.
 */
const ROW_HEIGHT = 38;
/**
 * Shared by header and body cells; a different width in one of them would shift the numbers away
 * from their headings.
 */
const CELL_WIDTH = 48;

/**
 * The focus styles come last in every array, so their background covers that of a marked row and
 * their ink covers the gold name and the coloured points. Otherwise accent text would stand on the
 * focus colour.
 */
const drawRow = (row: StandingRowDto & { isMarked: boolean }, focused: boolean) => {
  const ink = focused && styles.ink;
  // The points style goes to whichever column is last, so the order of STANDING_COLUMNS decides
  // what is emphasised.
  return (
    <View style={[styles.row, row.isMarked && styles.marked, focused && styles.focused]}>
      <Text style={[styles.cell, ink]}>{row.rank}</Text>
      <View style={styles.team}>
        <Crest url={row.badge} name={row.team} size={22} isRound />
        <Text numberOfLines={1} style={[styles.name, row.isMarked && styles.gold, ink]}>
          {row.team}
        </Text>
      </View>
      {STANDING_COLUMNS.map(({ labelKey, textOf }, i) => (
        <Text key={labelKey} style={[styles.cell, i === STANDING_COLUMNS.length - 1 && styles.points, ink]}>
          {textOf(row)}
        </Text>
      ))}
    </View>
  );
};

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  table: { flex: 1, width: 720, marginLeft: tvMetrics.contentLeft },
  rows: { flex: 1 },
  row: {
    height: ROW_HEIGHT - 2,
    flexDirection: 'row',
    alignItems: 'center',
    paddingRight: 10,
    borderRadius: theme.radius.sm,
  },
  marked: { backgroundColor: colors.accentSoft },
  focused: { backgroundColor: colors.focusRing },
  ink: { color: colors.focusInk },
  cell: {
    width: CELL_WIDTH,
    color: colors.textSecondary,
    fontFamily: fonts.mono,
    fontSize: 14,
    textAlign: 'center',
  },
  head: { ...text.kicker, width: CELL_WIDTH, textAlign: 'center' },
  team: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 10 },
  name: { ...text.strong, flex: 1 },
  gold: { color: colors.accent },
  points: { color: colors.accent, fontWeight: '700' },
});
