/*
 * Draws the brand's mark in the theme's accent colour: an outlined box, a triangle and a bar
 * below.
 */
import { theme } from '@/app/theme';
import { Path, Rect, Svg } from '@/native/Svg';

/**
 * Height over width of the viewBox below, so both change together: a size of 44 is about 38.1
 * high.
 */
const MARK_RATIO = 130.9 / 151.1;

/** Stands in for art and logos that are missing. */
export function BrandMark({ size = 44 }: { size?: number }) {
  const { accent } = theme.colors;
  return (
    <Svg width={size} height={size * MARK_RATIO} viewBox="0 0 151.1 130.9">
      <Rect x="6.3" y="6.3" width="138.6" height="100" rx="15.5" stroke={accent} strokeWidth="10.5" />
      <Path
        fill={accent}
        d="M65 42c0-6.5 5.5-9.5 11-6.3l23 13.6c5.2 3.1 5.2 10.9 0 14L76 77c-5.5 3.2-11 .2-11-6.3Z"
      />
      <Rect x="46.5" y="121" width="58.2" height="7.9" rx="4" fill={accent} />
    </Svg>
  );
}
