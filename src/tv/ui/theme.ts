import type { TextStyle } from 'react-native';
import { theme as baseTheme } from '@/app/theme';
import { screenSize } from '@/native/screenSize';

/** On a TV the focus is white: a white ring, or a white fill with dark ink. Sizes are px. */
export const theme = {
  ...baseTheme,
  colors: {
    ...baseTheme.colors,
    bg: '#000000',
    surface: '#131316',
    surfaceRaised: '#1E1E22',
    textPrimary: '#F5F5F7',
    textSecondary: '#9A9AA2',
    outline: 'rgba(255,255,255,0.14)',
    bgOverlay: 'rgba(0,0,0,0.85)',
    focusRing: '#FFFFFF',
    focusInk: '#111113',
    control: 'rgba(255,255,255,0.10)',
  },
  /** Whole, since browsers round a border down. */
  focus: { ...baseTheme.focus, cardScale: 1.08, ringWidth: 3 },
};

export const tvType = { hero: 32, detailTitle: 24, page: 22, section: 16, body: 15, small: 13, caption: 12 };

const { colors, fonts } = theme;

/**
 * What texts look like by what they are. Where one differs, it says only in what. Names in Arabic begin where
 * all others do, since the pages aren't mirrored.
 */
export const text = {
  hero: {
    color: colors.textPrimary,
    fontFamily: fonts.display,
    fontSize: tvType.hero,
    fontWeight: '800',
    letterSpacing: -0.6,
    lineHeight: 40,
    textAlign: 'left',
  },
  detailTitle: {
    color: colors.textPrimary,
    fontFamily: fonts.display,
    fontSize: tvType.detailTitle,
    fontWeight: '800',
    letterSpacing: -0.4,
    textAlign: 'left',
  },
  page: {
    color: colors.textPrimary,
    fontFamily: fonts.display,
    fontSize: tvType.page,
    fontWeight: '800',
    textAlign: 'left',
  },
  section: {
    color: colors.textPrimary,
    fontFamily: fonts.display,
    fontSize: tvType.section,
    fontWeight: '800',
    letterSpacing: -0.3,
    textAlign: 'left',
  },
  heading: {
    color: colors.textPrimary,
    fontFamily: fonts.body,
    fontSize: tvType.section,
    fontWeight: '700',
    textAlign: 'left',
  },
  strong: {
    color: colors.textPrimary,
    fontFamily: fonts.body,
    fontSize: tvType.body,
    fontWeight: '700',
    textAlign: 'left',
  },
  body: { color: colors.textPrimary, fontFamily: fonts.body, fontSize: tvType.body, textAlign: 'left' },
  paragraph: {
    color: colors.textSecondary,
    fontFamily: fonts.body,
    fontSize: tvType.body,
    lineHeight: 21,
    textAlign: 'left',
  },
  small: { color: colors.textSecondary, fontFamily: fonts.body, fontSize: tvType.small, textAlign: 'left' },
  caption: {
    color: colors.textSecondary,
    fontFamily: fonts.body,
    fontSize: tvType.caption,
    textAlign: 'left',
  },
  /** For texts of ours. Names keep their own case: Turkish capitals would make "NORVİA" of Norvia. */
  kicker: {
    color: colors.textSecondary,
    fontFamily: fonts.body,
    fontSize: tvType.caption,
    fontWeight: '700',
    letterSpacing: 0.8,
    textTransform: 'uppercase',
    textAlign: 'left',
  },
  figures: {
    color: colors.textPrimary,
    fontFamily: fonts.mono,
    fontSize: tvType.caption,
    fontWeight: '700',
    textAlign: 'left',
  },
} satisfies Record<string, TextStyle>;

const poster = { width: 108, height: 162, gap: 10, labelHeight: 26 };

export const tvMetrics = {
  navCollapsedWidth: 60,
  navExpandedWidth: 216,
  /** Where pages begin, clear of the closed side rail. */
  contentLeft: 84,
  poster,
  landscape: { width: 184, height: 104, gap: theme.spacing.md, labelHeight: 40 },
  categoryRowHeight: 40,
  channelRowHeight: 48,
  categoryPaneWidth: 200,
  heroHeight: 310,
  /** Televisions may cut off this much. */
  overscanX: 48,
  overscanY: 27,
  screen: { width: screenSize.width || 960, height: screenSize.height || 540 },
};

/** For a list below a caption: as many whole rows as the screen has room for, so that no name is cut in two. */
export const listHeight = (rowHeight: number) => {
  const caption = 32;
  const room = tvMetrics.screen.height - 2 * tvMetrics.overscanY - caption;
  return room - (room % rowHeight);
};

/** The picture of a card within its ring. */
const artOf = (card: { width: number }, ratio: number) => {
  const width = card.width - 2 * theme.focus.ringWidth;
  return { width, height: width / ratio };
};
export const posterArt = artOf(tvMetrics.poster, 2 / 3);
export const landscapeArt = artOf(tvMetrics.landscape, 16 / 9);

export const contentWidth = tvMetrics.screen.width - tvMetrics.contentLeft - tvMetrics.overscanX;
export const posterColumns = Math.max(3, Math.floor(contentWidth / (poster.width + poster.gap)));
