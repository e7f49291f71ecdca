/*
 * Draws a panel at the lower edge inside `PageOver`, which keeps it mounted until it has slid out.
 * While a finger pulls, the position is written straight to the element, past React; on letting
 * go, the style sheet takes over again and the owner may be asked to close.
 */
import { useRef } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { animation, transition } from '../motion';
import { usePull } from '../touch/usePull';
import { MOVE_MS, PageOver, type PageOverProps } from './PageOver';

const EASING = 'cubic-bezier(0.2, 0.8, 0.2, 1)';
/**
 * Exactly 120 px isn't enough, 121 is; a pull of 30 px still closes at 0.6 px per ms.
 */
const CLOSES_FROM_PX = 120;
/** A flick closes it sooner, px per ms. */
const CLOSES_FROM_SPEED = 0.5;

/** Comes up from the lower edge, as high as what it holds. A pull closes it as well. */
export function Sheet({ style, children, ...over }: PageOverProps & { style?: StyleProp<ViewStyle> }) {
  const sheet = useRef<View>(null);
  const moveTo = (transform: string, duration: string) =>
    Object.assign((sheet.current as unknown as HTMLElement).style, {
      transform,
      transitionDuration: duration,
    });
  // A duration of `0s` keeps the sheet from trailing the finger. Letting go has to empty both
  // inline values, since they would outweigh `styles.out` and hold the sheet where it was.
  const pull = usePull({
    onPull: (by) => moveTo(`translateY(${by}px)`, '0s'),
    onLetGo(by, speed) {
      moveTo('', '');
      if (by > CLOSES_FROM_PX || speed > CLOSES_FROM_SPEED) over.onClose();
    },
  });
  return (
    <PageOver {...over}>
      <View ref={sheet} {...pull} style={[styles.sheet, !over.isOpen && styles.out, style]}>
        {children}
      </View>
    </PageOver>
  );
}

const styles = StyleSheet.create({
  sheet: {
    position: 'absolute',
    bottom: 0,
    width: '100%',
    maxHeight: '85%',
    ...animation({ from: { transform: 'translateY(100%)' } }, MOVE_MS, { easing: EASING }),
    ...transition('transform', MOVE_MS, EASING),
  },
  out: { transform: [{ translateY: '100%' }] },
});
