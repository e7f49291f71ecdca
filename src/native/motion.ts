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

/**
 * Arabic letters reach below a line that fits ours, and lose the dots that tell them apart where a name that is too
 * long is cut. This is room for them that moves nothing, in texts of one line; several need `LongText`.
 */
export function wholeLetters(fontSize: number) {
  const room = Math.ceil(fontSize / 5);
  return { paddingBottom: room, marginBottom: -room };
}

/** Lines of about the same length. */
export const balancedLines = { textWrap: 'balance' } as TextStyle;

/** Texts side by side: a short one is whole, and long ones give way to each other by half. */
export const evenShare = {
  flexGrow: 1,
  flexShrink: 1,
  flexBasis: 0,
  maxWidth: 'max-content',
} as unknown as TextStyle;

/** The same from the middle outwards. */
export const radialGradient = (stops: string) =>
  ({ backgroundImage: `radial-gradient(${stops})` }) as ViewStyle;
