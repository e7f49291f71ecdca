/*
 * Draws a glowing dot in the live colour; a radius of half `size` makes the square a circle.
 */
import { View } from 'react-native';
import { colors } from '@/phone/ui/theme';

export const LiveDot = ({ size }: { size: number }) => (
  <View
    style={{
      width: size,
      height: size,
      borderRadius: size / 2,
      backgroundColor: colors.live,
      boxShadow: '0 0 5px rgba(232,72,74,0.8)',
    }}
  />
);
