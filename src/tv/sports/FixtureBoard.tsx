/*
 * Draws fixtures as one focusable list in which day headings and matches are rows of the same kind
 * of array. Fixtures are grouped by day, flattened into rows and handed to the list, whose press
 * reports a row index and a target within the row. Target 0 is the match and opens its page;
 * target 1 is the bell and toggles it. The numbers in the rows, the drawing and the press handler
 * have to agree.
 */
import { memo, useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { FixtureCardDto } from '@/api/contracts/sports';
import { useSameItems } from '@/data/sameItems';
import { type Bell, toggleBell } from '@/data/sports/bells';
import { useMatchesByDay } from '@/data/sports/matchesByDay';
import { scoreLine } from '@/data/sports/scoreLine';
import { isSingleEvent } from '@/data/sports/sports';
import { SportIcon } from '@/drawings/SportIcon';
import { asTarget, FocusList } from '@/native/list/FocusList';
import { openPage } from '@/tv/shell/shell';
import { Crest } from '@/tv/ui/Crest';
import { BellIcon } from '@/tv/ui/icons';
import { SectionHeader } from '@/tv/ui/SectionHeader';
import { text, theme, tvMetrics } from '@/tv/ui/theme';

type FixtureBoardProps = {
  fixtures: readonly FixtureCardDto[];
  /** With bells for what hasn't begun. */
  isAhead: boolean;
};

/** Matches by their days. Right of a match is its bell. */
export function FixtureBoard({ fixtures, isAhead }: FixtureBoardProps) {
  const days = useMatchesByDay(fixtures, isAhead);
  // Each day gives one heading and then its matches: days with 3 and 2 matches become 7 rows, with
  // headings at index 0 and 4. A row has two targets only if it has a bell, so focus can't move to
  // a bell that isn't drawn.
  const rows = useMemo(
    () =>
      days.flatMap(({ isoDay, title, matches }): BoardRow[] => [
        { id: isoDay, isHeading: true, title, count: matches.length },
        ...matches.map((row): BoardRow => ({ ...row, id: row.match.id, targets: row.bell ? 2 : 1 })),
      ]),
    [days],
  );
  // The list and the press handler must both use this array, since the handler looks rows up by
  // index.
  const items = useSameItems(rows);
  return (
    <FocusList
      items={items}
      lineSize={ROW_HEIGHT + 4}
      drawItem={drawRow}
      onItemSelect={({ index, target }) => {
        const row = items[index]!;
        // Headings take up indexes too but lead nowhere. The test also narrows the type, so that
        // row.match can be read below.
        if (!('match' in row)) return;
        if (target === 1) toggleBell(row.match);
        else openPage('fixture', { fixture: row.match });
      }}
      style={styles.board}
      testID="board"
    />
  );
}

/**
 * The list's line size is 4 more than this, which leaves the gap between rows.
 */
const ROW_HEIGHT = 52;

/**
 * The literal isHeading tells the two shapes apart for the type checker. Match rows leave it out,
 * which counts as not a heading. The id is the day for a heading and the match's own id otherwise,
 * so it must be unique across both.
 */
type BoardRow =
  | { id: string; isHeading: true; title: string; count: number }
  | { id: string; isHeading?: false; match: FixtureCardDto; bell: Bell | null; targets: number };

/**
 * The list tells whether the row has focus and which target in it; combining the two lights up
 * either the match or the bell, not both.
 */
const drawRow = (row: BoardRow, focused: boolean, target: number) =>
  row.isHeading ? (
    <View style={styles.day}>
      <SectionHeader title={row.title} count={row.count} />
    </View>
  ) : (
    <View style={styles.row}>
      <MatchRow match={row.match} focused={focused && target === 0} />
      {row.bell && <BellBox bell={row.bell} focused={focused && target === 1} />}
    </View>
  );

/**
 * Memoised so that a change of the bell alone, or of another row, doesn't redraw a match whose
 * object and focus stay the same.
 */
const MatchRow = memo(function MatchRow({ match, focused }: { match: FixtureCardDto; focused: boolean }) {
  const { t } = useTranslation();
  const { sport, homeTeam, awayTeam, homeLogo, awayLogo } = match;
  const line = scoreLine(match, t);
  const ink = focused && styles.ink;
  // A single event has no opponent: a sport icon replaces the first crest, and the away side is
  // left out. Style order matters for the status: the focus ink comes after the tone and overrides
  // it, except for 'live', which keeps its colour on the focused row too.
  return (
    <View style={[styles.match, focused && styles.focused]}>
      {isSingleEvent(match) ? (
        <SportIcon sport={sport} size={24} color={focused ? colors.focusInk : colors.accent} />
      ) : (
        <Crest url={homeLogo} name={homeTeam} size={28} />
      )}
      <Text numberOfLines={1} style={[styles.team, ink]}>
        {homeTeam}
      </Text>
      <View style={styles.middle}>
        <Text style={[styles.score, ink, line.isGold && (focused ? styles.darkGold : styles.gold)]}>
          {line.text}
        </Text>
        {line.status && (
          <Text
            numberOfLines={1}
            style={[styles.status, TONES[line.tone], focused && line.tone !== 'live' && styles.ink]}
          >
            {line.status}
          </Text>
        )}
      </View>
      {!isSingleEvent(match) && (
        <>
          <Text numberOfLines={1} style={[styles.team, styles.away, ink]}>
            {awayTeam}
          </Text>
          <Crest url={awayLogo} name={awayTeam} size={28} />
        </>
      )}
    </View>
  );
});

/**
 * The bell's state is itself the key into the styles and BELL_COLORS, so a new state needs an
 * entry in both. A failed bell keeps its icon colour under focus, while its border gives way to
 * the ring colour, as the focused style comes last.
 */
const BellBox = ({ bell, focused }: { bell: Bell; focused: boolean }) => (
  <View {...asTarget(1)} style={[styles.bell, styles[bell], focused && styles.focused]}>
    <BellIcon
      size={18}
      isSet={bell === 'set'}
      color={focused && bell !== 'failed' ? colors.focusInk : BELL_COLORS[bell]}
    />
  </View>
);

const { colors, fonts, radius } = theme;

const TONES = {
  live: { color: colors.live },
  gold: { color: colors.accent },
  muted: { color: colors.textSecondary },
  danger: { color: colors.danger },
};
const BELL_COLORS: Record<Bell, string> = {
  off: colors.textSecondary,
  set: colors.accent,
  failed: colors.live,
};

/**
 * The widths add up: a match of 670, a gap of 4 and a bell of 46 make the board's 720. Changing
 * one means changing the others.
 */
const styles = StyleSheet.create({
  board: { flex: 1, width: 720, marginLeft: tvMetrics.contentLeft },
  day: { flex: 1, justifyContent: 'flex-end' },
  row: { flexDirection: 'row', gap: 4, height: ROW_HEIGHT },
  match: {
    width: 670, // the same with a bell and without
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 12,
    borderRadius: radius.md,
    backgroundColor: colors.surface,
  },
  focused: { borderColor: colors.focusRing, backgroundColor: colors.focusRing },
  ink: { color: colors.focusInk },
  team: { ...text.strong, flex: 1 },
  away: { textAlign: 'right' },
  middle: { width: 112, alignItems: 'center' },
  score: { color: colors.textPrimary, fontFamily: fonts.mono, fontSize: 17, fontWeight: '700' },
  gold: { color: colors.accent },
  darkGold: { color: '#8A5E00' },
  status: { ...text.figures, lineHeight: 14 },
  bell: {
    width: 46,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: 'transparent',
    borderRadius: radius.md,
    backgroundColor: colors.surface,
  },
  off: {},
  set: { backgroundColor: colors.accentSoft },
  failed: { borderColor: 'rgba(232,72,74,0.5)' },
});
