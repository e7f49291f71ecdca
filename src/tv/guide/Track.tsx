import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { transition } from '@/native/motion';
import { useGuide } from './guideState';

/** Part of the timeline, seen through its window. When the time moves, nothing in it is drawn again. */
export function Track({ children }: { children: ReactNode }) {
  const { offset, glides } = useGuide(({ timeline }) => timeline);
  return (
    <View style={styles.window}>
      <View style={[styles.track, glides && GLIDING, { transform: [{ translateX: -offset }] }]}>
        {children}
      </View>
    </View>
  );
}

/** Everything that moves with the time moves alike. */
export const GLIDING = transition('transform', 180, 'cubic-bezier(0.33, 1, 0.68, 1)');

const styles = StyleSheet.create({
  window: { flex: 1, alignSelf: 'stretch', overflow: 'hidden' },
  track: { position: 'absolute', left: 0, top: 0, bottom: 0 },
});
