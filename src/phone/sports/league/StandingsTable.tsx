/*
 * Draws the table as a head that stays in place and a list of rows that scrolls beneath it. The
 * two are laid out separately and line up because both take their columns from `useColumns` and
 * their widths from the style `cell`, so neither may be changed for one alone. `drawRow` leaves
 * the frame to `GroupedRow` and the content to `TeamRow`.
 */
import { memo } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import type { StandingRowDto } from '@/api/contracts/sports';
import { STANDING_COLUMNS } from '@/data/sports/standings';
import { ScrollList } from '@/native/list/ScrollList';
import { Touchable } from '@/native/touch/Touchable';
import { useRootNav } from '@/phone/shell/routes';
import { Crest } from '@/phone/ui/Crest';
import { colors, space, TOUCH, text } from '@/phone/ui/theme';
import { GroupedRow } from '../ui/GroupedRow';

/** A league's table; each team opens its page. */
export function StandingsTable({ rows }: { rows: readonly StandingRowDto[] }) {
  const { t } = useTranslation();
  const columns = useColumns();
  // A row is known by its place in the table, since `teamId` can be missing.
  return (
    <View style={styles.table}>
      <View style={[styles.row, styles.head]}>
        <Text style={[styles.cell, styles.headCell]}>{t('matchday.thPos')}</Text>
        <Text style={[text.caption, styles.name, styles.headName]}>{t('matchday.thTeam')}</Text>
        {columns.map(({ labelKey }) => (
          <Text key={labelKey} numberOfLines={1} style={[styles.cell, styles.headCell]}>
            {t(labelKey)}
          </Text>
        ))}
      </View>
      <ScrollList
        items={rows.map((row, i) => ({
          id: `${i}`,
          row,
          isFirst: i === 0,
          isLast: i === rows.length - 1,
        }))}
        sizeOf={heightOf}
        drawItem={drawRow}
        margin={space.md}
      />
    </View>
  );
}

/** On the smallest screens a team's name needs the room of its wins and defeats. */
function useColumns() {
  const isNarrow = useWindowDimensions().width < 360;
  // Goes by position: the first column stays, the next three go. Of eight columns, 0, 4, 5, 6 and
  // 7 would remain. Whoever reorders `STANDING_COLUMNS` changes what is dropped here.
  return isNarrow ? STANDING_COLUMNS.filter((_, i) => i === 0 || i > 3) : STANDING_COLUMNS;
}

/**
 * The list places its rows by this height while `drawRow` sets the real one, so the two must stay
 * equal.
 */
const heightOf = () => TOUCH;

type Item = { row: StandingRowDto; isFirst: boolean; isLast: boolean };

/**
 * `edges` carries `isFirst` and `isLast`, which concern the frame and not the team.
 */
const drawRow = ({ row, ...edges }: Item) => (
  <GroupedRow height={TOUCH} {...edges}>
    <TeamRow row={row} />
  </GroupedRow>
);

/**
 * The table wraps its rows in new items on each render, but `row` itself stays the same object, so
 * the memo still holds. A change of the screen's width gets through all the same, as the hook is
 * called in here.
 */
const TeamRow = memo(function TeamRow({ row }: { row: StandingRowDto }) {
  // `push`, because a team's page may already be open beneath this league.
  const { push } = useRootNav();
  const columns = useColumns();
  const { rank, team, badge, teamId } = row;
  // Without an id the row is disabled, which is what makes `teamId!` in `onPress` hold. The style
  // `points` goes to whichever column is last, so the order of the columns matters here, too.
  return (
    <Touchable
      disabled={!teamId}
      onPress={() => push('MatchDayTeam', { teamId: teamId!, name: team })}
      style={styles.row}
    >
      <Text style={styles.cell}>{rank}</Text>
      <Crest url={badge} name={team} size={20} isRound />
      <Text numberOfLines={1} style={styles.name}>
        {team}
      </Text>
      {columns.map(({ labelKey, textOf }, i) => (
        <Text key={labelKey} style={[styles.cell, i === columns.length - 1 && styles.points]}>
          {textOf(row)}
        </Text>
      ))}
    </Touchable>
  );
});

const styles = StyleSheet.create({
  table: { flex: 1 },
  row: { height: TOUCH, flexDirection: 'row', alignItems: 'center', paddingRight: 6 },
  head: { height: 30, marginHorizontal: space.md },
  cell: { ...text.figures, width: 29, color: colors.textSecondary, fontSize: 12, textAlign: 'center' },
  headCell: { fontFamily: text.caption.fontFamily, fontSize: text.caption.fontSize, fontWeight: '600' },
  name: { ...text.label, flex: 1, minWidth: 0, marginHorizontal: space.sm },
  headName: { color: colors.textSecondary, fontSize: text.caption.fontSize },
  points: { color: colors.textPrimary, fontSize: 13 },
});
