import { useLayoutEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import type { BrowserVideoEngine } from './videoEngine';

/** Shows the picture of what an engine plays. Fills its parent. */
export function VideoView({ engine }: { engine: BrowserVideoEngine }) {
  const place = useRef<View>(null);
  useLayoutEffect(() => {
    (place.current as unknown as HTMLElement).append(engine.element);
  }, [engine]);
  return <View ref={place} style={styles.picture} />;
}

const styles = StyleSheet.create({
  picture: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
});
