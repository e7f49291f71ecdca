/*
 * Lists the earlier matches between the two sides, below a tally of wins and draws when tallyOf
 * can give one. The rows keep the order of match.h2h. Each row finds out from the two scores which
 * side to set in bold, and a press opens that earlier match if it has an id.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { FixtureDetailDto } from '@/api/contracts/sports';
import { dateText } from '@/data/clockText';
import { tallyOf } from '@/data/sports/match';
import { LongText } from '@/native/LongText';
import { Touchable } from '@/native/touch/Touchable';
import { useRootNav } from '@/phone/shell/routes';
import { colors, fonts, space, text } from '@/phone/ui/theme';

/** How the two sides met before: who won how often, and each result. */
export function Meetings({ match }: { match: FixtureDetailDto }) {
  const { t } = useTranslation();
  // Both outer counts carry the same label, so only their place tells whose wins they are: home on
  // the left, away on the right, with the draws between them.
  const tally = tallyOf(match);
  return (
    <View>
      {tally && (
        <View style={styles.tally}>
          <Count count={tally.home} label={t('matchday.wins')} />
          <Count count={tally.draws} label={t('matchday.draws')} />
          <Count count={tally.away} label={t('matchday.wins')} />
        </View>
      )}
      <Text style={styles.caption}>{t('matchday.h2hRecent')}</Text>
      {match.h2h.map((meeting, i) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: not all have an id, and they stay in their order
        <MeetingRow key={i} meeting={meeting} />
      ))}
    </View>
  );
}

const Count = ({ count, label }: { count: number; label: string }) => (
  <View style={styles.count}>
    <Text style={styles.figure}>{count}</Text>
    <Text style={text.caption}>{label}</Text>
  </View>
);

/**
 * A meeting without an id can't be opened. The row is disabled then, which is what lets onPress
 * assert the id.
 */
function MeetingRow({ meeting }: { meeting: FixtureDetailDto['h2h'][number] }) {
  const { i18n } = useTranslation();
  // A push adds another FixtureDetail even if one is open already, so going back returns to the
  // page where the row was pressed.
  const { push } = useRootNav();
  const { id, date, homeTeam, awayTeam, scoreHome, scoreAway } = meeting;
  // The sign tells the winner: 3 – 1 gives 2 and sets the home side in bold, 0 – 2 gives -2 and
  // does so for the away side. A draw gives 0, which leaves both plain but still prints the score.
  // If either score is null, lead is null and a single dash is shown. Test it against null, not
  // for truthiness, or draws would lose their score.
  const lead = scoreHome !== null && scoreAway !== null ? scoreHome - scoreAway : null;
  return (
    <Touchable
      disabled={!id}
      onPress={() => push('FixtureDetail', { fixture: { id: id! } })}
      style={styles.meeting}
    >
      <LongText lines={2} style={[styles.side, styles.home, (lead ?? 0) > 0 && styles.winner]}>
        {homeTeam}
      </LongText>
      <View style={styles.middle}>
        <Text style={text.caption}>{dateText(date, i18n.language)}</Text>
        <Text style={styles.score}>{lead === null ? '–' : `${scoreHome} – ${scoreAway}`}</Text>
      </View>
      <LongText lines={2} style={[styles.side, (lead ?? 0) < 0 && styles.winner]}>
        {awayTeam}
      </LongText>
    </Touchable>
  );
}

/**
 * The middle has a fixed width and the two sides share the rest equally, so dates and scores stand
 * in one column however long the names are.
 */
const styles = StyleSheet.create({
  tally: { flexDirection: 'row', marginBottom: space.md },
  count: { flex: 1, alignItems: 'center' },
  figure: { color: colors.textPrimary, fontFamily: fonts.mono, fontSize: 26, fontWeight: '800' },
  caption: { ...text.caption, fontWeight: '700' },
  meeting: { minHeight: 56, flexDirection: 'row', alignItems: 'center' },
  side: { ...text.label, flex: 1, minWidth: 0, color: colors.textSecondary },
  home: { textAlign: 'right' },
  winner: { color: colors.textPrimary, fontWeight: '800' },
  middle: { width: 104, alignItems: 'center', gap: 2 },
  score: { ...text.figures, fontSize: 15 },
});
