/*
 * Draws what is known of one programme: its title and hours on one line, a reminder line while it
 * still lies ahead, and its description when it has one. All of it follows from the entry and its
 * state, and nothing is kept between draws.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { clockRange } from '@/data/clockText';
import type { ProgrammeRow } from '@/data/guide/programmeRows';
import { text, theme } from '@/tv/ui/theme';

export function ProgrammeDetails({ entry, state }: ProgrammeRow) {
  const { t } = useTranslation();
  const isReminded = state === 'reminded';
  // A reminded programme is still to come as well, so both states get the reminder line. The
  // description then has three lines instead of four to make room for it.
  const isAhead = isReminded || state === 'future';
  return (
    <View style={styles.block}>
      <View style={styles.line}>
        <Text numberOfLines={1} style={styles.title}>
          {entry.title}
        </Text>
        <Text style={styles.time}>{clockRange(entry.start, entry.stop)}</Text>
      </View>
      {isAhead && (
        <Text style={[styles.small, isReminded && styles.reminded]}>
          {t(isReminded ? 'player.reminding' : 'player.remindHint')}
        </Text>
      )}
      {!!entry.description && (
        <Text numberOfLines={isAhead ? 3 : 4} style={styles.small}>
          {entry.description}
        </Text>
      )}
    </View>
  );
}

/**
 * The title may shrink and the time may not, so a long title is cut while the hours stay whole.
 */
const styles = StyleSheet.create({
  block: { gap: 4 },
  line: { flexDirection: 'row', alignItems: 'baseline', gap: 12 },
  title: { ...text.strong, flexShrink: 1 },
  time: { ...text.figures, flexShrink: 0 },
  small: { ...text.small, color: 'rgba(255,255,255,0.8)', lineHeight: 18 },
  reminded: { color: theme.colors.accent },
});
