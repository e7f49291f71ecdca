import { ActivityIndicator, Pressable, StyleSheet, Text } from 'react-native';
import { text, theme } from './theme';

type ButtonProps = {
  label: string;
  onPress: () => void;
  kind?: 'solid' | 'ghost' | 'danger' | 'link';
  /** Shows that it works, and takes no touches. */
  busy?: boolean;
  disabled?: boolean;
};

export const Button = ({ label, onPress, kind = 'solid', busy = false, disabled = false }: ButtonProps) => (
  <Pressable
    role="button"
    accessibilityLabel={label}
    disabled={busy || disabled}
    onPress={onPress}
    style={({ pressed }) => [styles.button, styles[kind], pressed && styles.pressed, disabled && styles.off]}
  >
    {busy ? (
      <ActivityIndicator size="small" color={INKS[kind]} />
    ) : (
      <Text style={[text.strong, { color: INKS[kind] }]}>{label}</Text>
    )}
  </Pressable>
);

const { colors, radius } = theme;

const INKS = { solid: colors.bg, ghost: colors.textPrimary, danger: colors.danger, link: colors.accent };

const styles = StyleSheet.create({
  button: {
    minHeight: 46,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 18,
    borderWidth: 1,
    borderColor: 'transparent',
    borderRadius: radius.md,
  },
  solid: { backgroundColor: colors.accent },
  ghost: { borderColor: colors.outline },
  danger: { borderColor: colors.outline },
  link: { minHeight: 36 },
  pressed: { opacity: 0.6 },
  off: { opacity: 0.5 },
});
