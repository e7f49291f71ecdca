import { type PointerEvent, useRef } from 'react';
import { View, type ViewProps } from 'react-native';

/** Where the finger is in the area, how far it has come, and how large the area is, px. */
export type Finger = { x: number; y: number; dx: number; dy: number; width: number; height: number };

type DragAreaProps = ViewProps & {
  onTouch?: (finger: Finger) => void;
  onDrag: (finger: Finger) => void;
  /** Also after a tap: `dx` and `dy` tell the two apart. */
  onLetGo: (finger: Finger) => void;
  /** The system has taken it away. */
  onLost?: () => void;
};

type Start = { id: number; x: number; y: number; area: DOMRect };

/** Follows one finger, or the mouse, from where it touches the area until it lets go, wherever that is. */
export function DragArea({ onTouch, onDrag, onLetGo, onLost, style, ...view }: DragAreaProps) {
  const start = useRef<Start | null>(null);
  const fingerOf = ({ pointerId, clientX, clientY }: PointerEvent): Finger | null => {
    if (start.current?.id !== pointerId) return null;
    const { x, y, area } = start.current;
    const { width, height } = area;
    return { x: clientX - area.left, y: clientY - area.top, dx: clientX - x, dy: clientY - y, width, height };
  };
  const pointer = {
    onPointerDown(event: PointerEvent) {
      if (start.current || event.button !== 0) return;
      const area = event.currentTarget.getBoundingClientRect();
      start.current = { id: event.pointerId, x: event.clientX, y: event.clientY, area };
      event.currentTarget.setPointerCapture(event.pointerId);
      event.currentTarget.addEventListener('touchend', preventClick);
      onTouch?.(fingerOf(event)!);
    },
    onPointerMove(event: PointerEvent) {
      const finger = fingerOf(event);
      if (finger) onDrag(finger);
    },
    onPointerUp(event: PointerEvent) {
      const finger = fingerOf(event);
      if (!finger) return;
      start.current = null;
      onLetGo(finger);
    },
    onPointerCancel(event: PointerEvent) {
      if (!fingerOf(event)) return;
      start.current = null;
      onLost?.();
    },
  };
  return <View {...view} {...(pointer as object)} style={[style, NEVER_SCROLLS]} />;
}

/**
 * It would hit what the tap has just brought up there, or laid bare: by then the area may be gone, so it has to hear
 * this itself.
 */
const preventClick = (event: Event) => event.cancelable && event.preventDefault();

/** Or the browser takes the finger for itself. */
const NEVER_SCROLLS = { touchAction: 'none', userSelect: 'none' } as object;
