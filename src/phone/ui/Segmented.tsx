/*
 * Draws options of equal width and one colored plate that slides behind the chosen one. The choice
 * is the caller's: a press reports the option's value, and the plate moves when that comes back as
 * `value`.
 */
import { StyleSheet, Text, View } from 'react-native';
import { transition } from '@/native/motion';
import { Touchable } from '@/native/touch/Touchable';
import { colors, mradius, TOUCH, text } from './theme';

type SegmentedProps<Value> = {
  /** What is chosen here, for a screen reader. */
  label: string;
  /**
   * Values have to differ: they are the keys, and the first match counts as chosen.
   */
  options: readonly { value: Value; label: string }[];
  value: Value;
  onChoose: (value: Value) => void;
};

/** A few words on one line, to choose one of. */
export function Segmented<Value extends string | number>(props: SegmentedProps<Value>) {
  const { label, options, value, onChoose } = props;
  // -1 when `value` is none of the options; then there is no plate and no segment is checked.
  const chosen = options.findIndex((option) => option.value === value);
  // With four options 25%. The shift counts in widths of the plate itself, so the third option,
  // index 2, moves it by 200%, which is half of the line.
  const width = `${100 / options.length}%` as const;
  return (
    <View role="radiogroup" aria-label={label} style={styles.frame}>
      <View style={styles.line}>
        {chosen >= 0 && (
          <View style={[styles.chosen, { width, transform: [{ translateX: `${100 * chosen}%` }] }]} />
        )}
        {options.map((option, i) => (
          <Touchable
            key={option.value}
            role="radio"
            checked={i === chosen}
            onPress={() => onChoose(option.value)}
            style={[styles.segment, { width }]}
          >
            <Text numberOfLines={1} style={[styles.label, i === chosen && styles.chosenLabel]}>
              {option.label}
            </Text>
          </Touchable>
        ))}
      </View>
    </View>
  );
}

/**
 * The plate's radius is 3 less than the frame's, for the frame's border of 1 and padding of 2, so
 * the curves run parallel.
 */
const styles = StyleSheet.create({
  frame: {
    padding: 2,
    borderWidth: 1,
    borderColor: colors.surfaceRaised,
    borderRadius: mradius.md,
    backgroundColor: colors.bg,
  },
  line: { flexDirection: 'row' },
  chosen: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    left: 0,
    borderRadius: mradius.md - 3,
    backgroundColor: colors.accent,
    ...transition('transform', 180),
  },
  segment: {
    minHeight: TOUCH - 6,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 2,
  },
  label: { ...text.label, color: colors.textSecondary, fontWeight: '700' },
  chosenLabel: { color: colors.bg },
});
