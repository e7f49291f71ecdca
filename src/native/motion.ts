import type { TextStyle, ViewStyle } from 'react-native';

/**
 * Styles that the browser draws by itself, without script for each frame, and that React Native's types
 * don't know. An Android build has drivers of its own for them.
 */
export const transition = (properties: string, ms: number, easing = 'ease') =>
  ({
    transitionProperty: properties,
    transitionDuration: `${ms}ms`,
    transitionTimingFunction: easing,
  }) as ViewStyle;

type Keyframes = Record<string, { opacity?: number; transform?: string }>;

type HowToRun = { delayMs?: number; easing?: string; swings?: boolean };

/** Runs once as the view appears; with `swings` it goes back and forth for good. */
export const animation = (frames: Keyframes, ms: number, { delayMs, easing, swings }: HowToRun = {}) =>
  ({
    animationKeyframes: frames,
    animationDuration: `${ms}ms`,
    animationFillMode: 'backwards',
    ...(delayMs && { animationDelay: `${delayMs}ms` }),
    ...(easing && { animationTimingFunction: easing }),
    ...(swings && { animationIterationCount: 'infinite', animationDirection: 'alternate' }),
  }) as unknown as ViewStyle;

/** A CSS gradient, like `90deg, #000 0%, transparent 100%`. */
export const linearGradient = (stops: string) =>
  ({ backgroundImage: `linear-gradient(${stops})` }) as ViewStyle;

/** A word that is longer than its line is cut with dots, not torn in two. */
export const wholeWords = { wordWrap: 'normal' } as TextStyle;

/** Lines of about the same length. */
export const balancedLines = { textWrap: 'balance' } as TextStyle;

/** The same from the middle outwards. */
export const radialGradient = (stops: string) =>
  ({ backgroundImage: `radial-gradient(${stops})` }) as ViewStyle;
