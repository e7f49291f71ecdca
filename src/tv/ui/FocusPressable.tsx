/*
 * Wraps a native focus view in a spring view and keeps in state whether it has the focus. That
 * state drives the scale and ring outside and is handed to children given as a function. The
 * caller's style goes to the outer view, the other props to the inner one.
 */
import { type ReactNode, useState } from 'react';
import { FocusView } from '@/native/focus/FocusView';
import { SpringView } from '@/native/focus/SpringView';
import type { FocusViewProps } from '@/native/focus/types';
import { theme } from './theme';

export type FocusPressableProps = Omit<
  FocusViewProps,
  'focusable' | 'hasTVPreferredFocus' | 'children' | 'onMove'
> & {
  autoFocus?: boolean;
  ring?: boolean;
  radius?: number;
  /** While focused; 1 doesn't move at all. */
  scaleTo?: number;
  disabled?: boolean;
  children?: ReactNode | ((state: { focused: boolean }) => ReactNode);
};

/** What the remote reaches and presses, where it isn't in a list. Its focus shows by a ring and by its size. */
export function FocusPressable({
  autoFocus,
  ring = true,
  radius = theme.radius.md,
  scaleTo = theme.focus.scale,
  disabled = false,
  style,
  onFocus,
  onBlur,
  children,
  ...rest
}: FocusPressableProps) {
  const [focused, setFocused] = useState(false);
  // The border keeps its width and only changes colour, so the content doesn't shift when the ring
  // appears.
  const borderColor = focused && ring ? theme.colors.focusRing : 'transparent';
  return (
    <SpringView
      scale={focused ? scaleTo : 1}
      style={[
        { borderWidth: theme.focus.ringWidth, borderRadius: radius + theme.focus.ringWidth, borderColor },
        style,
      ]}
    >
      <FocusView
        {...rest}
        focusable={!disabled}
        hasTVPreferredFocus={autoFocus}
        style={{ borderRadius: radius }}
        onFocus={(from) => {
          // Own state is set before the caller's handler runs. Both handlers are taken out of the
          // rest props, so they must be called here.
          setFocused(true);
          onFocus?.(from);
        }}
        onBlur={() => {
          setFocused(false);
          onBlur?.();
        }}
      >
        {typeof children === 'function' ? children({ focused }) : children}
      </FocusView>
    </SpringView>
  );
}
