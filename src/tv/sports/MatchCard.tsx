/*
 * Draws one match as a card of fixed size for use in lists: the league and status on top, below it
 * either a single event or two sides with the score or kickoff between them. Lists take the
 * exported draw function and size; the function wraps a memoized component that reads the language
 * and a clock itself. The data helpers decide which of the forms applies, and the card merely
 * picks the layout.
 */
import { memo } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { FixtureCardDto } from '@/api/contracts/sports';
import { useCoarseNow } from '@/app/clocks';
import { kickoffText } from '@/data/clockText';
import {
  fixtureStatus,
  hasScore,
  isCalledOff,
  isLive,
  isSingleEvent,
  sportLabel,
} from '@/data/sports/sports';
import { SportIcon } from '@/drawings/SportIcon';
import { towardsAway, towardsHome } from '@/drawings/sideNames';
import { LongText } from '@/native/LongText';
import { wholeWords } from '@/native/motion';
import { CardFrame } from '@/tv/ui/CardFrame';
import { Crest } from '@/tv/ui/Crest';
import { text, theme } from '@/tv/ui/theme';

/**
 * The room a card takes in a list, not what is painted: the place is 12 narrower than this width,
 * so 264 of the 276 are card and the rest is the gap to the next one.
 */
export const MATCH_CARD = { width: 276, height: 140 };
/**
 * Used for the crests and for the height of the middle column, so score or kickoff is centred on
 * the crests and not on crest and name together.
 */
const CREST = 36;

/**
 * A plain function with the list's drawing signature, so it can hold no hooks; those live in the
 * component it returns.
 */
export const drawMatchCard = (match: FixtureCardDto, focused: boolean) => (
  <MatchCard match={match} focused={focused} />
);

/** Who plays whom, when, or how it stands. */
const MatchCard = memo(function MatchCard({ match, focused }: { match: FixtureCardDto; focused: boolean }) {
  // Because of memo, a card whose match object and focus are unchanged is skipped when the list
  // renders again. The translation and clock hooks inside still render it when they change.
  const { t, i18n } = useTranslation();
  const { sport, leagueName, homeTeam, startUtc, scoreHome, scoreAway } = match;
  const live = isLive(match);
  // Worked out even when a score will be shown, because the clock hook has to run on every render.
  // Between two sides the text is cut at " · " and each part gets its own line: "A · B" becomes
  // two lines, a text without the separator stays one. The part itself is the key, so the parts
  // have to differ.
  const kickoff = kickoffText(startUtc, useCoarseNow(), i18n.language);
  return (
    <View style={styles.place}>
      <CardFrame focused={focused} style={styles.card}>
        <View style={styles.head}>
          <Text numberOfLines={1} style={styles.league}>
            {leagueName || sportLabel(t, sport)}
          </Text>
          {(live || isCalledOff(match)) && (
            <Text numberOfLines={1} style={[styles.status, live && styles.live]}>
              {fixtureStatus(match, t)}
            </Text>
          )}
        </View>
        {isSingleEvent(match) ? (
          <View style={styles.event}>
            <SportIcon sport={sport} size={24} color={colors.accent} />
            <LongText lines={2} style={styles.name}>
              {homeTeam}
            </LongText>
            <Text style={styles.kickoff}>{kickoff}</Text>
          </View>
        ) : (
          <View style={styles.sides}>
            <Side name={homeTeam} crestUrl={match.homeLogo} />
            <View style={styles.middle}>
              {hasScore(match) ? (
                <Text style={[styles.score, live && styles.gold]}>
                  {scoreHome} – {scoreAway}
                </Text>
              ) : (
                kickoff.split(' · ').map((part) => (
                  <Text key={part} style={styles.kickoff}>
                    {part}
                  </Text>
                ))
              )}
            </View>
            <Side isAway name={match.awayTeam} crestUrl={match.awayLogo} />
          </View>
        )}
      </CardFrame>
    </View>
  );
});

type SideProps = { name: string; crestUrl: string | null; isAway?: boolean };

/**
 * Both sides share the base style that includes towardsAway; for the away side towardsHome comes
 * later in the array and overrides what the two have in common.
 */
const Side = ({ name, crestUrl, isAway = false }: SideProps) => (
  <View style={styles.side}>
    <Crest url={crestUrl} name={name} size={CREST} />
    <LongText lines={2} style={[styles.name, styles.team, isAway && towardsHome]}>
      {name}
    </LongText>
  </View>
);

const { colors, fonts } = theme;

/**
 * Where styles are combined in an array, the later entry wins: live over status, gold over score.
 * The fixed colours here are thus the resting state.
 */
const styles = StyleSheet.create({
  place: { width: MATCH_CARD.width - 12, height: MATCH_CARD.height },
  card: { padding: 12, gap: 8 },
  head: { flexDirection: 'row', gap: 8 },
  league: { ...text.caption, fontWeight: '700', flex: 1 },
  status: { ...text.figures, color: colors.textSecondary },
  live: { color: colors.live },
  event: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 5 },
  sides: { flexDirection: 'row', marginTop: 10 },
  side: { flex: 1, minWidth: 0, alignItems: 'center', gap: 5 },
  name: {
    ...text.small,
    ...wholeWords,
    maxWidth: '100%',
    color: colors.textPrimary,
    fontWeight: '700',
    lineHeight: 16,
    textAlign: 'center',
  },
  team: towardsAway,
  middle: { minWidth: 68, height: CREST, alignItems: 'center', justifyContent: 'center' },
  score: { color: colors.textPrimary, fontFamily: fonts.mono, fontSize: 20, fontWeight: '700' },
  gold: { color: colors.accent },
  kickoff: { ...text.figures, color: colors.accent },
});
