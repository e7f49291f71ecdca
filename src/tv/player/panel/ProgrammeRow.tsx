import { StyleSheet, Text, View } from 'react-native';
import { clockText } from '@/data/clockText';
import { ReplayIcon } from '@/tv/player/playerIcons';
import { BellIcon } from '@/tv/ui/icons';
import { text, theme } from '@/tv/ui/theme';
import type { ProgrammeRow as Row } from './programmeRows';

export const drawProgramme = (row: Row, focused: boolean) => <ProgrammeRow {...row} focused={focused} />;

function ProgrammeRow({ entry, phase, canReplay, isReminded, focused }: Row & { focused: boolean }) {
  const colour = phase === 'now' ? colors.accent : phase === 'past' ? PAST : colors.textPrimary;
  const ink = focused ? colors.focusInk : colour;
  return (
    <View style={[styles.row, phase === 'now' && styles.on, focused && styles.focused]}>
      <Text style={[text.figures, { color: ink }]}>{clockText(entry.start)}</Text>
      <Text numberOfLines={1} style={[styles.title, phase === 'now' && styles.strong, { color: ink }]}>
        {entry.title}
      </Text>
      {canReplay && <ReplayIcon size={16} color={ink} />}
      {isReminded && <BellIcon size={16} color={focused ? ink : colors.accent} />}
    </View>
  );
}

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
  title: { ...text.body, flex: 1, textAlign: 'left' },
  strong: { fontWeight: '700' },
});
