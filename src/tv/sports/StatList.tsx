/*
 * Lists the statistics of a match, one row per entry, with the home value on the left, the away
 * value on the right and a pair of bars below. The keyed statistics object is flattened into list
 * items whose id is the key, and statLabel later turns that key into the name. The larger share is
 * highlighted in both its number and its bar.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { type Statistics, statLabel, statShares, statText } from '@/data/sports/matchStats';
import { FocusList } from '@/native/list/FocusList';
import { text, theme } from '@/tv/ui/theme';
import { sheetList } from './sheetList';

/** Both sides in numbers. */
export const StatList = ({ statistics }: { statistics: Statistics }) => (
  <FocusList
    hasTVPreferredFocus
    items={Object.entries(statistics).map(([id, values]) => ({ id, ...values }))}
    lineSize={52}
    drawItem={drawStat}
    style={sheetList}
    testID="statistics"
  />
);

type Stat = Statistics[string] & { id: string };

/**
 * StatRow calls a hook, so it has to be rendered as a component of its own; called as a plain
 * function, its hook would belong to whatever runs drawItem.
 */
const drawStat = (stat: Stat, focused: boolean) => <StatRow stat={stat} focused={focused} />;

function StatRow({ stat, focused }: { stat: Stat; focused: boolean }) {
  const { t } = useTranslation();
  // Shares are used as percentages of each side's own track. With 60 and 40 the home bar fills 60%
  // of the left track, the away bar 40% of the right one, and home is highlighted. Equal shares
  // highlight neither.
  const { home, away } = statShares(stat);
  const ink = focused && styles.ink;
  return (
    <View style={[styles.row, focused && styles.focused]}>
      <View style={styles.texts}>
        <Text style={[styles.value, home > away && styles.ahead, ink]}>{statText(stat.home)}</Text>
        <Text numberOfLines={1} style={[styles.name, ink]}>
          {statLabel(stat.id, t)}
        </Text>
        <Text style={[styles.value, styles.right, away > home && styles.ahead, ink]}>
          {statText(stat.away)}
        </Text>
      </View>
      <View style={styles.bars}>
        <View style={[styles.track, styles.homeTrack, focused && styles.darkTrack]}>
          <View style={[styles.bar, { width: `${home}%` }, home > away && styles.aheadBar]} />
        </View>
        <View style={[styles.track, focused && styles.darkTrack]}>
          <View style={[styles.bar, { width: `${away}%` }, away > home && styles.aheadBar]} />
        </View>
      </View>
    </View>
  );
}

const { colors, radius } = theme;

/**
 * The home track aligns its bar to the end, so both bars grow outwards from the middle. A row is
 * 48 high in a line of 52, which leaves 4 between rows.
 */
const styles = StyleSheet.create({
  row: { height: 48, justifyContent: 'center', gap: 6, paddingHorizontal: 14, borderRadius: radius.md },
  focused: { backgroundColor: colors.focusRing },
  ink: { color: colors.focusInk },
  texts: { flexDirection: 'row', alignItems: 'center' },
  value: { ...text.figures, width: 90, color: colors.textSecondary, fontSize: 15 },
  ahead: { color: colors.textPrimary },
  right: { textAlign: 'right' },
  name: { ...text.small, flex: 1, fontWeight: '600', textAlign: 'center' },
  bars: { flexDirection: 'row', gap: 4 },
  track: { flex: 1, height: 4, borderRadius: 2, backgroundColor: colors.control },
  homeTrack: { alignItems: 'flex-end' },
  darkTrack: { backgroundColor: 'rgba(0,0,0,0.12)' },
  bar: { height: 4, borderRadius: 2, backgroundColor: 'rgba(255,255,255,0.38)' },
  aheadBar: { backgroundColor: colors.accent },
});
