import { useContext, useEffect, useLayoutEffect, useState } from 'react';
import { View } from 'react-native';
import type { TargetNode } from './engine';
import { GuideContext } from './GuideContext';
import { elements, focusEngine, settleSoon } from './screenFocus';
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
    target.props.onHostHandle?.(target.handle);
    settleSoon();
    return () => {
      focusEngine.removeTarget(target);
      target.props.onHostHandle?.(null);
      settleSoon();
    };
  }, [target]);

  useEffect(() => {
    if (hasTVPreferredFocus) focusEngine.request(target);
  }, [target, hasTVPreferredFocus]);

  return (
    <View
      ref={(view) => {
        if (view) elements.set(target, view as unknown as HTMLElement);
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

let lastHandle = 0;

function createTarget(parent: TargetNode['parent']): TargetNode {
  const target: TargetNode = {
    handle: ++lastHandle,
    parent,
    props: {},
    measure: () => {
      const element = elements.get(target);
      return element?.isConnected && element.checkVisibility({ visibilityProperty: true })
        ? element.getBoundingClientRect()
        : null;
    },
  };
  return target;
}
