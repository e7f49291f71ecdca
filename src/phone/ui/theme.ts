import type { TextStyle } from 'react-native';
import { theme } from '@/app/theme';

const { colors, fonts } = theme;

export { theme };

/** What texts look like on a phone, by what they are. */
export const text = {
  page: { color: colors.textPrimary, fontFamily: fonts.display, fontSize: 26, fontWeight: '800' },
  strong: { color: colors.textPrimary, fontFamily: fonts.body, fontSize: 16, fontWeight: '700' },
  body: { color: colors.textPrimary, fontFamily: fonts.body, fontSize: 16, lineHeight: 22 },
  small: { color: colors.textSecondary, fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
  error: { color: colors.danger, fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
  kicker: {
    color: colors.textSecondary,
    fontFamily: fonts.body,
    fontSize: 13,
    fontWeight: '700',
    letterSpacing: 0.8,
    textTransform: 'uppercase',
  },
} satisfies Record<string, TextStyle>;
