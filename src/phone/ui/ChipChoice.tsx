/*
 * Shows options as chips and marks the chosen ones. It keeps no state: `isChosen` is asked for
 * each option on each render, and a press just hands the value to `onPress`. For the mark to move,
 * the caller has to update its own state and render again. The caller also sees to it that a
 * single choice stays single, as `isMultiple` changes nothing but the roles.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Touchable } from '@/native/touch/Touchable';
import { colors, mradius, space, TOUCH, text } from './theme';

/**
 * The value is the chip's key as well, so no two options may share one. React turns null into the
 * key 'null', which a string spelled like that would clash with.
 */
type ChipOption<Value> = { value: Value; label: string; icon?: ReactNode };

type ChipChoiceProps<Value> = {
  /** What is chosen here. */
  label: string;
  options: readonly ChipOption<Value>[];
  isChosen: (value: Value) => boolean;
  onPress: (value: Value) => void;
  /** More than one can be chosen. */
  isMultiple?: boolean;
};

/** Short words to choose from, on as many lines as they need. */
export function ChipChoice<Value extends string | null>(props: ChipChoiceProps<Value>) {
  const { label, options, isChosen, onPress, isMultiple = false } = props;
  return (
    <View role={isMultiple ? 'group' : 'radiogroup'} aria-label={label} style={styles.chips}>
      {options.map(({ value, label: name, icon }) => {
        const isOn = isChosen(value);
        return (
          <Touchable
            key={value}
            label={name}
            role={isMultiple ? 'checkbox' : 'radio'}
            checked={isOn}
            onPress={() => onPress(value)}
            style={[styles.chip, isOn && styles.chosen]}
          >
            {icon}
            <Text numberOfLines={1} style={[styles.label, isOn && styles.chosenLabel]}>
              {name}
            </Text>
          </Touchable>
        );
      })}
    </View>
  );
}

/**
 * `chosen` comes after `chip` and changes colours alone, so nothing moves on a press.
 */
const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: space.sm },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
    minHeight: TOUCH - 2,
    maxWidth: '100%',
    paddingHorizontal: 14,
    borderWidth: 1,
    borderColor: colors.outline,
    borderRadius: mradius.pill,
    backgroundColor: colors.surfaceRaised,
  },
  chosen: { borderColor: colors.accent, backgroundColor: colors.accentSoft },
  label: { ...text.label, flexShrink: 1 },
  chosenLabel: { color: colors.accent },
});
