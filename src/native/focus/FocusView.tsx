import { useContext, useEffect, useLayoutEffect, useState } from 'react';
import { View } from 'react-native';
import type { TargetNode } from './focusEngine';
import { GuideContext } from './GuideContext';
import { focusEngine, settleSoon, shownOrHidden } from './screenFocus';
import { scrollIntoSight, scrollThrough } from './scrollIntoSight';
import type { FocusViewProps } from './types';
import { useKeptHandle } from './useKeptHandle';

/** A view that the remote's arrows can reach. Taps and clicks work as well. */
export function FocusView(props: FocusViewProps) {
  const { hasTVPreferredFocus = false, style, testID, accessibilityLabel, children } = props;
  const parent = useContext(GuideContext);
  const [target] = useState(() => createTarget(parent));
  const [handle] = useState(() => ({ focus: () => focusEngine.request(target) }));
  useKeptHandle(props.ref, handle);

  useLayoutEffect(() => {
    target.props = props;
  });

  // Plain effects: those of the layout run again whenever a frozen page comes back, and a page that
  // comes back must find its targets and its handles as it left them.
  useEffect(() => {
    focusEngine.addTarget(target);
    shownOrHidden.observe(target.element!);
    target.props.onHostHandle?.(target.handle);
    settleSoon();
    return () => {
      focusEngine.removeTarget(target);
      shownOrHidden.unobserve(target.element!);
      target.props.onHostHandle?.(null);
      settleSoon();
    };
  }, [target]);

  useEffect(() => {
    if (hasTVPreferredFocus) focusEngine.prefer(target);
  }, [target, hasTVPreferredFocus]);

  return (
    <View
      ref={(view) => {
        // A frozen page lets go of its views, yet they stay.
        if (view) target.element = view as unknown as HTMLElement;
      }}
      {...onClick(() => {
        focusEngine.request(target);
        if (target.props.focusable !== false) target.props.onPress?.();
      })}
      style={style}
      testID={testID}
      aria-label={accessibilityLabel}
    >
      {children}
    </View>
  );
}

/** Known to the browser's view only. */
const onClick = (press: () => void) => ({ onClick: press });

type ScreenTarget = TargetNode & { element: HTMLElement | null };

let lastHandle = 0;

function createTarget(parent: TargetNode['parent']): ScreenTarget {
  const target: ScreenTarget = {
    handle: ++lastHandle,
    parent,
    props: {},
    element: null,
    measure: () => {
      const { element } = target;
      return element?.isConnected && element.checkVisibility({ visibilityProperty: true })
        ? element.getBoundingClientRect()
        : null;
    },
    isGone: () => target.element?.isConnected === false,
    scrollThrough: (direction) => !!target.element && scrollThrough(target.element, direction),
    mark: (isFocused) => {
      const { element } = target;
      element?.toggleAttribute('data-focused', isFocused);
      if (element && isFocused) scrollIntoSight(element);
    },
  };
  return target;
}
