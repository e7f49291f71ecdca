/*
 * Draws a pill with an icon and a label on the shared fill control. The control hands over an ink
 * colour only while focused, and that ink then replaces the colours of both.
 */
import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, Text } from 'react-native';
import { FocusFill, type FocusFillProps } from './FocusFill';
import { text, theme } from './theme';

type PillButtonProps = Pick<FocusFillProps, 'ref' | 'onBlur'> & {
  label: string;
  onSelect: () => void;
  kind?: 'primary' | 'ghost';
  icon?: (color: string) => ReactNode;
  /** Lights the icon. */
  selected?: boolean;
  /** Something turns in place of its icon. */
  busy?: boolean;
  autoFocus?: boolean;
};

/** An action of a title's page. */
export function PillButton(props: PillButtonProps) {
  const { label, onSelect, kind = 'primary', icon, selected = false, busy, autoFocus, ...rest } = props;
  // Kind and selection affect nothing but the icon's resting colour: accent for a primary or
  // selected button, the primary text colour for an unselected ghost.
  const isLit = selected || kind === 'primary';
  const plain = isLit ? theme.colors.accent : theme.colors.textPrimary;
  // Busy swaps the icon for a spinner of the same colour but doesn't hold back presses: they still
  // reach onSelect.
  return (
    <FocusFill
      {...rest}
      autoFocus={autoFocus}
      radius={theme.radius.pill}
      scaleTo={1.04}
      onPress={onSelect}
      style={styles.body}
    >
      {({ ink }) => (
        <>
          {busy ? <ActivityIndicator size={16} color={ink?.color ?? plain} /> : icon?.(ink?.color ?? plain)}
          <Text numberOfLines={1} style={[text.strong, ink]}>
            {label}
          </Text>
        </>
      )}
    </FocusFill>
  );
}

const styles = StyleSheet.create({
  body: {
    height: 36,
    minWidth: 96,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    paddingHorizontal: 16,
    borderWidth: 1,
    borderColor: theme.colors.outline,
  },
});
