/*
 * Draws a button in one of two looks, a filled `primary` or an outlined `ghost`, with an optional
 * icon. One colour, `ink`, is picked for label, icon and spinner, so they match. The caller owns
 * the state; the button shows it and takes no presses while busy or disabled.
 */
import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { Touchable } from '@/native/touch/Touchable';
import { colors, mradius, mtype, space, text } from '@/phone/ui/theme';

type ActionButtonProps = {
  /** `primary` is what the page is for. */
  kind?: 'primary' | 'ghost';
  /** What it stands for holds now. */
  isActive?: boolean;
  /**
   * A function, so that the button can hand it the colour. The spinner takes the icon's place and
   * appears just where there is an icon.
   */
  icon?: (color: string) => ReactNode;
  label: string;
  /** Works on it, or waits for what it needs. */
  isBusy?: boolean;
  isDisabled?: boolean;
  onPress: () => void;
};

/** What can be done with a title. */
export function ActionButton(props: ActionButtonProps) {
  const {
    kind = 'ghost',
    isActive = false,
    icon,
    label,
    isBusy = false,
    isDisabled = false,
    onPress,
  } = props;
  // `primary` wins over `isActive`: its label keeps the background colour either way.
  const ink = kind === 'primary' ? colors.bg : isActive ? colors.accent : colors.textPrimary;
  // `isDisabled` fades the button, being busy doesn't. Icon and spinner share a box of 20 by 20,
  // so the label doesn't shift when one replaces the other.
  return (
    <Touchable
      disabled={isBusy || isDisabled}
      onPress={onPress}
      style={[styles.button, styles[kind], isActive && styles.active, isDisabled && styles.off]}
    >
      {icon && (
        <View style={styles.icon}>{isBusy ? <ActivityIndicator size="small" color={ink} /> : icon(ink)}</View>
      )}
      <Text
        numberOfLines={2}
        style={[kind === 'primary' ? styles.primaryLabel : styles.label, { color: ink }]}
      >
        {label}
      </Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.sm,
    paddingHorizontal: space.sm,
    borderRadius: mradius.md,
  },
  primary: { height: 52, backgroundColor: colors.accent },
  ghost: {
    flex: 1,
    minWidth: 0,
    height: 46,
    borderWidth: 1,
    borderColor: colors.outline,
    backgroundColor: colors.surface,
  },
  active: { borderColor: 'rgba(232,180,74,0.55)', backgroundColor: colors.accentSoft },
  off: { opacity: 0.4 },
  icon: { width: 20, height: 20, alignItems: 'center', justifyContent: 'center' },
  label: { ...text.label, flexShrink: 1, fontWeight: '700', lineHeight: 16, textAlign: 'center' },
  primaryLabel: { ...text.section, flexShrink: 1, fontSize: mtype.section, fontWeight: '800' },
});
