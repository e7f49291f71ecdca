/*
 * Draws the head of a full-screen sheet and puts the caller's children below it. The head has a
 * title, at most one line of text and, for a match with two sides, both teams with their crests.
 * The frame keeps no state of its own. The children get no wrapper, so a list that should fill the
 * rest of the screen has to bring its own flex.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { FixtureCardDto } from '@/api/contracts/sports';
import { isSingleEvent, matchTitle } from '@/data/sports/sports';
import { Crest } from '@/tv/ui/Crest';
import { text, theme, tvMetrics } from '@/tv/ui/theme';

type SheetFrameProps = {
  title: string;
  note?: string | null;
  /** Shown as its two sides, or by its name where it has none. */
  match?: FixtureCardDto;
  /** In place of the note, so that nothing below it moves. */
  errorKey?: string | null;
  children: ReactNode;
};

/** One part of a match over the whole screen. */
export function SheetFrame({ title, note, match, errorKey, children }: SheetFrameProps) {
  const { t } = useTranslation();
  // Undefined without a match and false for a single event; either way the row of teams is left
  // out.
  const hasSides = match && !isSingleEvent(match);
  // A given note wins over the name of the match. A match with sides yields null here, because its
  // teams are drawn in their own row, and an errorKey replaces whatever this holds.
  const line = note ?? (match && !hasSides ? matchTitle(match) : null);
  return (
    <View style={styles.page}>
      <View style={styles.head}>
        <Text numberOfLines={1} style={text.detailTitle}>
          {title}
        </Text>
        {(errorKey || line) && (
          <Text numberOfLines={1} style={[text.small, errorKey && styles.error]}>
            {errorKey ? t(errorKey) : line}
          </Text>
        )}
        {hasSides && (
          <View style={styles.sides}>
            <Crest url={match.homeLogo} name={match.homeTeam} size={34} />
            <Text numberOfLines={1} style={styles.team}>
              {match.homeTeam}
            </Text>
            <Text numberOfLines={1} style={[styles.team, styles.away]}>
              {match.awayTeam}
            </Text>
            <Crest url={match.awayLogo} name={match.awayTeam} size={34} />
          </View>
        )}
      </View>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, paddingTop: tvMetrics.overscanY },
  head: {
    marginLeft: tvMetrics.contentLeft,
    marginRight: tvMetrics.overscanX,
    marginBottom: theme.spacing.md,
    gap: 2,
  },
  error: { color: theme.colors.live },
  sides: { flexDirection: 'row', alignItems: 'center', gap: 10, marginTop: theme.spacing.sm },
  team: { ...text.heading, flex: 1 },
  away: { textAlign: 'right' },
});
