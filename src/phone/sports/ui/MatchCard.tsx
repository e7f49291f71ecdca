/*
 * Draws a match as a card of fixed height and opens its page on a press. The head shows the league
 * and, once the state is no longer `NS`, the status. Below it `Event` draws a match that
 * `isSingleEvent` picks out, while `Sides` puts a crest and a name on either side of `Middle`,
 * which chooses between kickoff, struck time and score. Kickoff texts run on the coarse clock;
 * `Countdown` alone brings in the fine one, so the card around it needn't follow each tick.
 */
import { memo } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { FixtureCardDto } from '@/api/contracts/sports';
import { useCoarseNow } from '@/app/clocks';
import { clockText, kickoffText } from '@/data/clockText';
import { isCountedDown, matchSentence } from '@/data/sports/scoreLine';
import { fixtureStatus, isCalledOff, isLive, isSingleEvent, sportLabel } from '@/data/sports/sports';
import { SportIcon } from '@/drawings/SportIcon';
import { towardsAway, towardsHome } from '@/drawings/sideNames';
import { LongText } from '@/native/LongText';
import { wholeWords } from '@/native/motion';
import { Touchable } from '@/native/touch/Touchable';
import { useRootNav } from '@/phone/shell/routes';
import { Crest } from '@/phone/ui/Crest';
import { GlassCard } from '@/phone/ui/GlassCard';
import { colors, fonts, mradius, text } from '@/phone/ui/theme';
import { Countdown } from './Countdown';
import { LiveDot } from './LiveDot';

/**
 * The card sets this height itself but takes its width from its parent, so `width` has to be
 * applied there, as `MatchRail` does.
 */
export const MATCH_CARD = { width: 300, height: 140 };

/** A match with room around it, for a rail. Fills its place, and opens its page. */
export const MatchCard = memo(function MatchCard({ match }: { match: FixtureCardDto }) {
  const { t } = useTranslation();
  const { push } = useRootNav();
  const live = isLive(match);
  // With `||` an empty league name falls back to the sport's label too, not just a null one.
  const league = match.leagueName || sportLabel(t, match.sport);
  return (
    <Touchable
      label={matchSentence(match, t)}
      pressedOpacity={0.85}
      onPress={() => push('FixtureDetail', { fixture: match })}
    >
      <GlassCard live={live} padding={12} style={styles.card}>
        <View style={styles.head}>
          {match.leagueLogo ? (
            <Crest url={match.leagueLogo} name={league} size={16} />
          ) : (
            <SportIcon sport={match.sport} size={14} color={colors.textSecondary} />
          )}
          <Text numberOfLines={1} style={styles.league}>
            {league}
          </Text>
          {match.state !== 'NS' && (
            <View style={[styles.pill, live && styles.livePill]}>
              {live && <LiveDot size={7} />}
              <Text numberOfLines={1} style={[styles.status, live && styles.live]}>
                {fixtureStatus(match, t)}
              </Text>
            </View>
          )}
        </View>
        {isSingleEvent(match) ? <Event match={match} /> : <Sides match={match} />}
      </GlassCard>
    </Touchable>
  );
});

function Event({ match: { sport, homeTeam, startUtc } }: { match: FixtureCardDto }) {
  return (
    <View style={styles.event}>
      <View style={styles.disc}>
        <SportIcon sport={sport} size={22} color={colors.accent} />
      </View>
      <View style={styles.texts}>
        <LongText lines={2} style={styles.title}>
          {homeTeam}
        </LongText>
        <Text style={styles.kickoff}>{useKickoff(startUtc)}</Text>
      </View>
    </View>
  );
}

const Sides = ({ match }: { match: FixtureCardDto }) => (
  <View style={styles.sides}>
    <Side name={match.homeTeam} crestUrl={match.homeLogo} />
    <View style={styles.middle}>
      <Middle match={match} />
    </View>
    <Side isAway name={match.awayTeam} crestUrl={match.awayLogo} />
  </View>
);

