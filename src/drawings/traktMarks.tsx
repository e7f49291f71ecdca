/*
 * Two vector marks that share one purple: a rounded tile with white lines, and a double check
 * without a ground. Both have a square viewBox, so one size serves for width and height.
 */
import { Path, Rect, Svg } from '@/native/Svg';

export const TRAKT_PURPLE = '#9F42C6';

/**
 * Svg sets its fill to none, so the white path stays an outline.
 */
export const TraktLogo = ({ size = 24 }: { size?: number }) => (
  <Svg width={size} height={size} viewBox="0 0 48 48">
    <Rect width="48" height="48" rx="11.26" fill={TRAKT_PURPLE} />
    <Path
      d="M43.4 17.5V35a8.4 8.4 0 0 1-8.4 8.4H13A8.4 8.4 0 0 1 4.6 35V13A8.4 8.4 0 0 1 13 4.6h19M14 22l9.5 9.5L48 7M17.5 17.5l6 6L44 3M10.5 25.5 23.5 38.5 48 14M15 10.5l4.5 4.5M20.5 10.5l3 3"
      stroke="#FFFFFF"
      strokeWidth="2.1"
    />
  </Svg>
);

/** A double check mark: watched, and Trakt knows. */
export const TraktWatchedMark = ({ size = 24 }: { size?: number }) => (
  <Svg width={size} height={size} viewBox="0 0 24 24" strokeLinecap="round" strokeLinejoin="round">
    <Path
      d="M1.4 12.6l5.8 5.9L18.6 6.6M8.6 12.6l1.3 1.3M11.8 18.5 22.6 7.2"
      stroke={TRAKT_PURPLE}
      strokeWidth="2.6"
    />
  </Svg>
);
