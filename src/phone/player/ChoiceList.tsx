/*
 * Draws a scrolling list of rows of which one can be the chosen one, as the sheets of the player
 * use it. ChoiceList hands its scroll view down through a context, and the active Choice uses that
 * to scroll itself into sight once it knows where it lies.
 */
import { createContext, type ReactNode, type RefObject, use, useRef } from 'react';
import { ActivityIndicator, type LayoutChangeEvent, ScrollView, StyleSheet } from 'react-native';
import { Touchable } from '@/native/touch/Touchable';
import { CheckIcon, ChevronRightIcon } from '@/phone/ui/icons';
import { NameLines } from '@/phone/ui/NameLines';
import { colors, space, TOUCH } from '@/phone/ui/theme';
import type { ChoiceRow } from '@/playback/choiceRows';

/**
 * Null outside a ChoiceList; a Choice then works as usual but scrolls nothing.
 */
const List = createContext<RefObject<ScrollView | null> | null>(null);

/** What is chosen is in sight when it opens. */
export function ChoiceList({ children }: { children: ReactNode }) {
  const list = useRef<ScrollView>(null);
  return (
    <List value={list}>
      <ScrollView ref={list} role="radiogroup" style={styles.list} bounces={false}>
        {children}
      </ScrollView>
    </List>
  );
}

/**
 * What Choice doesn't take out by name, such as `onPress` and `disabled`, goes on to Touchable.
 */
type ChoiceProps = Omit<ChoiceRow, 'id'> & {
  onPress: () => void;
  disabled?: boolean;
  /** It leads on to others. */
  leadsOn?: boolean;
};

export function Choice({ label, detail, isActive, isPending, leadsOn, ...press }: ChoiceProps) {
  const list = use(List);
  const isPlaced = useRef(false);
  // Only the first layout counts, active or not, so a later choice or change of size doesn't move
  // the list under the finger. `layout.y` is measured from the parent, so rows have to lie
  // directly in the list. A row at y = 300 scrolls to 300 - TOUCH, which leaves part of what
  // precedes it visible.
  const place = ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
    if (isActive && !isPlaced.current) list?.current?.scrollTo({ y: layout.y - TOUCH, animated: false });
    isPlaced.current = true;
  };
  return (
    <Touchable
      {...press}
      {...(!leadsOn && { role: 'radio', checked: isActive })}
      onLayout={place}
      style={[styles.row, press.disabled && styles.off]}
    >
      <NameLines name={label} line={detail} style={isActive ? styles.active : styles.other} />
      {isPending && <ActivityIndicator size="small" color={colors.accent} />}
      {isActive && !isPending && <CheckIcon color={colors.accent} />}
      {leadsOn && <ChevronRightIcon size={18} color={colors.textSecondary} />}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  list: { flexShrink: 1 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
    minHeight: TOUCH + 4,
    paddingVertical: space.xs,
    paddingHorizontal: space.md,
  },
  off: { opacity: 0.45 },
  active: { color: colors.accent, fontWeight: '700' },
  other: { fontWeight: '400' },
});
