/*
 * Turns the user's subtitle settings into a text style, with the defaults in place of settings
 * that are missing.
 */
import type { TextStyle } from 'react-native';
import type { SubtitleStyle } from '@/api/contracts/userData';
import { DEFAULT_SUBTITLE_STYLE } from '@/data/settings/playerSettings';

const FONT_SIZES = { small: 18, medium: 24, large: 30 };

/** How the user wants subtitles to look. `scale` is for smaller pictures. */
export function captionStyle(style: SubtitleStyle | null | undefined, scale = 1): TextStyle {
  const { size, color, background } = style ?? DEFAULT_SUBTITLE_STYLE;
  // The line height follows the scaled size: large at 0.5 gives 15, with lines of 20.25.
  const fontSize = FONT_SIZES[size] * scale;
  return {
    fontSize,
    lineHeight: fontSize * 1.35,
    color,
    ...(background === 'dark' && { backgroundColor: 'rgba(0,0,0,0.8)' }),
  };
}
