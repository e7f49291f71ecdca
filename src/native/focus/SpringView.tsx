import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';

type SpringViewProps = { scale: number; style?: StyleProp<ViewStyle>; children?: ReactNode };

/**
 * Grows and shrinks with a quick spring that overshoots a little. The browser runs it: script that moved
 * it frame by frame would take longer than the key that started it.
 */
export function SpringView({ scale, style, children }: SpringViewProps) {
  return <View style={[style, SPRING, { transform: [{ scale }] }]}>{children}</View>;
}

const SPRING = {
  transitionProperty: 'transform, border-color',
  transitionDuration: '240ms, 120ms',
  // Within a hundredth of a spring of speed 26 and bounciness 4.
  transitionTimingFunction: 'cubic-bezier(0.25, 0.2, 0.25, 1.18), linear',
} as ViewStyle;
