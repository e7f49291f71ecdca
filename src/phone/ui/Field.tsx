import { useState } from 'react';
import { StyleSheet, Text, TextInput, type TextInputProps, View } from 'react-native';
import { text, theme } from './theme';

type FieldProps = Omit<TextInputProps, 'style' | 'onFocus' | 'onBlur'> & { label: string };

/** One line of text under its label. */
export function Field({ label, autoCapitalize = 'none', ...input }: FieldProps) {
  const [isFocused, setFocused] = useState(false);
  return (
    <View style={styles.field}>
      <Text style={text.small}>{label}</Text>
      <TextInput
        {...input}
        accessibilityLabel={label}
        autoCapitalize={autoCapitalize}
        autoCorrect={false}
        placeholderTextColor={theme.colors.textSecondary}
        onFocus={() => setFocused(true)}
        onBlur={() => setFocused(false)}
        style={[styles.input, isFocused && styles.focused]}
      />
    </View>
  );
}

const { colors, radius } = theme;

const styles = StyleSheet.create({
  field: { gap: 6 },
  input: {
    ...text.body,
    height: 46,
    paddingHorizontal: 14,
    borderWidth: 1,
    borderColor: colors.outline,
    borderRadius: radius.md,
    backgroundColor: colors.bg,
    outlineStyle: 'none' as never,
  },
  focused: { borderColor: colors.accent },
});
