import { useEffect, useRef } from 'react';
import { type StyleProp, Text, type TextStyle, View } from 'react-native';
import { wholeLetters } from './motion';

const PX_PER_SEC = 30;
const PAUSE_MS = 1200;
/** While it glides, the line fades at its ends, just beside where its first and its last letter rest. */
const GLIDING = {
  marginLeft: '-4px',
  marginRight: '-4px',
  paddingLeft: '4px',
  paddingRight: '4px',
  webkitMaskImage:
    'linear-gradient(90deg, transparent 2px, #000 6px, #000 calc(100% - 6px), transparent calc(100% - 2px))',
};
const RESTING = { marginLeft: '', marginRight: '', paddingLeft: '', paddingRight: '', webkitMaskImage: '' };
const { paddingBottom, marginBottom } = wholeLetters(15);

type MarqueeTextProps = { text: string; active: boolean; style: StyleProp<TextStyle> };

/** One line. While active, a text that doesn't fit glides to its end and back. */
export function MarqueeText({ text, active, style }: MarqueeTextProps) {
  const line = useRef<Text>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another text has another length
  useEffect(() => {
    if (!active) return;
    const element = line.current as unknown as HTMLElement;
    let glide: Animation | undefined;
    // Measured only once the focus rests: the browser lays out the whole page for it.
    const rest = setTimeout(() => {
      const excess = element.scrollWidth - element.clientWidth;
      const isLeftToRight = getComputedStyle(element).direction === 'ltr';
      if (excess > 1) glide = glideToEndAndBack(element, isLeftToRight ? -excess : excess);
    }, PAUSE_MS);
    return () => {
      clearTimeout(rest);
      if (!glide) return;
      glide.cancel();
      element.style.overflow = '';
      Object.assign(element.parentElement!.style, RESTING);
    };
  }, [active, text]);
  return (
    <View style={{ overflow: 'hidden', marginBottom }}>
      <Text ref={line} numberOfLines={1} style={[style, { paddingBottom }]}>
        {text}
      </Text>
    </View>
  );
}

/** Chrome up to 85 draws what glides on a scaled page at its unscaled size, unless it names a scale itself. */
const movedBy = (px: number) => `translateX(${px}px) scale(1)`;

function glideToEndAndBack(element: HTMLElement, byPx: number): Animation {
  const glideMs = (1000 * Math.abs(byPx)) / PX_PER_SEC;
  const duration = 2 * (glideMs + PAUSE_MS);
  const [start, end] = [0, byPx].map(movedBy);
  element.style.overflow = 'visible';
  Object.assign(element.parentElement!.style, GLIDING);
  return element.animate(
    [
      { transform: start, offset: 0 },
      { transform: end, offset: glideMs / duration },
      { transform: end, offset: 0.5 },
      { transform: start, offset: 0.5 + glideMs / duration },
      { transform: start, offset: 1 },
    ],
    { duration, iterations: Number.POSITIVE_INFINITY },
  );
}
