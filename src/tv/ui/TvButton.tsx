/*
 * Draws the general button on the shared fill control, which supplies focus, scale and ink. Kind,
 * size and selection choose its frame and resting colour; a spinner takes the place of all its
 * content while it is busy.
 */
import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { wholeLetters } from '@/native/motion';
import { FocusFill } from './FocusFill';
import { CheckIcon } from './icons';
import { text, theme, tvType } from './theme';

type TvButtonProps = {
  label: string;
  onSelect: () => void;
  onFocus?: () => void;
  /**
   * Ghost and danger share the hollow frame and differ in the colour of text and icon.
   */
  kind?: 'solid' | 'ghost' | 'danger';
  /**
   * Left out, the button is 40 high, between compact at 34 and large at 50.
   */
  size?: 'compact' | 'large';
  /** Keeps the focus and does nothing. */
  busy?: boolean;
  selected?: boolean;
  /** For one of several that can be chosen together: a mark that shows with the focus, too. */
  checked?: boolean;
  autoFocus?: boolean;
  icon?: (color: string) => ReactNode;
  /** As wide as its container. */
  stretch?: boolean;
};

export function TvButton(props: TvButtonProps) {
  const {
    label,
    onSelect,
    onFocus,
    kind = 'solid',
    size,
    busy = false,
    selected = false,
    icon,
    checked,
  } = props;
  // Danger goes before selected, so a selected danger button keeps its red text colour and shows
  // the selection by its border alone.
  const color = kind === 'danger' ? colors.danger : selected ? colors.accent : colors.textPrimary;
  // Later styles win: size over body, hollow over both, then the selected border. While busy only
  // the press handler is removed; the button isn't disabled, because that would make it
  // unfocusable. The ink default applies when the control passes none, that is, without focus. An
  // undefined checked draws no mark at all, while false keeps its empty place.
  return (
    <FocusFill
      autoFocus={props.autoFocus}
      radius={size === 'large' ? theme.radius.lg : theme.radius.md}
      scaleTo={size === 'large' ? 1.02 : 1.04}
      onFocus={onFocus}
      onPress={busy ? undefined : onSelect}
      place={!props.stretch && styles.place}
      style={[
        styles.body,
        size && styles[size],
        kind !== 'solid' && styles.hollow,
        selected && { borderColor: colors.accent },
      ]}
    >
      {({ ink = { color } }) =>
        busy ? (
          <ActivityIndicator size="small" color={ink.color} />
        ) : (
          <>
            {icon && <View style={styles.icon}>{icon(ink.color)}</View>}
            <Text numberOfLines={1} style={[styles.label, size === 'large' && text.heading, ink]}>
              {label}
            </Text>
            {checked !== undefined && (
              <View style={styles.check}>{checked && <CheckIcon size={12} color={ink.color} />}</View>
            )}
          </>
        )
      }
    </FocusFill>
  );
}

const { colors } = theme;

/**
 * The body has a transparent border from the start, so a coloured one changes nothing in the
 * layout.
 */
const styles = StyleSheet.create({
  place: { alignSelf: 'flex-start', maxWidth: '100%' },
  body: {
    height: 40,
    minWidth: 112,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 18,
    borderWidth: 1,
    borderColor: 'transparent',
    backgroundColor: colors.control,
  },
  compact: { height: 34, minWidth: 88, paddingHorizontal: 14 },
  large: { height: 50, minWidth: 200, paddingHorizontal: 26 },
  hollow: { borderColor: colors.outline, backgroundColor: 'transparent' },
  icon: { marginRight: theme.spacing.xs },
  /** There is always room for it, so that nothing moves. */
  check: { width: 12, marginLeft: theme.spacing.xs },
  label: { ...text.strong, ...wholeLetters(tvType.body) },
});
