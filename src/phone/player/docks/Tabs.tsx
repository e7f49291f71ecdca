/*
 * Draws a row of equally wide tabs and marks the one whose id is shownId. It holds no state: a
 * press only reports the id, and the mark moves once the parent passes the new one back.
 */
import { StyleSheet, Text, View } from 'react-native';
import { Touchable } from '@/native/touch/Touchable';
import { colors, space, TOUCH, text } from '@/phone/ui/theme';

/**
 * Id is inferred from the tabs, so shownId and onChange are held to the same set of ids.
 */
type TabsProps<Id extends string> = {
  tabs: readonly { id: Id; label: string }[];
  shownId: Id;
  onChange: (id: Id) => void;
};

/** What the place below them shows. */
export const Tabs = <Id extends string>({ tabs, shownId, onChange }: TabsProps<Id>) => (
  <View role="tablist" style={styles.tabs}>
    {tabs.map(({ id, label }) => {
      const isShown = id === shownId;
      return (
        <Touchable
          key={id}
          role="tab"
          selected={isShown}
          onPress={() => onChange(id)}
          style={[styles.tab, isShown && styles.shown]}
        >
          <Text numberOfLines={1} style={[text.strong, !isShown && styles.other]}>
            {label}
          </Text>
        </Touchable>
      );
    })}
  </View>
);

/**
 * The margin of -1 lays a tab's border over the row's own line. Unselected tabs have the same
 * border in transparent, so selecting one shifts nothing.
 */
const styles = StyleSheet.create({
  tabs: {
    flexDirection: 'row',
    marginBottom: space.sm,
    borderBottomWidth: 1,
    borderBottomColor: colors.outline,
  },
  tab: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    minHeight: TOUCH,
    marginBottom: -1,
    paddingHorizontal: space.sm,
    borderBottomWidth: 2,
    borderBottomColor: 'transparent',
  },
  shown: { borderBottomColor: colors.accent },
  other: { color: colors.textSecondary, fontWeight: '600' },
});
