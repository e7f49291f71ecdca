import type { ReactNode, Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

/** Names one focusable view while it is attached; what `nextFocusUp` and its sisters aim at. */
export type FocusHandle = number;

export type Direction = 'up' | 'down' | 'left' | 'right';

export type FocusViewRef = { focus(): void };

export type FocusViewProps = {
  ref?: Ref<FocusViewRef>;
  /** Off: never a target. A view that is switched off while focused keeps the focus and ignores OK. */
  focusable?: boolean;
  /** Takes the focus when first drawn and on every change from off to on, never on a plain redraw. */
  hasTVPreferredFocus?: boolean;
  nextFocusUp?: FocusHandle | null;
  nextFocusDown?: FocusHandle | null;
  nextFocusLeft?: FocusHandle | null;
  nextFocusRight?: FocusHandle | null;
  /** Told the handle when the view is attached and null when it goes. */
  onHostHandle?: (handle: FocusHandle | null) => void;
  /** `from` is the direction of the key that brought the focus here, or null when no arrow did. */
  onFocus?: (from: Direction | null) => void;
  onBlur?: () => void;
  onPress?: () => void;
  onLongPress?: () => void;
  /**
   * For a view that is one target to the outside and moves a focus of its own inside. Returns true
   * when it used the arrow; false lets the focus leave in that direction.
   */
  onMove?: (direction: Direction, repeat: boolean) => boolean;
  style?: StyleProp<ViewStyle>;
  testID?: string;
  accessibilityLabel?: string;
  children?: ReactNode;
};

export type FocusGuideRef = { requestTVFocus(): void };

export type FocusGuideProps = {
  ref?: Ref<FocusGuideRef>;
  /** Entering gives back the last focused child, else the preferred, else the first. */
  autoFocus?: boolean;
  trapFocusUp?: boolean;
  trapFocusDown?: boolean;
  trapFocusLeft?: boolean;
  trapFocusRight?: boolean;
  /** Something lies over it: until that has gone, the modals in it hold neither the focus nor any key. */
  isCovered?: boolean;
  /** Something in it has got the focus. */
  onFocusWithin?: () => void;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
};
