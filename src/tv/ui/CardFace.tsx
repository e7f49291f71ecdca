/*
 * Draws one card from its data and a focused flag, without any state of its own. The art lies on
 * top with its badge, rating, mark, strip and progress placed over it, and the caption follows
 * below. In focus the art gets a ring that is open at the bottom, and the caption takes the ring's
 * colour and closes the frame. The shape decides the measures, and the focus decides whether a
 * tall card still has room for its subtitle.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { Card } from '@/data/cards';
import { cardArtUrl, GRID_ART_WIDTH, LANDSCAPE_ART_WIDTH } from '@/data/images/images';
import { ratingText } from '@/data/numberText';
import { Artwork } from '@/drawings/Artwork';
import { BrandMark } from '@/drawings/BrandMark';
import { MarqueeText } from '@/native/MarqueeText';
import { StarIcon } from './icons';
import { landscapeArt, posterArt, text, theme, tvMetrics } from './theme';

/**
 * The id is left out, since nothing in the face depends on which card it is.
 */
export type CardFaceProps = Omit<Card, 'id'> & {
  focused: boolean;
  /** In a corner, like a check on what was watched. */
  mark?: ReactNode;
};

const { ringWidth } = theme.focus;

/** What every card of the TV looks like, in its focus and out of it: art and caption become one framed unit. */
export function CardFace(props: CardFaceProps) {
  // The image fields aren't picked out here; they reach Art with the whole props.
  const { shape, focused, title, subtitle, badge, rating, overlayLeft, overlayRight, progressPercent, mark } =
    props;
  // Whatever isn't landscape, logos included, takes the measures of a poster.
  const isWide = shape === 'landscape';
  const art = isWide ? landscapeArt : posterArt;
  // One of the two texts is enough. The left one stretches even when it is empty, which keeps the
  // right one at its edge.
  const hasStrip = !!(overlayLeft || overlayRight);
  // A strip replaces the subtitle at all times. Without a strip, a landscape card keeps its
  // subtitle, but a poster gives it up in focus, and its caption shrinks from 38 to at most 26.
  const showsSubtitle = !!subtitle && !hasStrip && (isWide || !focused);
  // Later children lie over earlier ones: the progress covers the lower edge of the strip, and the
  // ring covers them both. Progress of 0 or none draws no track, and 130 is cut to 100% so that
  // the bar ends with the art.
  return (
    <View style={{ width: art.width }}>
      <View style={[styles.art, art, focused && styles.squareBelow]}>
        <Art {...props} />
        {badge && <Text style={[styles.badge, styles.figures]}>{badge}</Text>}
        {!!rating && rating > 0 && <Rating rating={rating} />}
        {mark && <View style={styles.mark}>{mark}</View>}
        {hasStrip && (
          <View style={styles.strip}>
            <Text numberOfLines={1} style={[styles.stripText, { flex: 1 }]}>
              {overlayLeft}
            </Text>
            <Text style={[styles.stripText, styles.figures]}>{overlayRight}</Text>
          </View>
        )}
        {!!progressPercent && progressPercent > 0 && (
          <View style={styles.track}>
            <View style={[styles.progress, { width: `${Math.min(100, progressPercent)}%` }]} />
          </View>
        )}
        {focused && <View style={[styles.ring, styles.squareBelow]} />}
      </View>
      <View
        style={[
          styles.caption,
          isWide ? styles.wideCaption : subtitle ? styles.tallCaption : styles.tightCaption,
          focused && styles.focusedCaption,
          focused && !showsSubtitle && styles.oneLine,
        ]}
      >
        <MarqueeText text={title} active={focused} style={[styles.title, focused && styles.focusedTitle]} />
        {showsSubtitle && (
          <Text numberOfLines={1} style={[styles.subtitle, focused && styles.focusedSubtitle]}>
            {subtitle}
          </Text>
        )}
      </View>
    </View>
  );
}

