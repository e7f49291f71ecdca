/*
 * Draws a sport as a round icon button with its name below, and a badge when its live count is
 * above zero. It holds no state: whether it is chosen and what a press does come from the caller.
 */
import { StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { SportIcon } from '@/drawings/SportIcon';
import { linearGradient, wholeWords } from '@/native/motion';
import { Touchable } from '@/native/touch/Touchable';
import { colors, mtype, text } from '@/phone/ui/theme';

type SportDiscProps = {
  sport: string;
  label: string;
  liveCount: number;
  isChosen?: boolean;
  onPress: () => void;
};

/** A sport, with how many of its matches run. */
export const SportDisc = ({ sport, label, liveCount, isChosen, onPress }: SportDiscProps) => (
  <Touchable label={label} selected={isChosen} onPress={onPress} style={styles.column}>
    <View style={[styles.disc, liveCount > 0 && styles.live, isChosen && styles.chosen]}>
      <SportIcon sport={sport} size={30} color={colors.textPrimary} />
      {liveCount > 0 && <Text style={styles.badge}>{liveCount}</Text>}
    </View>
    <Text numberOfLines={2} style={styles.label}>
      {label}
    </Text>
  </Touchable>
);

/**
 * Width, height, radius and the exported height all derive from this, so the disc stays round when
 * it changes.
 */
const DISC = 66;

/** With the longest names of sports below it. */
export const SPORT_DISC_HEIGHT = DISC + 38;

/**
 * `chosen` comes after `live` in the disc's style array, so a chosen sport with live matches gets
 * the accent border. Under the disc, a margin of 6 and two lines of 16 make the 38 in
 * `SPORT_DISC_HEIGHT`, so a change to `label` has to be made there too. The badge's 20 less two
 * borders of 2 leaves 16, its line height.
 */
const styles = StyleSheet.create({
  /** As wide as its longest word. */
  column: { width: 'min-content' as ViewStyle['width'], minWidth: 76, alignItems: 'center' },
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
  chosen: { borderColor: colors.accent },
  badge: {
    position: 'absolute',
    top: -3,
    right: -3,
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
  label: {
    ...text.label,
    ...wholeWords,
    marginTop: 6,
    color: colors.textSecondary,
    lineHeight: 16,
    textAlign: 'center',
  },
});
