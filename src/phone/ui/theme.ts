import type { TextStyle } from 'react-native';
import { theme as baseTheme } from '@/app/theme';

/** What all of the phone's pages are drawn with. Sizes are px. */
export const colors = {
  ...baseTheme.colors,
  bg: '#000000',
  surface: '#101012',
  surfaceRaised: '#1A1A1D',
  textPrimary: '#F5F5F7',
  textSecondary: '#9A9AA2',
  bgOverlay: 'rgba(0,0,0,0.85)',
  outline: 'rgba(255,255,255,0.12)',
};

export const space = baseTheme.spacing;
export const mtype = { hero: 26, title: 21, section: 17, body: 15, sub: 13, caption: 11 };
export const mradius = { sm: 6, md: 10, lg: 14, pill: 999 };
export const { fonts } = baseTheme;

/** Nothing that a finger has to hit is smaller. */
export const TOUCH = 44;

/** Arabic letters reach further down than a line that is as high as Latin ones need, and clamped texts end there. */
const roomBelow = (fontSize: number) => {
  const room = Math.ceil(0.15 * fontSize);
  return { paddingBottom: room, marginBottom: -room };
};

/**
 * What texts look like by what they are. Where one differs, it says only in what. Names in Arabic begin where
 * all others do, since the pages aren't mirrored.
 */
export const text = {
  page: {
    ...roomBelow(mtype.hero),
    color: colors.textPrimary,
    fontFamily: fonts.display,
    fontSize: mtype.hero,
    fontWeight: '800',
    textAlign: 'left',
  },
  title: {
    ...roomBelow(mtype.title),
    color: colors.textPrimary,
    fontFamily: fonts.display,
    fontSize: mtype.title,
    fontWeight: '800',
    textAlign: 'left',
  },
  section: {
    ...roomBelow(mtype.section),
    color: colors.textPrimary,
    fontFamily: fonts.display,
    fontSize: mtype.section,
    fontWeight: '700',
    letterSpacing: -0.2,
    textAlign: 'left',
  },
  strong: {
    ...roomBelow(mtype.body),
    color: colors.textPrimary,
    fontFamily: fonts.body,
    fontSize: mtype.body,
    fontWeight: '700',
    textAlign: 'left',
  },
  body: {
    ...roomBelow(mtype.body),
    color: colors.textPrimary,
    fontFamily: fonts.body,
    fontSize: mtype.body,
    lineHeight: 21,
    textAlign: 'left',
  },
  label: {
    ...roomBelow(mtype.sub),
    color: colors.textPrimary,
    fontFamily: fonts.body,
    fontSize: mtype.sub,
    fontWeight: '600',
    textAlign: 'left',
  },
  small: {
    ...roomBelow(mtype.sub),
    color: colors.textSecondary,
    fontFamily: fonts.body,
    fontSize: mtype.sub,
    lineHeight: 18,
    textAlign: 'left',
  },
  error: {
    ...roomBelow(mtype.sub),
    color: colors.danger,
    fontFamily: fonts.body,
    fontSize: mtype.sub,
    lineHeight: 18,
    textAlign: 'left',
  },
  caption: {
    color: colors.textSecondary,
    fontFamily: fonts.body,
    fontSize: mtype.caption,
    textAlign: 'left',
  },
  kicker: {
    color: colors.textSecondary,
    fontFamily: fonts.body,
    fontSize: mtype.caption,
    fontWeight: '700',
    letterSpacing: 0.8,
    textTransform: 'uppercase',
    textAlign: 'left',
  },
  figures: {
    color: colors.textPrimary,
    fontFamily: fonts.mono,
    fontSize: mtype.caption,
    fontWeight: '700',
    textAlign: 'left',
  },
} satisfies Record<string, TextStyle>;
