import type { Ref } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, TextInput, View } from 'react-native';
import { Touchable } from '@/native/touch/Touchable';
import { CloseIcon, SearchIcon } from './icons';
import { colors, mradius, space, TOUCH, text } from './theme';

type SearchFieldProps = {
  ref?: Ref<TextInput>;
  value: string;
  onChange: (value: string) => void;
  /** The keyboard's own key for it. */
  onSubmit?: () => void;
  placeholder: string;
};

/** What is typed here decides what shows below. */
export function SearchField({ ref, value, onChange, onSubmit, placeholder }: SearchFieldProps) {
  const { t } = useTranslation();
  return (
    <View style={styles.box}>
      <SearchIcon size={18} color={colors.textSecondary} />
      <TextInput
        ref={ref}
        accessibilityLabel={placeholder}
        value={value}
        onChangeText={onChange}
        onSubmitEditing={onSubmit}
        placeholder={placeholder}
        placeholderTextColor={colors.textSecondary}
        autoCapitalize="none"
        autoCorrect={false}
        enterKeyHint="search"
        style={styles.input}
      />
      {value !== '' && (
        <Touchable label={t('search.clearInput')} onPress={() => onChange('')} style={styles.clear}>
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
