/*
 * Draws the lineups of a match as two columns of equal width. `Side` has `playersOf` split a team
 * into starters and substitutes and draws both groups with `Players`, the second one dimmed.
 * Either side may be `null` without the other, so each column deals with its own lack of data.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { FixtureDetailDto, LineupSideDto } from '@/api/contracts/sports';
import { type Player, playersOf } from '@/data/sports/lineups';
import { LongText } from '@/native/LongText';
import { Crest } from '@/phone/ui/Crest';
import { colors, space, text } from '@/phone/ui/theme';

/** Who plays and who waits, both sides beside each other. */
export const Lineups = ({ match: { lineups, homeTeam, awayTeam } }: { match: FixtureDetailDto }) => (
  <View style={styles.sides}>
    <Side name={homeTeam} side={lineups.home} />
    <Side name={awayTeam} side={lineups.away} />
  </View>
);

function Side({ name, side }: { name: string; side: LineupSideDto | null }) {
  const { t } = useTranslation();
  // With `NOBODY` for a missing side both lists are empty, so the captions and players drop out
  // without further tests, and the team's name and the note remain.
  const { starters, substitutes } = side ? playersOf(side) : NOBODY;
  return (
    <View style={styles.side}>
      <Text numberOfLines={1} style={text.strong}>
        {name}
      </Text>
      {!side && <Text style={text.small}>{t('matchday.noData')}</Text>}
      {side?.formation && <Text style={styles.formation}>{side.formation}</Text>}
      {starters.length > 0 && <Text style={styles.caption}>{t('matchday.startingXi')}</Text>}
      <Players players={starters} />
      {substitutes.length > 0 && <Text style={styles.caption}>{t('matchday.substitutes')}</Text>}
      <Players players={substitutes} isDim />
    </View>
  );
}

/**
 * May stand below `Side`, which first runs on render, when the module has long been evaluated. The
 * type follows `playersOf`, so a change there shows up here.
 */
const NOBODY: ReturnType<typeof playersOf> = { starters: [], substitutes: [] };

/**
 * Returns a bare array, so the players lie directly in the column of `Side`. `number` is compared
 * with `null` and not tested for truth, so that a 0 would be drawn, too.
 */
const Players = ({ players, isDim = false }: { players: readonly Player[]; isDim?: boolean }) =>
  players.map(({ name, number, imageUrl }, i) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: two of a team may have the same name
    <View key={i} style={styles.player}>
      <Crest url={imageUrl} name={name} size={24} isRound />
      {number !== null && <Text style={styles.number}>{number}</Text>}
      <LongText lines={2} style={[styles.name, isDim && styles.dim]}>
        {name}
      </LongText>
    </View>
  ));

/**
 * `minWidth: 0` lets a column and the names in it shrink below the width of their text, so a long
 * name can't push the other team aside. A player's row of 36 has room for the two lines of 16 that
 * a name may take.
 */
const styles = StyleSheet.create({
  sides: { flexDirection: 'row', gap: space.md },
  side: { flex: 1, minWidth: 0 },
  formation: { ...text.figures, marginTop: 4, color: colors.accent, fontSize: 13 },
  caption: { ...text.caption, marginTop: space.md, marginBottom: 4, fontWeight: '700' },
  player: { height: 36, flexDirection: 'row', alignItems: 'center', gap: 6 },
  number: { ...text.figures, width: 16, color: colors.textSecondary, fontSize: 12, textAlign: 'right' },
  name: { ...text.label, flex: 1, minWidth: 0, lineHeight: 16 },
  dim: { color: colors.textSecondary },
});
