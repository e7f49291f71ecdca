import { type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Freeze } from '@/native/Freeze';
import { TVFocusGuideView } from '@/native/focus/TVFocusGuideView';
import type { FocusGuideRef } from '@/native/focus/types';
import { theme } from '@/tv/ui/theme';

type LayerProps = {
  /** Out of sight, it keeps its place. */
  hidden: boolean;
  /** Nothing lies over it. */
  isFront: boolean;
  /** Each new number brings the focus back into it. */
  visits?: number;
  /** Left leads to the menu beside it. */
  hasMenu?: boolean;
  children: ReactNode;
};

/**
 * A page or an overlay over the whole screen. Whenever it comes to the front, the focus goes to where the
 * user left it. Behind something else it sees that once, and is then frozen.
 */
export function Layer({ hidden, isFront, visits = 0, hasMenu = false, children }: LayerProps) {
  const guide = useRef<FocusGuideRef>(null);
  const [isFrozen, setFrozen] = useState(!isFront);
  useLayoutEffect(() => setFrozen(!isFront), [isFront]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a visit is a reason of its own
  useEffect(() => {
    if (isFront) guide.current?.requestTVFocus();
  }, [isFront, visits]);
  return (
    <View style={[StyleSheet.absoluteFill, styles.layer, hidden && styles.hidden]}>
      <TVFocusGuideView
        ref={guide}
        isCovered={!isFront}
        autoFocus
        trapFocusUp
        trapFocusDown
        trapFocusRight
        trapFocusLeft={!hasMenu}
        style={styles.content}
      >
        <Freeze freeze={isFrozen}>{children}</Freeze>
      </TVFocusGuideView>
    </View>
  );
}

const styles = StyleSheet.create({
  layer: { backgroundColor: theme.colors.bg },
  hidden: { display: 'none' },
  content: { flex: 1 },
});
