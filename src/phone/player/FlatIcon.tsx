/*
 * Draws a bare icon as a button as high as a finger needs, and as wide unless told otherwise.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { Touchable } from '@/native/touch/Touchable';
import { TOUCH } from '@/phone/ui/theme';

/**
 * `onPress` and `label` reach Touchable through the rest of the props.
 */
type FlatIconProps = {
  onPress: () => void;
  label: string;
  /** px */
  width?: number;
  children: ReactNode;
};

/** A button over the picture: nothing but its drawing. */
export const FlatIcon = ({ width = TOUCH, children, ...press }: FlatIconProps) => (
  <Touchable {...press} pressedOpacity={0.55} style={[styles.button, { width }]}>
    {children}
  </Touchable>
);

const styles = StyleSheet.create({
  button: { height: TOUCH, alignItems: 'center', justifyContent: 'center' },
});
