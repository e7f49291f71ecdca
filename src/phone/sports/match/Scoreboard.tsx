/*
 * Draws the card at the head of a match: date and venue, then either two sides with the score
 * between them, or the icon and name of an event that has no sides. Both layouts share Middle,
 * which chooses between the starting time and the score, and MatchBell, which shows a bell if the
 * match has one. Before the start a countdown stands below the time, otherwise the state chip.
 * Only UntilStart reads the fine clock, so its ticks don't redraw the card.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import type { FixtureDetailDto } from '@/api/contracts/sports';
import { useFineNow } from '@/app/clocks';
import { clockText, countdownText, dateText } from '@/data/clockText';
import { useBells } from '@/data/sports/bells';
import { sideToFollow } from '@/data/sports/match';
import { hasScore, hasTwoSides, isCalledOff, isLive } from '@/data/sports/sports';
import { SportIcon } from '@/drawings/SportIcon';
import { towardsAway, towardsHome } from '@/drawings/sideNames';
import { LongText } from '@/native/LongText';
import { wholeWords } from '@/native/motion';
import { Touchable } from '@/native/touch/Touchable';
import { useRootNav } from '@/phone/shell/routes';
import { Crest } from '@/phone/ui/Crest';
import { GlassCard } from '@/phone/ui/GlassCard';
import { colors, fonts, mtype, space, text } from '@/phone/ui/theme';
import { BellButton } from '../ui/BellButton';
import { FollowButton } from '../ui/FollowButton';
import { StateChip } from '../ui/StateChip';

/** Who plays, and how it stands. A race has only its name. */
export function Scoreboard({ match }: { match: FixtureDetailDto }) {
  const { i18n } = useTranslation();
  // Before the start, Middle shows the time in large type, so the date stands alone here. In any
  // other state the time joins the date, because a score may have taken its place below.
  const { startUtc, venue, state } = match;
  const date = dateText(startUtc, i18n.language);
  return (
    <GlassCard live={isLive(match)} radius={20} padding={14} style={styles.board}>
      <Text numberOfLines={1} style={styles.when}>
        {state === 'NS' ? date : `${date} · ${clockText(startUtc)}`}
      </Text>
      <Text numberOfLines={1} style={styles.venue}>
        {venue}
      </Text>
      {hasTwoSides(match) ? <Sides match={match} /> : <Event match={match} />}
    </GlassCard>
  );
}

function Sides({ match }: { match: FixtureDetailDto }) {
  const { homeTeamId, homeTeam, awayTeamId, awayTeam } = match;
  // Looks for 13 characters in a row without a space or a hyphen, that is, a word too long for the
  // normal size: Wolverhampton has 13 and matches, Manchester has 10 and doesn't. The space
  // between the names keeps the end of one and the start of the other from counting as one word. A
  // long word on either side makes both names small, so that they still match each other.
  const hasLongWords = /[^\s-]{13}/.test(`${homeTeam} ${awayTeam}`);
  // On a narrower window the follow buttons drop their labels. The hook renders again when the
  // window changes, so a rotation can bring them back.
  const hasRoom = useWindowDimensions().width >= 360;
  return (
    <>
      <View style={styles.row}>
        <Side id={homeTeamId} name={homeTeam} crestUrl={match.homeLogo} isSmall={hasLongWords} />
        <View style={styles.middle}>
          <Middle match={match} />
        </View>
        <Side isAway id={awayTeamId} name={awayTeam} crestUrl={match.awayLogo} isSmall={hasLongWords} />
      </View>
      <View style={[styles.row, styles.actions]}>
        <View style={styles.action}>
          <FollowButton hasLabel={hasRoom} target={sideToFollow(homeTeamId, homeTeam)} />
        </View>
        <View style={styles.bell}>
          <MatchBell match={match} />
        </View>
        <View style={styles.action}>
          <FollowButton hasLabel={hasRoom} target={sideToFollow(awayTeamId, awayTeam)} />
        </View>
      </View>
    </>
  );
}

type SideProps = {
  /**
   * Without an id the side is drawn but can't be pressed, so the team page is never opened with an
   * empty teamId.
   */
  id?: string | null;
  name: string;
  crestUrl: string | null;
  isSmall: boolean;
  isAway?: boolean;
};

function Side({ id, name, crestUrl, isSmall, isAway = false }: SideProps) {
  const { push } = useRootNav();
  return (
    <Touchable disabled={!id} onPress={() => push('MatchDayTeam', { teamId: id!, name })} style={styles.side}>
      <Crest url={crestUrl} name={name} size={64} />
      <LongText lines={2} style={[styles.name, isSmall && styles.small, isAway && towardsHome]}>
        {name}
      </LongText>
    </Touchable>
  );
}

/**
 * An event without two sides has its name in homeTeam, and awayTeam isn't drawn. Middle shows the
 * time here in every state, never a score.
 */
