/*
 * Draws a match as one row of fixed height, with an optional bell button beside the part that
 * opens the page. `Status` stands first with time or state, then come a single event's name or the
 * two sides, then `Middle` with the scores or what stands in for them. `MatchRow` is memoised and
 * compares its props by identity, so it relies on callers to pass the same `match` and `bell`
 * objects while nothing has changed.
 */
import { memo } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { FixtureCardDto } from '@/api/contracts/sports';
import { clockText } from '@/data/clockText';
import type { Bell } from '@/data/sports/bells';
import { matchSentence } from '@/data/sports/scoreLine';
import { fixtureStatus, hasScore, isCalledOff, isLive, isSingleEvent } from '@/data/sports/sports';
import { SportIcon } from '@/drawings/SportIcon';
import { LongText } from '@/native/LongText';
import { wholeWords } from '@/native/motion';
import { Touchable } from '@/native/touch/Touchable';
import { useRootNav } from '@/phone/shell/routes';
import { Crest } from '@/phone/ui/Crest';
import { colors, fonts, space, text } from '@/phone/ui/theme';
import { BellButton } from './BellButton';
import { Countdown } from './Countdown';
import { LiveDot } from './LiveDot';

/**
 * `Schedule` works out its list's sizes from this number, and the row's style takes its height
 * from it too.
 */
export const MATCH_ROW_HEIGHT = 60;

type MatchRowProps = {
  /** As `useLiveFixtures` gives it: then a goal redraws its own row only. */
  match: FixtureCardDto;
  /**
   * Null or left out, no button is drawn. The button sits beside the `Touchable`, not in it, so it
   * is a press target of its own.
   */
  bell?: Bell | null;
  /** What is left until it begins, on its last day. */
  countsDown?: boolean;
};

/** A match on two lines: when, who, and how it stands. Opens its page. */
export const MatchRow = memo(function MatchRow({ match, bell, countsDown = false }: MatchRowProps) {
  const { t } = useTranslation();
  const { push } = useRootNav();
  const { sport, homeTeam, awayTeam } = match;
  return (
    <View style={styles.row}>
      <Touchable
        label={matchSentence(match, t)}
        onPress={() => push('FixtureDetail', { fixture: match })}
        style={styles.match}
      >
        <Status match={match} countsDown={countsDown} />
        {isSingleEvent(match) ? (
          <View style={styles.event}>
            <SportIcon sport={sport} size={20} color={colors.accent} />
            <LongText lines={2} style={styles.name}>
              {homeTeam}
            </LongText>
            {isCalledOff(match) && <CalledOff match={match} />}
          </View>
        ) : (
          <>
            <View style={styles.sides}>
              <Side name={homeTeam} crestUrl={match.homeLogo} />
              <Side name={awayTeam} crestUrl={match.awayLogo} />
            </View>
            <Middle match={match} />
          </>
        )}
      </Touchable>
      {bell && <BellButton match={match} bell={bell} />}
    </View>
  );
});

/**
 * `NS` and called-off matches show the clock time, the latter struck through; the others show
 * their status text. For a called-off match that text is drawn by `CalledOff`, further along the
 * row.
 */
function Status({ match, countsDown }: { match: FixtureCardDto; countsDown: boolean }) {
  const { t } = useTranslation();
  const live = isLive(match);
  const isOff = isCalledOff(match);
  return (
    <View style={styles.status}>
      {live && <LiveDot size={6} />}
      <Text
        numberOfLines={2}
        style={[
          styles.time,
          match.state !== 'NS' && styles.past,
          live && styles.live,
          isOff && styles.struck,
        ]}
      >
        {match.state === 'NS' || isOff ? clockText(match.startUtc) : fixtureStatus(match, t)}
      </Text>
      {countsDown && match.state === 'NS' && <Countdown match={match} style={styles.countdown} />}
    </View>
  );
}

const Side = ({ name, crestUrl }: { name: string; crestUrl: string | null }) => (
  <View style={styles.side}>
    <Crest url={crestUrl} name={name} size={20} />
    <Text numberOfLines={1} style={styles.name}>
      {name}
    </Text>
  </View>
);

/**
 * The order of the checks counts. A called-off match shows its status even if it has scores, and
 * the `!` marks further down lean on `hasScore` having held.
 */
function Middle({ match }: { match: FixtureCardDto }) {
  const { t } = useTranslation();
  const { scoreHome, scoreAway } = match;
  if (isCalledOff(match)) return <CalledOff match={match} />;
  if (!hasScore(match)) return <Text style={styles.versus}>{t('matchday.vs')}</Text>;
  // While a match is live both scores take the live colour. Otherwise the lower one is dimmed: at
  // 2 and 1 the away call compares 1 < 2 and adds `beaten`, the home call compares 2 < 1 and
  // doesn't. In a draw neither is dimmed.
  const lookOf = (own: number, other: number) => [
    styles.score,
    isLive(match) ? styles.live : own < other && styles.beaten,
  ];
  return (
    <View style={styles.scores}>
      <Text style={lookOf(scoreHome!, scoreAway!)}>{scoreHome}</Text>
      <Text style={lookOf(scoreAway!, scoreHome!)}>{scoreAway}</Text>
    </View>
  );
}

/**
 * Serves both layouts: after a single event's name, and through `Middle` where the scores would
 * be.
 */
function CalledOff({ match }: { match: FixtureCardDto }) {
  const { t } = useTranslation();
  return (
    <Text numberOfLines={2} style={styles.calledOff}>
      {fixtureStatus(match, t)}
    </Text>
  );
}

/**
 * `sides` and `scores` share a gap of 6 and lines of 20, the crest's size as well, so each score
 * stands level with its team. Together that is 20 + 6 + 20 = 46, which fits the row's 60. Change
 * one of the two columns and the other has to follow.
 */
const styles = StyleSheet.create({
  row: { height: MATCH_ROW_HEIGHT, flexDirection: 'row', alignItems: 'center' },
  match: {
    flex: 1,
    minWidth: 0,
    height: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    paddingRight: space.md,
  },
  status: { width: 64, alignItems: 'center', gap: 5, paddingHorizontal: 2 },
  time: { ...text.figures, fontSize: 13, textAlign: 'center' },
  past: { color: colors.textSecondary },
  live: { color: colors.live },
  struck: { textDecorationLine: 'line-through' },
  event: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', gap: 10 },
  sides: { flex: 1, minWidth: 0, gap: 6 },
  side: { flexDirection: 'row', alignItems: 'center', gap: space.sm },
  name: { ...text.body, flex: 1, minWidth: 0, fontWeight: '600', lineHeight: 20 },
  scores: { minWidth: 28, alignItems: 'flex-end', gap: 6, marginLeft: space.sm },
  score: {
    color: colors.textPrimary,
    fontFamily: fonts.mono,
    fontSize: 18,
    fontWeight: '800',
    lineHeight: 20,
  },
  beaten: { color: colors.textSecondary },
  countdown: { fontSize: 10, letterSpacing: -0.2 },
  calledOff: { ...text.caption, ...wholeWords, maxWidth: 96, marginLeft: space.sm, textAlign: 'right' },
  versus: { ...text.small, marginLeft: space.sm },
});
