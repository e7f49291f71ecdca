import { StyleSheet, Text, View } from 'react-native';
import { SportIcon } from '@/drawings/SportIcon';
import { linearGradient } from '@/native/motion';
import { Touchable } from '@/native/touch/Touchable';
import { colors, mtype, text } from '@/phone/ui/theme';

type SportDiscProps = {
  sport: string;
  label: string;
  liveCount: number;
  onPress: () => void;
};

/** A sport, with how many of its matches run. */
export const SportDisc = ({ sport, label, liveCount, onPress }: SportDiscProps) => (
  <Touchable label={label} onPress={onPress} style={styles.column}>
    <View style={[styles.disc, liveCount > 0 && styles.live]}>
      <SportIcon sport={sport} size={30} color={colors.textPrimary} />
    </View>
    {liveCount > 0 && <Text style={styles.badge}>{liveCount}</Text>}
    <Text numberOfLines={1} style={styles.label}>
      {label}
    </Text>
  </Touchable>
);

const WIDTH = 76;
const DISC = 66;

const styles = StyleSheet.create({
  column: { width: WIDTH, alignItems: 'center' },
  disc: {
    width: DISC,
    height: DISC,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: DISC / 2,
    borderColor: 'rgba(255,255,255,0.08)',
    ...linearGradient('160deg, #222226, #0D0D0F'),
  },
  live: { borderColor: 'rgba(232,72,74,0.5)' },
  badge: {
    position: 'absolute',
    top: -2,
    right: (WIDTH - DISC) / 2 - 2,
    minWidth: 20,
    height: 20,
    paddingHorizontal: 4,
    borderWidth: 2,
    borderRadius: 10,
    borderColor: colors.bg,
    backgroundColor: colors.live,
    color: '#fff',
    fontFamily: text.figures.fontFamily,
    fontSize: mtype.caption - 1,
    fontWeight: '800',
    lineHeight: 16,
    textAlign: 'center',
  },
  label: { ...text.label, maxWidth: WIDTH, marginTop: 6, color: colors.textSecondary, textAlign: 'center' },
});
