import { brand } from '@/brand';

/** For what the typefaces don't draw: Russian, Arabic, flags, emoji, other scripts. */
const REST = 'Golos Text, IBM Plex Sans Arabic, Flags, Noto Emoji, sans-serif';

export const fonts = {
  display: `Schibsted Grotesk, ${REST}`,
  body: `Schibsted Grotesk, ${REST}`,
  mono: `Spline Sans Mono, ${REST}`,
};

/** The tokens that the TV theme and the phone theme build on. Sizes are px. */
export const theme = {
  colors: {
    ...brand.colors,
    focusRing: brand.colors.accent,
    bgOverlay: 'rgba(11,14,20,0.82)',
    outline: 'rgba(154,163,178,0.18)',
    accentSoft: 'rgba(232,180,74,0.14)',
    scrim: 'rgba(0,0,0,0.6)',
  },
  fonts,
  spacing: { xs: 4, sm: 8, md: 16, lg: 24, xl: 32, xxl: 48, overscan: 48 },
  radius: { sm: 6, md: 10, lg: 16, pill: 999 },
  font: { hero: 40, title: 28, body: 18, caption: 14 },
  focus: { scale: 1.06, durationMs: 150 },
};