const Event = ({ match }: { match: FixtureDetailDto }) => (
  <View style={styles.event}>
    <View style={styles.disc}>
      <SportIcon sport={match.sport} size={40} color={colors.accent} />
    </View>
    <LongText lines={3} style={styles.title}>
      {match.homeTeam}
    </LongText>
    <Middle match={match} />
    <MatchBell match={match} />
  </View>
);

function Middle({ match }: { match: FixtureDetailDto }) {
  const { state, startUtc, scoreHome, scoreAway } = match;
  const isScored = hasScore(match);
  // The time takes the middle when the match hasn't begun, is called off or has no two sides, even
  // if there is a score. For a match that is called off, it is also struck through.
  const hasClock = state === 'NS' || isCalledOff(match) || !hasTwoSides(match);
  // A match under way whose score isn't known shows a dash on each side. These count as two
  // digits, so they keep the full size.
  const [home, away] = isScored ? [scoreHome, scoreAway] : ['–', '–'];
  // The length of both scores together picks the type size: 2 and 1 make two digits and stay at
  // 44, 10 and 3 make three and go to 32, 101 and 98 make five and go to 24. The later style wins
  // in the list above the text, so smallest has to come after smaller. The colon shrinks as well
  // from three digits on.
  const digits = `${home}${away}`.length; // six in basketball
  return (
    <>
      <Text
        style={[
          styles.score,
          isLive(match) && isScored && styles.live,
          (hasClock || digits > 2) && styles.smaller,
          digits > 4 && styles.smallest,
          isCalledOff(match) && styles.calledOff,
        ]}
      >
        {hasClock ? (
          clockText(startUtc)
        ) : (
          <>
            {home}
            <Text style={[styles.colon, digits > 2 && styles.closer]}> : </Text>
            {away}
          </>
        )}
      </Text>
      {state === 'NS' ? <UntilStart match={match} /> : <StateChip match={match} />}
    </>
  );
}

/** Redraws itself each second, and nothing around it. */
function UntilStart({ match }: { match: FixtureDetailDto }) {
  // Positive until the start. A match can still be in the state NS after its time has come, and
  // then the chip takes over, so the countdown never runs below zero. A start that can't be parsed
  // gives NaN, which fails the comparison and also ends at the chip.
  const msAhead = Date.parse(match.startUtc) - useFineNow();
  return msAhead > 0 ? (
    <Text style={styles.countdown}>{countdownText(msAhead)}</Text>
  ) : (
    <StateChip match={match} />
  );
}

function MatchBell({ match }: { match: FixtureDetailDto }) {
  // The hook returns a function that is asked for the bell of this match, hence the two calls. If
  // there is none, nothing is drawn. In Sides the View around it stays, so the follow buttons keep
  // their places.
  const bell = useBells()(match);
  return bell && <BellButton isFramed match={match} bell={bell} />;
}

/**
 * The heights in a row of sides depend on each other. A name always takes 40, two lines of 20, so
 * one short name doesn't shift its crest against the other. A side is then 10 + 64 + 8 + 40 = 122
 * high, with the middle of its crest at 42. The margin of 42 below the score lifts its centre to
 * (122 - 42) / 2 = 40, about level with the crests. Change one of these and the others have to
 * follow.
 */
const styles = StyleSheet.create({
  board: { marginTop: space.sm, marginHorizontal: space.md },
  when: { ...text.small, textAlign: 'center' },
  /** It comes later than the rest. */
  venue: { ...text.caption, height: 18, lineHeight: 16, textAlign: 'center' },
  row: { flexDirection: 'row', alignItems: 'center' },
  side: { flex: 1, minWidth: 0, alignItems: 'center', gap: 8, paddingTop: 10 },
  name: {
    ...text.strong,
    ...wholeWords,
    ...towardsAway,
    height: 40,
    lineHeight: 20,
    textAlign: 'center',
  },
  small: { fontSize: mtype.sub },
  middle: { minWidth: 100, alignItems: 'center', gap: 6, marginBottom: 42 },
  score: {
    color: colors.textPrimary,
    fontFamily: fonts.mono,
    fontSize: 44,
    fontWeight: '800',
  },
  smaller: { fontSize: 32 },
  /** Clear of the crests on the narrowest phone. */
  smallest: { fontSize: 24 },
  colon: { fontSize: 24, color: colors.textSecondary },
  closer: { fontSize: 14 },
  calledOff: { color: colors.textSecondary, textDecorationLine: 'line-through' },
  live: { color: colors.live },
  countdown: { ...text.figures, color: colors.accent, fontSize: 15 },
  actions: { marginTop: space.sm },
  action: { flex: 1, minWidth: 0, alignItems: 'center' },
  /** As wide as the score, where there is room: each button stands below its side. */
  bell: { width: '30%', maxWidth: 100, alignItems: 'center' },
  event: { alignItems: 'center', gap: 10, paddingTop: 6 },
  disc: {
    width: 72,
    height: 72,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 36,
    backgroundColor: colors.accentSoft,
  },
  title: { ...text.title, textAlign: 'center' },
});
