import type { TextStyle } from 'react-native';
import type { SubtitleStyle } from '@/api/contracts/userData';

const FONT_SIZES = { small: 18, medium: 24, large: 30 };

/** How the user wants subtitles to look. `scale` is for smaller pictures. */
export function captionStyle(style: SubtitleStyle | null | undefined, scale = 1): TextStyle {
  const fontSize = FONT_SIZES[style?.size ?? 'medium'] * scale;
  return {
    fontSize,
    lineHeight: fontSize * 1.35,
    ...(style?.color && { color: style.color }),
    ...(style?.background === 'dark' && { backgroundColor: 'rgba(0,0,0,0.8)' }),
  };
}
