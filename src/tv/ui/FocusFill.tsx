import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { FocusPressable, type FocusPressableProps } from './FocusPressable';
import { theme } from './theme';

export type FocusFillProps = Omit<FocusPressableProps, 'ring' | 'style' | 'children'> & {
  /** Around the box: where it stands. */
  place?: StyleProp<ViewStyle>;
  /** The box itself. */
  style?: StyleProp<ViewStyle>;
  /** `ink` goes over the colours of texts and icons while the box is filled. */
  children: (state: { focused: boolean; ink?: { color: string } }) => ReactNode;
};

/** The control under every button and row: in its focus it is white, with dark ink. */
export function FocusFill({
  place,
  style,
  radius = theme.radius.md,
  scaleTo = 1,
  children,
  ...rest
}: FocusFillProps) {
  return (
    <FocusPressable {...rest} ring={false} radius={radius} scaleTo={scaleTo} style={place}>
      {({ focused }) => (
        <View style={[{ borderRadius: radius }, style, focused && styles.filled]}>
          {children({ focused, ink: focused ? INK : undefined })}
        </View>
      )}
    </FocusPressable>
  );
}

const INK = { color: theme.colors.focusInk };

const styles = StyleSheet.create({
  filled: { backgroundColor: theme.colors.focusRing, borderColor: theme.colors.focusRing },
});
