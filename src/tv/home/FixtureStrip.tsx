/*
 * Draws a horizontal list of match cards and reports the selected one to its parent. A card starts
 * from the fixture it was given but draws the live version of it, so scores and states change
 * without a new list. While a card has the focus it also sends that version to the home preview,
 * from which the billboard draws. The clock decides how the kickoff is worded and whether a match
 * counts as soon.
 */
import { useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { FixtureCardDto } from '@/api/contracts/sports';
import { useCoarseNow } from '@/app/clocks';
import { clockText, otherDayText } from '@/data/clockText';
import { useLiveFixture } from '@/data/sports/liveFixtures';
import { fixtureStatus, hasScore, isLive, isSingleEvent, sportLabel } from '@/data/sports/sports';
import { SportIcon } from '@/drawings/SportIcon';
import { SpringView } from '@/native/focus/SpringView';
import { FocusList } from '@/native/list/FocusList';
import { evenShare } from '@/native/motion';
import { text, theme, tvMetrics } from '@/tv/ui/theme';
import { fixtureHero } from './heroModel';
import { showPreview } from './homePreview';

/**
 * In px, without the focus ring: the list advances by 188 + 10 = 198 per card, while the frame
 * around a card is wider by a ring on both sides.
 */
const CARD = { width: 188, height: 46, gap: 10 };
/**
 * One hour: up to then a kickoff is told as minutes to go.
 */
const SOON_MS = 3_600_000;
const ringWidth = theme.focus.ringWidth;

/**
 * Room for the card, the ring above and below it, and a small margin at both ends. Home also
 * reckons with it to keep the billboard's copy below the strip.
 */
export const STRIP_HEIGHT = CARD.height + 2 * ringWidth + 2 * theme.spacing.xs;

type FixtureStripProps = {
  fixtures: readonly FixtureCardDto[];
  covered: boolean;
  /**
   * Gets the fixture as it stands in the list, not the live version that the card draws.
   */
  onSelect: (fixture: FixtureCardDto) => void;
};

/** Today's matches on one line, with their scores as they change. */
export function FixtureStrip({ fixtures, covered, onSelect }: FixtureStripProps) {
  // The strip begins at the collapsed navigation, so the inset takes that width off. It takes off
  // the ring too, so that the card's own edge, not its ring, lines up with the page's content.
  return (
    <FocusList
      horizontal
      items={fixtures}
      lineSize={CARD.width + CARD.gap}
      inset={tvMetrics.contentLeft - tvMetrics.navCollapsedWidth - ringWidth}
      endInset={tvMetrics.overscanX - CARD.gap}
      drawItem={drawCard}
      covered={covered}
      onItemSelect={({ index }) => onSelect(fixtures[index]!)}
      style={styles.strip}
      testID="fixtures"
    />
  );
}

/**
 * Kept outside the component, so that the list is handed the same function on each render.
 */
const drawCard = (fixture: FixtureCardDto, focused: boolean) => (
  <FixtureCard fixture={fixture} focused={focused} />
);

function FixtureCard({ fixture, focused }: { fixture: FixtureCardDto; focused: boolean }) {
  const { t, i18n } = useTranslation();
  const current = useLiveFixture(fixture)!;
  const now = useCoarseNow();
  const msAhead = Date.parse(current.startUtc) - now;
  // Only a match that hasn't started can be soon. At exactly 60 minutes it is, at 0 or less no
  // longer, and a start that can't be parsed gives NaN, which fails both comparisons.
  const isSoon = current.state === 'NS' && msAhead > 0 && msAhead <= SOON_MS;
  const live = isLive(current);
  // 25 min 20 s ahead reads as 25 minutes; 20 s would round to 0 and is raised to 1. Otherwise the
  // text for another day is used, or the plain clock time where there is none.
  const kickoff = isSoon
    ? t('matchday.inMinutes', { count: Math.max(1, Math.round(msAhead / 60_000)) })
    : (otherDayText(current.startUtc, now, i18n.language, t) ?? clockText(current.startUtc));
  const status = current.state === 'NS' ? kickoff : fixtureStatus(current, t);

  // The billboard follows the score of the match that has the focus.
  useEffect(() => {
    // Runs again when the live version or the clock changes, not just when the focus arrives. A
    // card without the focus must stay silent, or it would overwrite what the focused one shows.
    if (focused) showPreview(fixtureHero(current, i18n.language, t, now));
  }, [focused, current, now, i18n.language, t]);

  // The status shares this color with the border of a live or soon match, and with the score of a
  // live one.
  const color = live ? colors.live : current.state === 'NS' ? colors.accent : colors.textSecondary;
  return (
    <SpringView scale={focused ? 1.04 : 1} style={[styles.frame, focused && styles.focusedFrame]}>
      <View style={[styles.card, (live || isSoon) && { borderWidth: 1, borderColor: color }]}>
        <View style={styles.line}>
          <SportIcon sport={current.sport} size={12} color={colors.textSecondary} />
          <Text numberOfLines={1} style={styles.league}>
            {current.leagueName || sportLabel(t, current.sport)}
          </Text>
          <Text numberOfLines={1} style={[styles.status, { color }]}>
            {status}
          </Text>
        </View>
        <View style={styles.line}>
          <View style={styles.teams}>
            <Text numberOfLines={1} style={styles.team}>
              {current.homeTeam}
            </Text>
            {!isSingleEvent(current) && (
              <>
                <Text style={styles.dash}>–</Text>
                <Text numberOfLines={1} style={styles.team}>
                  {current.awayTeam}
                </Text>
              </>
            )}
          </View>
          {hasScore(current) && (
            <Text style={[styles.score, live && { color }]}>
              {current.scoreHome}–{current.scoreAway}
            </Text>
          )}
        </View>
      </View>
    </SpringView>
  );
}

const { colors } = theme;
const TEAM = { ...text.caption, color: colors.textPrimary, fontWeight: '700' } as const;

/**
 * The frame has its ring at all times, transparent until focused, so gaining the focus changes a
 * color and not the layout.
 */
const styles = StyleSheet.create({
  strip: {
    position: 'absolute',
    top: tvMetrics.overscanY,
    left: tvMetrics.navCollapsedWidth,
    right: 0,
    height: STRIP_HEIGHT,
  },
  frame: {
    width: CARD.width + 2 * ringWidth,
    marginTop: theme.spacing.xs,
    borderWidth: ringWidth,
    borderColor: 'transparent',
    borderRadius: theme.radius.md + ringWidth,
  },
  focusedFrame: { borderColor: colors.focusRing },
  card: {
    height: CARD.height,
    justifyContent: 'center',
    gap: 3,
    paddingHorizontal: 10,
    borderRadius: theme.radius.md,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.outline,
    backgroundColor: 'rgba(19,19,22,0.92)',
  },
  line: { flexDirection: 'row', alignItems: 'center', gap: 5 },
  league: { ...text.caption, flex: 1, fontWeight: '600' },
  status: { ...text.figures, maxWidth: '65%' },
  teams: { flex: 1, flexDirection: 'row' },
  team: { ...TEAM, ...evenShare },
  dash: { ...TEAM, marginHorizontal: 4 },
  score: { ...text.figures, fontWeight: '800' },
});
