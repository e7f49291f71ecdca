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
  transitionDuration: '230ms, 120ms',
  transitionTimingFunction: 'cubic-bezier(0.3, 1.45, 0.55, 1), linear',
} as ViewStyle;
