/*
 * Draws one programme as a row of a list, with its start, its title and an icon for a replay or a
 * set reminder. `drawProgramme` is a plain function that a list can call with a row and its focus,
 * and it spreads the row into the component's props.
 */
import { StyleSheet, Text, View } from 'react-native';
import { clockText } from '@/data/clockText';
import type { ProgrammeRow as Row } from '@/data/guide/programmeRows';
import { ReplayIcon } from '@/tv/player/playerIcons';
import { BellIcon } from '@/tv/ui/icons';
import { text, theme } from '@/tv/ui/theme';

export const drawProgramme = (row: Row, focused: boolean) => <ProgrammeRow {...row} focused={focused} />;

function ProgrammeRow({ entry, state, focused }: Row & { focused: boolean }) {
  const isLive = state === 'live';
  const isOver = state === 'over' || state === 'replay';
  // Past programmes are dimmed whether or not they can be replayed.
  const colour = isLive ? colors.accent : isOver ? PAST : colors.textPrimary;
  // Focus wins over state, for the ink as for the background, where `focused` comes last among the
  // styles.
  const ink = focused ? colors.focusInk : colour;
  return (
    <View style={[styles.row, isLive && styles.on, focused && styles.focused]}>
      <Text style={[text.figures, { color: ink }]}>{clockText(entry.start)}</Text>
      <Text numberOfLines={1} style={[styles.title, isLive && styles.strong, { color: ink }]}>
        {entry.title}
      </Text>
      {state === 'replay' && <ReplayIcon size={16} color={ink} />}
      {state === 'reminded' && <BellIcon size={16} color={focused ? ink : colors.accent} />}
    </View>
  );
}

/**
 * These may stand below the component, which reads them only when it is drawn.
 */
const { colors, radius } = theme;
const PAST = 'rgba(255,255,255,0.62)';

const styles = StyleSheet.create({
  row: {
    height: 34,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 10,
    borderRadius: radius.sm,
  },
  on: { backgroundColor: colors.accentSoft },
  focused: { backgroundColor: colors.focusRing },
  title: { ...text.body, flex: 1 },
  strong: { fontWeight: '700' },
});
