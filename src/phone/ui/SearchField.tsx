/*
 * Draws a text input with a search icon before it and, while there is text, a button that empties
 * it. The text belongs to the caller: what is typed goes out through `onChange` and has to come
 * back as `value` to stay. Only the focus is kept here, for the colors of box and icon.
 */
import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, TextInput, View } from 'react-native';
import { Touchable } from '@/native/touch/Touchable';
import { CloseIcon, SearchIcon } from './icons';
import { colors, mradius, space, TOUCH, text } from './theme';

type SearchFieldProps = {
  /**
   * Gives the caller the input itself, for instance to focus it.
   */
  ref?: Ref<TextInput>;
  value: string;
  onChange: (value: string) => void;
  /** The keyboard's own key for it. */
  onSubmit?: () => void;
  /**
   * Read out as the field's name as well, so it has to make sense without the picture.
   */
  placeholder: string;
};

/** What is typed here decides what shows below. */
export function SearchField({ ref, value, onChange, onSubmit, placeholder }: SearchFieldProps) {
  const { t } = useTranslation();
  const [isFocused, setFocused] = useState(false);
  // `clear` needs the input even when the caller passes no `ref`, hence one of its own; the next
  // line hands the same input on. React attaches the inner ref before it runs that handle, so
  // `current` is set by then.
  const field = useRef<TextInput>(null);
  useImperativeHandle(ref, () => field.current!);
  // Goes through the same `onChange` as typing, so the caller sees an empty string and no separate
  // event. `onSubmit` is not called.
  const clear = () => {
    onChange('');
    field.current?.focus(); // or the keyboard would go
  };
  return (
    <View style={[styles.box, isFocused && styles.focused]}>
      <SearchIcon size={18} color={isFocused ? colors.accent : colors.textSecondary} />
      <TextInput
        ref={field}
        accessibilityLabel={placeholder}
        value={value}
        onChangeText={onChange}
        onSubmitEditing={onSubmit}
        onFocus={() => setFocused(true)}
        onBlur={() => setFocused(false)}
        placeholder={placeholder}
        placeholderTextColor={colors.textSecondary}
        autoCapitalize="none"
        autoCorrect={false}
        enterKeyHint="search"
        style={styles.input}
      />
      {value !== '' && (
        <Touchable label={t('search.clearInput')} onPress={clear} style={styles.clear}>
          <CloseIcon size={18} color={colors.textSecondary} />
        </Touchable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    height: TOUCH,
    marginHorizontal: space.md,
    marginBottom: space.sm,
    paddingLeft: 12,
    borderWidth: 1,
    borderColor: colors.outline,
    borderRadius: mradius.md,
    backgroundColor: colors.bg,
  },
  focused: { borderColor: colors.accent, backgroundColor: colors.surfaceRaised },
  input: {
    ...text.body,
    flex: 1,
    minWidth: 0,
    height: '100%',
    paddingHorizontal: space.sm,
    fontSize: 16, // below that, an iPhone zooms the page in
    outlineStyle: 'none' as never,
  },
  clear: { width: TOUCH, height: TOUCH, alignItems: 'center', justifyContent: 'center' },
});