type SideProps = { name: string; crestUrl: string | null; isAway?: boolean };

/**
 * `styles.name` carries `towardsAway`, and the away side lays `towardsHome` over it, since the
 * later style in the array wins.
 */
const Side = ({ name, crestUrl, isAway = false }: SideProps) => (
  <View style={styles.side}>
    <Crest url={crestUrl} name={name} size={42} />
    <LongText lines={2} style={[styles.name, isAway && towardsHome]}>
      {name}
    </LongText>
  </View>
);

function Middle({ match }: { match: FixtureCardDto }) {
  const { startUtc, scoreHome, scoreAway, state } = match;
  // This hook and the clock below run before the first return: React needs the same hooks in each
  // render, also when a match leaves `NS` while its card is shown.
  const kickoff = useKickoff(startUtc);
  const isNear = isCountedDown(match, useCoarseNow());
  // The kickoff is cut at its separator so that each part gets a line: a text like `Sat · 18:30`
  // becomes two, one without the separator stays whole. The parts serve as keys, so they have to
  // differ.
  if (state === 'NS')
    return (
      <>
        <Countdown match={match} style={styles.countdown} />
        {kickoff.split(' · ').map((part) => (
          <Text key={part} style={[styles.kickoff, isNear && styles.below]}>
            {part}
          </Text>
        ))}
      </>
    );
  // Comes before the score, so a called-off match shows its planned start struck through even if
  // it carries scores.
  if (isCalledOff(match)) return <Text style={styles.calledOff}>{clockText(startUtc)}</Text>;
  return (
    <Text style={[styles.score, isLive(match) && styles.live]}>
      {scoreHome ?? '–'} : {scoreAway ?? '–'}
    </Text>
  );
}

const useKickoff = (startUtc: string) => {
  const { i18n } = useTranslation();
  return kickoffText(startUtc, useCoarseNow(), i18n.language);
};

/**
 * A name's height of 34 is two lines of 17, so short and long names take the same room and the
 * crests stay level. A side is 42 + 6 + 34 = 82 high, with the crest's centre 20 above its middle.
 * The bottom margin of 34 lifts `middle` by half of that, 17, which brings the score about level
 * with the crests.
 */
const styles = StyleSheet.create({
  card: { height: MATCH_CARD.height },
  head: { height: 20, flexDirection: 'row', alignItems: 'center', gap: 6 },
  league: { ...text.caption, flex: 1, minWidth: 0, fontWeight: '600' },
  pill: { maxWidth: '55%', flexDirection: 'row', alignItems: 'center', gap: 5 },
  livePill: {
    paddingHorizontal: 8,
    paddingVertical: 3,
    borderRadius: mradius.pill,
    backgroundColor: 'rgba(232,72,74,0.14)',
  },
  status: { ...text.figures, flexShrink: 1, color: colors.textSecondary },
  live: { color: colors.live },
  event: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 12 },
  disc: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: mradius.md,
    backgroundColor: colors.accentSoft,
  },
  texts: { flex: 1, minWidth: 0, gap: 4 },
  title: { ...text.strong, lineHeight: 20 },
  sides: { flex: 1, flexDirection: 'row', alignItems: 'center' },
  side: { flex: 1, minWidth: 0, alignItems: 'center', gap: 6 },
  name: {
    ...text.label,
    ...wholeWords,
    ...towardsAway,
    height: 34,
    lineHeight: 17,
    textAlign: 'center',
  },
  middle: { minWidth: 88, alignItems: 'center', gap: 2, marginBottom: 34 },
  score: { color: colors.textPrimary, fontFamily: fonts.mono, fontSize: 28, fontWeight: '800' },
  countdown: { fontSize: 17 },
  below: { color: colors.textSecondary },
  kickoff: { ...text.figures, color: colors.accent, fontSize: 13 },
  calledOff: {
    ...text.figures,
    color: colors.textSecondary,
    fontSize: 15,
    textDecorationLine: 'line-through',
  },
});