function Rating({ rating }: { rating: number }) {
  const { t } = useTranslation();
  // The order of the two styles matters: the second undoes the badge's left edge with 'auto' and
  // puts it on the right. Without that, both edges would hold and stretch it across the art.
  return (
    <View style={[styles.badge, styles.rating]}>
      <StarIcon size={10} color={theme.colors.accent} />
      <Text style={styles.figures}>{ratingText(rating, t)}</Text>
    </View>
  );
}

/**
 * A card of another shape can ask for the logo's treatment through isLogo, and a logo can decline
 * it; the shape is only the default. The width of the requested picture follows the shape alone.
 */
const Art = ({ shape, imageUrl, isLogo = shape === 'logo' }: CardFaceProps) => (
  <Artwork
    url={cardArtUrl(imageUrl, shape === 'landscape' ? LANDSCAPE_ART_WIDTH : GRID_ART_WIDTH)}
    fit={isLogo ? 'contain' : 'cover'}
    style={isLogo ? LOGO_INSET : undefined}
    instead={
      <View style={styles.missing}>
        <BrandMark size={30} />
      </View>
    }
  />
);

/**
 * 18 and 64 and again 18 make 100, so the logo stands in the middle with an even margin.
 */
const LOGO_INSET = { top: '18%', left: '18%', width: '64%', height: '64%' };

const { colors, radius } = theme;

/**
 * The caption heights are fixed so that the cards of a row line up. The tall one adds up from its
 * parts: 4 of padding, 17 for the title, 2 of margin and 15 for the subtitle make 38. Changing a
 * line height means changing it too.
 */
const styles = StyleSheet.create({
  art: { borderRadius: radius.md, backgroundColor: colors.surfaceRaised, overflow: 'hidden' },
  /** Over the art: beside it, the background would shine through between the two. */
  ring: {
    ...StyleSheet.absoluteFill,
    borderRadius: radius.md,
    borderWidth: ringWidth,
    borderBottomWidth: 0,
    borderColor: colors.focusRing,
  },
  squareBelow: { borderBottomLeftRadius: 0, borderBottomRightRadius: 0 },
  missing: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    opacity: 0.9,
  },
  figures: text.figures,
  badge: {
    position: 'absolute',
    top: 8,
    left: 8,
    paddingHorizontal: 5,
    paddingVertical: 1,
    borderRadius: radius.sm,
    backgroundColor: colors.bgOverlay,
    letterSpacing: 0.5,
    overflow: 'hidden',
  },
  mark: {
    position: 'absolute',
    top: 6,
    right: 6,
    padding: 3,
    borderRadius: radius.pill,
    backgroundColor: colors.bgOverlay,
  },
  rating: { left: 'auto', right: 8, flexDirection: 'row', alignItems: 'center', gap: 3 },
  strip: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    flexDirection: 'row',
    alignItems: 'flex-end',
    gap: 8,
    paddingTop: 10,
    paddingBottom: 5,
    paddingHorizontal: 8,
    backgroundColor: 'rgba(0,0,0,0.55)',
  },
  stripText: { ...text.caption, color: colors.textPrimary, fontWeight: '600' },
  track: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    height: 3,
    backgroundColor: 'rgba(255,255,255,0.18)',
  },
  progress: { height: 3, backgroundColor: colors.accent },
  caption: { paddingHorizontal: 4, overflow: 'hidden' },
  tightCaption: { height: 20 },
  tallCaption: { height: 38, paddingTop: 4 },
  wideCaption: { height: tvMetrics.landscape.labelHeight, paddingTop: 3 },
  focusedCaption: {
    backgroundColor: colors.focusRing,
    borderBottomLeftRadius: radius.md,
    borderBottomRightRadius: radius.md,
    // No gap below the art, wherever the two fall between the pixels of the screen.
    boxShadow: `0 -1px ${colors.focusRing}`,
  },
  oneLine: { maxHeight: 26 },
  title: { ...text.small, fontWeight: '600', lineHeight: 17 },
  focusedTitle: { color: colors.focusInk, fontWeight: '700' },
  subtitle: { ...text.caption, lineHeight: 15, marginTop: 2 },
  focusedSubtitle: { color: colors.focusInk, opacity: 0.75 },
});
