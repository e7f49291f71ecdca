/*
 * Draws the rows that a settings card is made of. `Row` lays out icon, texts, value and what
 * stands at the end, and becomes touchable once it has an `onPress`. The switch and the choice are
 * such rows with role, state and end filled in. None of them remembers anything: they show what
 * the caller passes, and a press only calls back.
 */
import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { LongText } from '@/native/LongText';
import { transition } from '@/native/motion';
import { Touchable } from '@/native/touch/Touchable';
import { ErrorText } from './ErrorText';
import { CheckIcon, ChevronRightIcon } from './icons';
import { ICON_TILE } from './Section';
import { colors, mradius, space, TOUCH, text } from './theme';

type RowProps = {
  icon?: ReactNode;
  title: string;
  /** Under the title. */
  sub?: string | null;
  /** Why pressing it led to nothing. */
  problemKey?: string | null;
  /** What is set there. */
  value?: string | null;
  /** At the end. */
  right?: ReactNode;
  /** It leads to a page, or to more below it. */
  leadsOn?: boolean;
  /** It takes something away. */
  isDanger?: boolean;
  /**
   * A spinner takes the place of `right` and of the arrow, and presses are held off meanwhile. The
   * row does not fade for it, as it does when disabled.
   */
  isBusy?: boolean;
  disabled?: boolean;
  /**
   * This and `checked` go to the `Touchable`, so they have no effect without `onPress`.
   */
  role?: 'switch' | 'radio' | 'checkbox' | 'link';
  checked?: boolean;
  /**
   * With it, the title is also held to two lines; without it, no limit is passed on.
   */
  onPress?: () => void;
};

/** A line of a settings card. Without `onPress` it only tells something. */
export function Row(props: RowProps) {
  const { icon, title, sub, value, right, leadsOn = false, isDanger = false, isBusy = false } = props;
  const { problemKey = null, disabled = false, role, checked, onPress } = props;
  const content = (
    <>
      {icon && <View style={styles.icon}>{icon}</View>}
      <View style={styles.texts}>
        <LongText lines={onPress && 2} style={[styles.title, isDanger && styles.danger]}>
          {title}
        </LongText>
        {!!sub && (
          <LongText lines={3} style={styles.sub}>
            {sub}
          </LongText>
        )}
        <ErrorText messageKey={problemKey} />
      </View>
      {!!value && (
        <Text numberOfLines={1} style={styles.value}>
          {value}
        </Text>
      )}
      {isBusy ? <ActivityIndicator size="small" color={colors.accent} /> : right}
      {leadsOn && !isBusy && <ChevronRightIcon size={16} color={colors.textSecondary} />}
    </>
  );
  // Fading goes by `disabled` alone and reaches a row that cannot be pressed as well.
  const style = [styles.row, disabled && styles.off];
  if (!onPress) return <View style={style}>{content}</View>;
  return (
    <Touchable
      role={role}
      checked={checked}
      disabled={disabled || isBusy}
      onPress={onPress}
      style={style}
      pressedStyle={styles.pressed}
    >
      {content}
    </Touchable>
  );
}

type SwitchRowProps = Pick<RowProps, 'icon' | 'title' | 'sub'> & { isOn: boolean; onToggle: () => void };

/**
 * The whole row takes the press; the switch at its end is just a drawing. Role, state and end come
 * after the spread, so nothing in `row` can replace them.
 */
export const SwitchRow = ({ isOn, onToggle, ...row }: SwitchRowProps) => (
  <Row
    {...row}
    role="switch"
    checked={isOn}
    onPress={onToggle}
    right={
      <View style={[styles.track, isOn && styles.trackOn]}>
        <View style={[styles.thumb, isOn && styles.thumbOn]} />
      </View>
    }
  />
);

/**
 * Unlike a switch row, a choice can carry a value and be disabled.
 */
type ChoiceRowProps = Pick<RowProps, 'title' | 'sub' | 'value' | 'disabled'> & {
  isChosen: boolean;
  /**
   * Called for a press on the chosen row too, so choosing the same again has to do no harm.
   */
  onChoose: () => void;
};

/** One of several, with a mark when it is the chosen one. */
export const ChoiceRow = ({ isChosen, onChoose, ...row }: ChoiceRowProps) => (
  <Row
    {...row}
    role="radio"
    checked={isChosen}
    onPress={onChoose}
    right={<View style={styles.mark}>{isChosen && <CheckIcon size={20} color={colors.accent} />}</View>}
  />
);

/** What stands before the rows of a menu. */
export const IconTile = ({ children }: { children: ReactNode }) => (
  <View style={styles.tile}>{children}</View>
);

/**
 * The thumb travels 20: the track's 48 less 3 of padding on both sides and its own 22. `Section`
 * begins its lines behind the icons at `space.md + ICON_TILE + 12`, which is this row's padding,
 * icon width and gap; change them together. `mark` keeps its width when empty, so the texts do not
 * shift when the choice moves.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: TOUCH + 8,
    paddingHorizontal: space.md,
    paddingVertical: 10,
  },
  pressed: { backgroundColor: colors.surfaceRaised },
  off: { opacity: 0.45 },
  icon: { width: ICON_TILE, alignItems: 'center' },
  texts: { flex: 1, minWidth: 0 },
  title: { ...text.body, fontWeight: '600' },
  danger: { color: colors.danger },
  sub: { ...text.small, marginTop: 1 },
  value: { ...text.small, maxWidth: 150, flexShrink: 0 },
  mark: { width: 20 },
  track: {
    width: 48,
    height: 28,
    padding: 3,
    borderRadius: 14,
    backgroundColor: colors.surfaceRaised,
    ...transition('background-color', 160),
  },
  trackOn: { backgroundColor: colors.accent },
  thumb: {
    width: 22,
    height: 22,
    borderRadius: 11,
    backgroundColor: colors.textPrimary,
    ...transition('transform', 160),
  },
  thumbOn: { transform: [{ translateX: 20 }] },
  tile: {
    width: ICON_TILE,
    height: ICON_TILE,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: mradius.sm + 2,
    backgroundColor: colors.surfaceRaised,
  },
});
