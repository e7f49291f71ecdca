import { theme } from '@/app/theme';
import { Path, Svg } from '@/native/Svg';
import type { IconProps } from './LineIcon';

/** Marks what is over and can still be watched. */
export const ReplayGlyph = ({ size, color }: IconProps) => (
  <Svg width={size} height={size} viewBox="0 0 24 24">
    <Path
      d="M22 12a10 10 0 1 1-20 0 10 10 0 1 1 20 0Z"
      stroke={color}
      strokeWidth={1.8}
      strokeDasharray="3 3"
    />
    <Path d="M9.6 7.8v8.4L17 12Z" fill={theme.colors.live} />
  </Svg>
);
