/*
 * Lays matches out as a scrolling list in which each day is a heading followed by its matches as
 * one card. `useMatchesByDay` does the grouping, and the days are flattened into `Row`s that
 * `ScrollList` sizes with `heightOf` and draws with `drawRow`. Both work from the same height
 * constants, so the space set aside fits what is drawn.
 */
import { useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { FixtureCardDto } from '@/api/contracts/sports';
import { useSameItems } from '@/data/sameItems';
import type { Bell } from '@/data/sports/bells';
import { useMatchesByDay } from '@/data/sports/matchesByDay';
import { ScrollList } from '@/native/list/ScrollList';
import { EmptyState } from '@/phone/ui/EmptyState';
import { space, text } from '@/phone/ui/theme';
import { CARD_GAP, GroupedRow } from './GroupedRow';
import { MATCH_ROW_HEIGHT, MatchRow } from './MatchRow';

type ScheduleProps = {
  matches: readonly FixtureCardDto[];
  /** With bells for what hasn't begun. */
  isAhead: boolean;
};

/** Matches by their days. */
export function Schedule({ matches, isAhead }: ScheduleProps) {
  const { t } = useTranslation();
  const days = useMatchesByDay(matches, isAhead);
  // A day's only match is both first and last, so its card is rounded at all four corners.
  const rows = useSameItems(
    useMemo(
      () =>
        days.flatMap(({ isoDay, title, matches: ofDay }): Row[] => [
          { id: isoDay, isHeading: true, title },
          ...ofDay.map(({ match, bell }, i) => ({
            id: match.id,
            match,
            bell,
            isFirst: i === 0,
            isLast: i === ofDay.length - 1,
          })),
        ]),
      [days],
    ),
  );
  // Comes after the hooks, which have to run in each render, with or without matches.
  if (matches.length === 0)
    return <EmptyState title={t('matchday.noScheduleTitle')} body={t('matchday.noScheduleBody')} />;
  return <ScrollList items={rows} sizeOf={heightOf} drawItem={drawRow} margin={space.md} />;
}

type Row =
  | { id: string; isHeading: true; title: string }
  | {
      id: string;
      isHeading?: false;
      match: FixtureCardDto;
      bell: Bell | null;
      isFirst: boolean;
      isLast: boolean;
    };

const HEADING_HEIGHT = 32;

/**
 * The last row of a day carries the gap to what follows: 60 + 12 = 72, against 60 for the others.
 * `drawRow` still draws it 60 high, so the 12 stay empty.
 */
const heightOf = (row: Row) =>
  row.isHeading ? HEADING_HEIGHT : MATCH_ROW_HEIGHT + (row.isLast ? CARD_GAP : 0);

const drawRow = (row: Row) =>
  row.isHeading ? (
    <View style={styles.day}>
      <Text role="heading" numberOfLines={1} style={styles.title}>
        {row.title}
      </Text>
    </View>
  ) : (
    <GroupedRow height={MATCH_ROW_HEIGHT} isFirst={row.isFirst} isLast={row.isLast}>
      <MatchRow match={row.match} bell={row.bell} countsDown />
    </GroupedRow>
  );

const styles = StyleSheet.create({
  day: { height: HEADING_HEIGHT, justifyContent: 'center', paddingHorizontal: 4 },
  title: { ...text.label, fontWeight: '700' },
});
