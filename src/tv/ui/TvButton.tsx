import { StyleSheet, Text, View } from 'react-native';
import { FocusPressable } from './FocusPressable';
import { theme, tvType } from './theme';

type TvButtonProps = { label: string; onSelect: () => void; autoFocus?: boolean };

export function TvButton({ label, onSelect, autoFocus }: TvButtonProps) {
  return (
    <FocusPressable autoFocus={autoFocus} ring={false} scaleTo={1.04} onPress={onSelect} style={styles.place}>
      {({ focused }) => (
        <View style={[styles.body, focused && styles.focusedBody]}>
          <Text numberOfLines={1} style={[styles.label, focused && styles.focusedLabel]}>
            {label}
          </Text>
        </View>
      )}
    </FocusPressable>
  );
}

const styles = StyleSheet.create({
  place: { alignSelf: 'center' },
  body: {
    height: 40,
    minWidth: 112,
    paddingHorizontal: 18,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: theme.radius.md,
    backgroundColor: theme.colors.control,
  },
  focusedBody: { backgroundColor: theme.colors.focusRing },
  label: {
    color: theme.colors.textPrimary,
    fontFamily: theme.fonts.body,
    fontSize: tvType.body,
    fontWeight: '700',
  },
  focusedLabel: { color: theme.colors.focusInk },
});
