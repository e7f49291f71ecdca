import type { ReactNode } from 'react';
import { createPortal } from 'react-dom';
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { useBackStep } from './back';
import { GuideContext } from './focus/GuideContext';
import { useGuide } from './focus/TVFocusGuideView';
import { animation } from './motion';

type ModalProps = {
  /** Back, where nothing in it has used the key. */
  onRequestClose: () => void;
  /** What dims the screen under it. */
  scrim?: string;
  /** The content comes up from the lower edge, as a sheet does; else it only fades in. */
  slides?: boolean;
  children: ReactNode;
};

/** A layer over the whole screen for as long as it is mounted. The focus and all keys stay in it. */
export function Modal({ onRequestClose, scrim, slides = false, children }: ModalProps) {
  const guide = useGuide(ENTERED_WHERE_LEFT, onRequestClose);
  useBackStep();
  return createPortal(
    <GuideContext value={guide}>
      <View style={[styles.layer, { backgroundColor: scrim }]}>
        <View style={[StyleSheet.absoluteFill, slides && styles.slide]}>{children}</View>
      </View>
    </GuideContext>,
    document.body,
  );
}

const ENTERED_WHERE_LEFT = { autoFocus: true };

const styles = StyleSheet.create({
  layer: {
    ...StyleSheet.absoluteFill,
    position: 'fixed',
    zIndex: 10_000,
    overflow: 'hidden',
    ...animation({ from: { opacity: 0 } }, 160),
  } as unknown as ViewStyle,
  slide: animation({ from: { transform: 'translateY(100%)' } }, 260, {
    easing: 'cubic-bezier(0.2, 0.8, 0.2, 1)',
  }),
});
