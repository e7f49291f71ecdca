/*
 * Draws the search box: a native text field with an icon laid over its left end. The text belongs
 * to the parent, which gets every change through onChange and hands the value back; only the focus
 * is kept here, to colour the border, background and icon.
 */
import { type Ref, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { TextField } from '@/native/focus/TextField';
import type { FocusViewRef } from '@/native/focus/types';
import { SearchIcon } from '@/tv/ui/icons';
import { text, theme } from '@/tv/ui/theme';

/**
 * The ref reaches the native field, so the parent can move focus back to it.
 */
type QueryFieldProps = {
  ref: Ref<FocusViewRef>;
  value: string;
  onChange: (text: string) => void;
  onSubmit: () => void;
};

export function QueryField({ ref, value, onChange, onSubmit }: QueryFieldProps) {
  const { t } = useTranslation();
  const [isFocused, setFocused] = useState(false);
  return (
    <TextField
      ref={ref}
      autoFocus
      value={value}
      onChangeText={onChange}
      onSubmitEditing={onSubmit}
      placeholder={t('search.inputPlaceholder')}
      placeholderTextColor={colors.textSecondary}
      accessibilityLabel={t('search.title')}
      autoCapitalize="none"
      autoCorrect={false}
      enterKeyHint="search"
      onFocus={() => setFocused(true)}
      onBlur={() => setFocused(false)}
      style={[styles.box, isFocused && styles.focused]}
      inputStyle={styles.input}
    >
      <View style={styles.icon}>
        <SearchIcon size={18} color={isFocused ? colors.textPrimary : colors.textSecondary} />
      </View>
    </TextField>
  );
}

/**
 * Declared below the component that uses it, which works because the component reads it only when
 * it renders.
 */
const { colors } = theme;

/**
 * The icon starts at 14 and is 18 wide, so it ends at 32; the input's left padding of 42 leaves a
 * gap of 10 before the text.
 */
const styles = StyleSheet.create({
  box: {
    width: 420,
    height: 42,
    borderWidth: theme.focus.ringWidth,
    borderColor: colors.outline,
    borderRadius: theme.radius.pill,
    backgroundColor: colors.surface,
  },
  focused: { borderColor: colors.focusRing, backgroundColor: colors.surfaceRaised },
  icon: {
    position: 'absolute',
    left: 14,
    top: 0,
    bottom: 0,
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  input: { ...text.body, height: '100%', paddingLeft: 42, paddingRight: 18 },
});
