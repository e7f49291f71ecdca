import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { SpringView } from '@/native/focus/SpringView';
import { theme } from './theme';

type CardFrameProps = { focused: boolean; style?: StyleProp<ViewStyle>; children: ReactNode };

/** A box in a list that gets a ring around it and grows a little in its focus. Fills its place. */
export const CardFrame = ({ focused, style, children }: CardFrameProps) => (
  <SpringView scale={focused ? 1.04 : 1} style={[styles.ring, focused && styles.focused]}>
    <View style={[styles.card, style]}>{children}</View>
  </SpringView>
);

const { colors, focus, radius } = theme;

const styles = StyleSheet.create({
  /** Outside the box, which keeps its place on the page. */
  ring: {
    flex: 1,
    margin: -focus.ringWidth,
    borderWidth: focus.ringWidth,
    borderColor: 'transparent',
    borderRadius: radius.lg + focus.ringWidth,
  },
  focused: { borderColor: colors.focusRing },
  card: { flex: 1, overflow: 'hidden', borderRadius: radius.lg, backgroundColor: colors.surface },
});
