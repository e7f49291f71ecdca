import { type ReactNode, useEffect, useRef } from 'react';
import { createPortal } from 'react-dom';
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { onModalBack } from './back';
import { GuideContext } from './focus/GuideContext';
import { useGuide } from './focus/TVFocusGuideView';

/** A layer over the whole screen for as long as it is mounted. The focus stays in it. */
export function Modal({ onRequestClose, children }: { onRequestClose: () => void; children: ReactNode }) {
  const guide = useGuide({ autoFocus: true }, true);
  const close = useRef(onRequestClose);
  close.current = onRequestClose;
  useEffect(
    () =>
      onModalBack(() => {
        close.current();
        return true;
      }),
    [],
  );
  return createPortal(
    <GuideContext value={guide}>
      <View style={[StyleSheet.absoluteFill, styles.layer]}>{children}</View>
    </GuideContext>,
    document.body,
  );
}

const styles = StyleSheet.create({
  layer: {
    position: 'fixed',
    zIndex: 10_000,
    animationKeyframes: { from: { opacity: 0 }, to: { opacity: 1 } },
    animationDuration: '160ms',
  } as unknown as ViewStyle,
});
