/*
 * Draws a bar with a label, a count if there is one, and a chevron, and reports a press anywhere
 * on it. It holds no state: what is chosen and what opens is up to the caller. A count of 0 is
 * shown, as just undefined leaves it out.
 */
import { StyleSheet, Text, View } from 'react-native';
import { Touchable } from '@/native/touch/Touchable';
import { ChevronDownIcon } from './icons';
import { colors, mradius, space, TOUCH, text } from './theme';

type GroupBarProps = { label: string; count?: number; onPress: () => void };

/** Names what the list below shows, and opens the choice of something else. */
export const GroupBar = ({ label, count, onPress }: GroupBarProps) => (
  <Touchable onPress={onPress} style={styles.bar}>
    <Text numberOfLines={1} style={styles.label}>
      {label}
    </Text>
    {count !== undefined && <Text style={styles.count}>{count}</Text>}
    <View style={styles.chevron}>
      <ChevronDownIcon size={18} color={colors.textSecondary} />
    </View>
  </Touchable>
);

/**
 * When space is short the label is cut, while the count keeps its width. The chevron's automatic
 * left margin takes up what is left over and so holds it at the right edge. The count hides its
 * overflow so that its background keeps to the round corners.
 */
const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: TOUCH + 2,
    marginHorizontal: space.md,
    marginBottom: space.sm,
    paddingHorizontal: 14,
    borderWidth: 1,
    borderColor: colors.outline,
    borderRadius: mradius.md,
    backgroundColor: colors.surface,
  },
  label: { ...text.section, flexShrink: 1 },
  count: {
    ...text.figures,
    flexShrink: 0,
    marginLeft: space.sm,
    paddingHorizontal: space.sm,
    paddingVertical: 3,
    borderRadius: mradius.pill,
    color: colors.accent,
    backgroundColor: colors.accentSoft,
    overflow: 'hidden',
  },
  chevron: { marginLeft: 'auto', paddingLeft: space.sm },
});
