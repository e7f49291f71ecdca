import { type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import { Pressable, StyleSheet, View, type ViewStyle } from 'react-native';
import { ClosedByBack } from '../back';
import { animation, transition } from '../motion';

export type PageOverProps = {
  isOpen: boolean;
  /** Pressed beside it, or Back. */
  onClose: () => void;
  /** What a screen reader calls it, and the way out of it. */
  label: string;
  closeLabel: string;
  /** What dims the page behind. */
  scrim: string;
  children: ReactNode;
};

export const MOVE_MS = 240;
/** For the second half of a double tap on what opened it. */
const DEAF_MS = 350;

/**
 * Something that lies over a phone's page, which meanwhile takes neither touches nor a keyboard's focus. On its
 * way out it shows what it held last.
 */
export function PageOver({ isOpen, onClose, label, closeLabel, scrim, children }: PageOverProps) {
  const [isThere, setThere] = useState(isOpen);
  if (isOpen && !isThere) setThere(true);
  useEffect(() => {
    if (isOpen) return;
    const gone = setTimeout(() => setThere(false), MOVE_MS);
    return () => clearTimeout(gone);
  }, [isOpen]);
  const held = useRef(children);
  useLayoutEffect(() => {
    if (isOpen) held.current = children;
  });
  const openedAt = useRef(0);
  useLayoutEffect(() => {
    if (isOpen) openedAt.current = performance.now();
  }, [isOpen]);
  const pressBeside = () => {
    if (performance.now() - openedAt.current >= DEAF_MS) onClose();
  };
  const layer = useHeldFocus(isOpen);
  if (!isThere) return null;
  return createPortal(
    <View
      ref={layer}
      role="dialog"
      aria-modal
      aria-label={label}
      tabIndex={-1}
      style={[styles.layer, !isOpen && styles.deaf]}
    >
      {isOpen && <ClosedByBack close={onClose} />}
      <Pressable
        aria-label={closeLabel}
        onPress={pressBeside}
        style={[styles.scrim, { backgroundColor: scrim }, !isOpen && styles.clear]}
      />
      {isOpen ? children : held.current}
    </View>,
    document.body,
  );
}

/** What lies behind is shut off for as long, and then gets its focus back. */
function useHeldFocus(isOpen: boolean) {
  const layer = useRef<View>(null);
  useLayoutEffect(() => {
    const own = layer.current as unknown as HTMLElement | null;
    if (!isOpen || !own) return;
    const focused = document.activeElement as HTMLElement | null;
    const behind = [...document.body.children].filter(
      (other): other is HTMLElement => other instanceof HTMLElement && other !== own && !other.inert,
    );
    for (const other of behind) other.inert = true;
    own.focus({ preventScroll: true });
    return () => {
      for (const other of behind) other.inert = false;
      focused?.focus({ preventScroll: true });
    };
  }, [isOpen]);
  return layer;
}

const styles = StyleSheet.create({
  layer: {
    position: 'fixed',
    top: 0,
    left: 0,
    width: '100%',
    height: '100%',
    zIndex: 10_000,
    outlineStyle: 'none',
  } as unknown as ViewStyle,
  deaf: { pointerEvents: 'none' },
  scrim: {
    ...StyleSheet.absoluteFill,
    ...animation({ from: { opacity: 0 } }, MOVE_MS),
    ...transition('opacity', MOVE_MS),
  },
  clear: { opacity: 0 },
});
