/*
 * Draws a labelled text field whose box lights up with the focus. The text itself isn't kept here:
 * value and change handler pass straight through to the native field, and the only state is
 * whether it is focused.
 */
import { useState } from 'react';
import { StyleSheet, Text, type TextInputProps, View } from 'react-native';
import { TextField } from '@/native/focus/TextField';
import { text, theme } from './theme';

/**
 * Just these input props are let through. Those set by the component itself, such as the focus
 * handlers, can't be passed in.
 */
type TvTextFieldProps = Pick<
  TextInputProps,
  | 'value'
  | 'onChangeText'
  | 'onSubmitEditing'
  | 'placeholder'
  | 'keyboardType'
  | 'autoCapitalize'
  | 'maxLength'
> & {
  label: string;
  /** Hides what is typed. */
  secure?: boolean;
  autoFocus?: boolean;
};

/** One line of text under its label. OK begins the editing, so that the arrows can pass over it. */
export function TvTextField({
  label,
  secure,
  autoFocus,
  autoCapitalize = 'none',
  ...input
}: TvTextFieldProps) {
  // Only picks the box style.
  const [isFocused, setFocused] = useState(false);
  // The label is also the accessibility label. Automatic correction is off and capitals are off by
  // default, so that entries stay as typed. The passed props are spread first, which lets the
  // fixed ones after them win.
  return (
    <View style={styles.field}>
      <Text style={text.small}>{label}</Text>
      <TextField
        {...input}
        accessibilityLabel={label}
        autoCapitalize={autoCapitalize}
        autoCorrect={false}
        secureTextEntry={secure}
        hasTVPreferredFocus={autoFocus}
        placeholderTextColor={theme.colors.textSecondary}
        onFocus={() => setFocused(true)}
        onBlur={() => setFocused(false)}
        style={[styles.box, isFocused && styles.focusedBox]}
        inputStyle={styles.input}
      />
    </View>
  );
}

const { colors } = theme;

/**
 * The focused box changes colours only; its border is as wide as at rest, so the text doesn't
 * move.
 */
const styles = StyleSheet.create({
  field: { gap: theme.spacing.xs, marginBottom: theme.spacing.md },
  box: {
    minWidth: 320,
    height: 42,
    justifyContent: 'center',
    borderWidth: theme.focus.ringWidth,
    borderColor: colors.outline,
    borderRadius: theme.radius.md,
    backgroundColor: colors.surface,
  },
  focusedBox: { borderColor: colors.focusRing, backgroundColor: colors.surfaceRaised },
  input: { ...text.body, height: '100%', paddingHorizontal: 12 },
});
