import type { TextStyle } from 'react-native';
import type { SubtitleStyle } from '@/api/contracts/userData';

const FONT_SIZES = { small: 18, medium: 24, large: 30 };

/** How the user wants subtitles to look. */
export const captionStyle = (style: SubtitleStyle | null | undefined): TextStyle =>
  style
    ? {
        fontSize: FONT_SIZES[style.size],
        lineHeight: FONT_SIZES[style.size] * 1.35,
        color: style.color || undefined,
        backgroundColor: style.background === 'dark' ? 'rgba(0,0,0,0.8)' : undefined,
      }
    : {};
