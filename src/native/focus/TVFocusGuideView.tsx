/*
 * Keeps a guide node registered with the focus engine while its component is mounted, and hands it
 * down by context as the parent of what is inside.
 */
import { useContext, useEffect, useLayoutEffect, useState } from 'react';
import { View } from 'react-native';
import type { GuideNode } from './focusEngine';
import { GuideContext } from './GuideContext';
import { focusEngine, settleSoon } from './screenFocus';
import type { FocusGuideProps } from './types';
import { useKeptHandle } from './useKeptHandle';

/** Groups focusable views: it can remember which of them had the focus, and keep the focus in. */
export function TVFocusGuideView(props: FocusGuideProps) {
  const guide = useGuide(props);
  const [handle] = useState(() => ({ requestTVFocus: () => focusEngine.request(guide) }));
  useKeptHandle(props.ref, handle);
  return (
    <GuideContext value={guide}>
      <View style={props.style}>{props.children}</View>
    </GuideContext>
  );
}

export function useGuide(props: FocusGuideProps, close?: () => void): GuideNode {
  const parent = useContext(GuideContext);
  // Made once, since engine and children know it by identity; its parent stays that of the first
  // render.
  const [guide] = useState<GuideNode>(() => ({ parent, props, close }));
  // Refreshed after each render, so the engine reads current props from the same node.
  useLayoutEffect(() => {
    guide.props = props;
    guide.close = close;
  });
  useEffect(() => {
    focusEngine.addGuide(guide);
    settleSoon();
    return () => {
      focusEngine.removeGuide(guide);
      settleSoon();
    };
  }, [guide]);
  return guide;
}
