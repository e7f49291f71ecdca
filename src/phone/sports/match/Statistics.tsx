/*
 * Lists the statistics in the order of the object's entries, each with both values, its label and
 * a pair of bars. The bars start at the middle and grow outwards, home to the left and away to the
 * right. The values are printed by statText, while statShares supplies the numbers that size the
 * bars and decide who is ahead.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { statLabel, statShares, statText, type Statistics as Values } from '@/data/sports/matchStats';
import { colors, text } from '@/phone/ui/theme';

/** Both sides in numbers. */
export function Statistics({ statistics }: { statistics: Values }) {
  const { t } = useTranslation();
  return (
    <View style={styles.list}>
      {Object.entries(statistics).map(([name, values]) => {
        // Shares are used as percentages, each of its own track and not of the whole row. With 60
        // for home and 40 for away, the home bar fills 60% of the left half, and its bar and
        // figure are highlighted. Equal shares highlight neither side.
        const { home, away } = statShares(values, 0);
        return (
          <View key={name} style={styles.stat}>
            <View style={styles.texts}>
              <Text style={[styles.value, home > away && styles.ahead]}>{statText(values.home)}</Text>
              <Text numberOfLines={1} style={styles.name}>
                {statLabel(name, t)}
              </Text>
              <Text style={[styles.value, styles.right, away > home && styles.ahead]}>
                {statText(values.away)}
              </Text>
            </View>
            <View style={styles.bars}>
              <View style={[styles.track, styles.homeTrack]}>
                <View style={[styles.bar, { width: `${home}%` }, home > away && styles.aheadBar]} />
              </View>
              <View style={styles.track}>
                <View style={[styles.bar, { width: `${away}%` }, away > home && styles.aheadBar]} />
              </View>
            </View>
          </View>
        );
      })}
    </View>
  );
}

/**
 * Both figures have the same fixed width, so the label between them stays centred. The home track
 * aligns its bar to the end, which makes it grow from the middle to the left.
 */
const styles = StyleSheet.create({
  list: { gap: 18 },
  stat: { gap: 6 },
  texts: { flexDirection: 'row', alignItems: 'center' },
  value: { ...text.figures, width: 76, color: colors.textSecondary, fontSize: 15 },
  ahead: { color: colors.textPrimary },
  right: { textAlign: 'right' },
  name: { ...text.small, flex: 1, minWidth: 0, textAlign: 'center' },
  bars: { flexDirection: 'row', gap: 6 },
  track: { flex: 1, height: 6, borderRadius: 3, backgroundColor: colors.surfaceRaised },
  homeTrack: { alignItems: 'flex-end' },
  bar: { height: 6, borderRadius: 3, backgroundColor: 'rgba(255,255,255,0.38)' },
  aheadBar: { backgroundColor: colors.accent },
});
