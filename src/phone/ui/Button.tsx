/*
 * Draws the app's text button, in four kinds of colour and three sizes. Kind and size are looked
 * up by name in the tables below, so a new one needs an entry in each table that is read with it.
 */
import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, Text } from 'react-native';
import { Touchable } from '@/native/touch/Touchable';
import { colors, mradius, mtype, space, TOUCH, text } from './theme';

type ButtonProps = {
  label: string;
  onPress: () => void;
  kind?: 'solid' | 'ghost' | 'danger' | 'link';
  /** `small` ones stand side by side in a row; the `large` one is what a page is about. */
  size?: 'small' | 'usual' | 'large';
  /** Shows that it works, and takes no touches. */
  busy?: boolean;
  /**
   * Takes no touches, like `busy`, but is also dimmed; a busy button keeps its full colour.
   */
  disabled?: boolean;
};

export const Button = (props: ButtonProps): ReactNode => {
  // The label is also given to `Touchable`, so the button keeps its name while a spinner stands in
  // for the text.
  const { label, onPress, kind = 'solid', size = 'usual', busy = false, disabled = false } = props;
  return (
    <Touchable
      label={label}
      disabled={busy || disabled}
      reach={size === 'small' ? 3 : 0}
      onPress={onPress}
      style={[styles.button, styles[size], kind !== 'link' && styles[kind], disabled && styles.off]}
    >
      {busy ? (
        <ActivityIndicator size="small" color={INKS[kind]} />
      ) : (
        <Text style={[LABELS[size], kind === 'link' && styles.link, { color: INKS[kind] }]}>{label}</Text>
      )}
    </Touchable>
  );
};

const INKS = {
  solid: colors.bg,
  ghost: colors.textPrimary,
  danger: colors.danger,
  link: colors.textSecondary,
};

const LABELS = {
  small: { ...text.label, fontWeight: '700' },
  usual: text.strong,
  large: { ...text.strong, fontSize: mtype.section, fontWeight: '800' },
} as const;

/**
 * Each button has a border, transparent unless its kind colours it, so all kinds measure the same.
 * `link` holds text style and is therefore kept off the box. Heights are minimums, so large system
 * fonts can stretch them.
 */
const styles = StyleSheet.create({
  button: {
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: space.md,
    borderWidth: 1,
    borderColor: 'transparent',
    borderRadius: mradius.md,
  },
  small: { minHeight: TOUCH - 6, paddingHorizontal: 14 },
  usual: { minHeight: TOUCH + 2 },
  large: { minHeight: TOUCH + 8, borderRadius: mradius.lg },
  solid: { backgroundColor: colors.accent },
  ghost: { borderColor: colors.outline },
  danger: { borderColor: colors.outline },
  link: { fontWeight: '600' },
  off: { opacity: 0.45 },
});
