import type { ViewStyle } from 'react-native';

/** For what stands in while something loads: mostly that has come before anybody sees it. */
export const fadeInLate = {
  animationKeyframes: { from: { opacity: 0 } },
  animationDuration: '250ms',
  animationDelay: '400ms',
  animationFillMode: 'backwards',
} as unknown as ViewStyle;
