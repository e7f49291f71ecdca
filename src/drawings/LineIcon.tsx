/*
 * Wraps shapes in a square SVG whose stroke colour, width and round ends they inherit, so a child
 * needs only its path unless it overrides them.
 */
import type { ReactNode } from 'react';
import { Svg } from '@/native/Svg';

export type IconProps = { size?: number; color: string };

type LineIconProps = IconProps & { weight?: number; children: ReactNode };

/** Strokes on a square of 24 units. */
export const LineIcon = ({ size = 24, color, weight = 1.8, children }: LineIconProps) => (
  <Svg
    width={size}
    height={size}
    viewBox="0 0 24 24"
    stroke={color}
    strokeWidth={weight}
    strokeLinecap="round"
    strokeLinejoin="round"
  >
    {children}
  </Svg>
);
