/*
 * Draws a labelled text input that marks its focus and, for secret text, has a switch to show what
 * was typed. The text itself belongs to the caller, through the `TextInput` props handed on; focus
 * and showing are kept here. What is set after `{...input}` wins, so correction stays off whatever
 * a caller passes.
 */
import { useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, TextInput, type TextInputProps, View } from 'react-native';
import { Touchable } from '@/native/touch/Touchable';
import { EyeIcon } from './icons';
import { colors, mradius, text } from './theme';

/**
 * The field needs the three left out for itself: the style for its look, the two events for
 * `isFocused`. A caller's own would be overridden, so the type refuses them.
 */
type FieldProps = Omit<TextInputProps, 'style' | 'onFocus' | 'onBlur'> & { label: string };

/** One line of text under its label. */
export function Field({ label, autoCapitalize = 'none', secureTextEntry = false, ...input }: FieldProps) {
  const { t } = useTranslation();
  const [isFocused, setFocused] = useState(false);
  // Typed text is hidden again after each new mount. The eye and its room go by `secureTextEntry`,
  // not by this, so the switch stays while the text is shown.
  const [isShown, setShown] = useState(false);
  const field = useRef<TextInput>(null);
  const turn = () => {
    setShown(!isShown);
    field.current?.focus(); // or the keyboard would go
  };
  return (
    <View style={styles.field}>
      <Text style={text.small}>{label}</Text>
      <TextInput
        ref={field}
        {...input}
        secureTextEntry={secureTextEntry && !isShown}
        accessibilityLabel={label}
        autoCapitalize={autoCapitalize}
        autoCorrect={false}
        placeholderTextColor={colors.textSecondary}
        onFocus={() => setFocused(true)}
        onBlur={() => setFocused(false)}
        style={[styles.input, isFocused && styles.focused, secureTextEntry && styles.secret]}
      />
      {secureTextEntry && (
        <Touchable
          role="switch"
          checked={isShown}
          label={t('auth.showTyped')}
          onPress={turn}
          style={styles.eye}
        >
          <EyeIcon crossed={isShown} size={20} color={colors.textSecondary} />
        </Touchable>
      )}
    </View>
  );
}

/**
 * The eye lies over the input's right end. Both are 46 high, and `secret` keeps the eye's width of
 * 48 free, so text doesn't run under it; change these together. As the outline is off, the
 * border's colour is what shows the focus.
 */
const styles = StyleSheet.create({
  field: { gap: 6 },
  input: {
    ...text.body,
    fontSize: 16, // below that, an iPhone zooms the page in
    height: 46,
    paddingHorizontal: 14,
    borderWidth: 1,
    borderColor: colors.outline,
    borderRadius: mradius.md,
    backgroundColor: colors.bg,
    outlineStyle: 'none' as never,
  },
  secret: { paddingRight: 48 },
  eye: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    width: 48,
    height: 46,
    alignItems: 'center',
    justifyContent: 'center',
  },
  focused: { borderColor: colors.accent },
});
