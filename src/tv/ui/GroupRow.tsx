import { createContext, type ReactNode, use } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { MarqueeText } from '@/native/MarqueeText';
import { LockIcon } from './icons';
import { text, theme, tvType } from './theme';

/** The id of the group that shows. A list redraws a row only when it changes, so what all look at goes beside it. */
export const OpenGroup = createContext('');

type GroupRowProps = {
  group: { id: string; count: number | null; startsSection: boolean };
  name: string;
  focused: boolean;
  /** Before the name. */
  marks?: ReactNode;
  /** In place of the count. */
  hasLock?: boolean;
};

/** One of the groups of channels, films or series, in a `FocusList`. */
export function GroupRow({ group, name, focused, marks, hasLock = false }: GroupRowProps) {
  const { id, count, startsSection } = group;
  const isOpen = use(OpenGroup) === id;
  const ink = focused ? colors.focusInk : isOpen ? colors.accent : colors.textPrimary;
  const faint = focused ? colors.focusInk : colors.textSecondary;
  return (
    <View style={[styles.place, startsSection && styles.section]}>
      <View style={[styles.row, focused && styles.focused]}>
        {marks}
        <View style={styles.name}>
          <MarqueeText text={name} active={focused} style={[styles.nameText, { color: ink }]} />
        </View>
        {hasLock ? (
          <LockIcon size={14} color={faint} />
        ) : (
          <Text style={[styles.count, { color: faint }]}>{count}</Text>
        )}
      </View>
    </View>
  );
}

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  place: { flex: 1, justifyContent: 'center' },
  section: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.outline },
  row: {
    height: 36,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 10,
    borderRadius: theme.radius.sm,
  },
  focused: { backgroundColor: colors.focusRing },
  name: { flex: 1 },
  nameText: { ...text.body, fontWeight: '600' },
  count: { fontFamily: fonts.mono, fontSize: tvType.caption },
});
