/*
 * Draws one card: the artwork with its badge, rating and progress bar on it, and the texts with
 * it. An upright card has its title below the picture, a wide one has it on the picture over a
 * dark fade. A list asks `cardHeight` for the size before a card is drawn, so that sum and the
 * styles at the end are built from the same constants and `artHeight`. Whoever changes a margin or
 * line height in one has to keep the other in step.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { ratingText } from '@/data/numberText';
import { LongText } from '@/native/LongText';
import { linearGradient } from '@/native/motion';
import { Touchable } from '@/native/touch/Touchable';
import { StarIcon } from './icons';
import { Poster } from './Poster';
import { colors, mradius, space, text } from './theme';

type PosterCardProps = {
  /** Upright, or as wide as a frame of a film. */
  variant?: 'poster' | 'landscape';
  width: number;
  title: string;
  /** Of an upright one. */
  titleLines?: number;
  subtitle?: string | null;
  /**
   * Without a picture `Poster` shows the title in its place, but only on an upright card: a wide
   * one already has the title on the art and passes an empty label.
   */
  posterUrl: string | null | undefined;
  thumbhash?: string | null;
  badge?: string | null;
  /**
   * Null, 0 and less draw no star. While there is a rating, the badge is held to 60% of the width
   * so that both fit on one line.
   */
  rating?: number | null;
  /**
   * From 0 to 100. More is drawn as 100, and null, 0 or less leave out the track too.
   */
  progressPercent?: number | null;
  onPress: () => void;
};

/**
 * An upright card 120 wide with one title line takes 180 + 6 + 18 + 16 = 220. The subtitle's 16
 * are counted even when a card has none, so cards in a row stay equally high.
 */
const TITLE_GAP = 6;
const TITLE_LINE = 18;
const SUBTITLE_HEIGHT = 16;

/** What a card takes up, for the list that it stands in. */
export const cardHeight = (width: number, variant: 'poster' | 'landscape' = 'poster', titleLines = 1) =>
  artHeight(width, variant) +
  (variant === 'poster' ? TITLE_GAP + titleLines * TITLE_LINE : 0) +
  SUBTITLE_HEIGHT;

/**
 * Upright is 2:3, wide is 16:9, in whole px: 118 gives 177 upright, 240 gives 135 wide.
 * `cardHeight` above refers to this constant, which works because it is not called until this
 * module has loaded.
 */
const artHeight = (width: number, variant: 'poster' | 'landscape') =>
  Math.round(width * (variant === 'landscape' ? 9 / 16 : 1.5));

export function PosterCard(props: PosterCardProps) {
  // These defaults stand in for undefined only. A null comes through as null, which is why the
  // conditions below test with `!!`; that also keeps a 0 or an empty string from ending up as bare
  // text in a `View`.
  const {
    variant = 'poster',
    width,
    title,
    titleLines = 1,
    subtitle,
    badge,
    rating = 0,
    progressPercent = 0,
    onPress,
  } = props;
  const isWide = variant === 'landscape';
  return (
    <Touchable label={title} pressedOpacity={0.72} onPress={onPress} style={{ width }}>
      <View style={[styles.art, { height: artHeight(width, variant) }]}>
        <Poster
          url={props.posterUrl}
          label={isWide ? '' : title}
          artWidth={2 * width}
          thumbhash={props.thumbhash}
        />
        {!!badge && (
          <Text numberOfLines={1} style={[styles.badge, !!rating && styles.besideRating]}>
            {badge}
          </Text>
        )}
        {!!rating && rating > 0 && <Rating rating={rating} />}
        {isWide && (
          <View style={styles.scrim}>
            <Text numberOfLines={1} style={styles.wideTitle}>
              {title}
            </Text>
          </View>
        )}
        {!!progressPercent && progressPercent > 0 && (
          <View style={styles.track}>
            <View style={[styles.progress, { width: `${Math.min(100, progressPercent)}%` }]} />
          </View>
        )}
      </View>
      {!isWide && (
        <LongText lines={titleLines} style={styles.title}>
          {title}
        </LongText>
      )}
      {!!subtitle && (
        <Text numberOfLines={1} style={styles.subtitle}>
          {subtitle}
        </Text>
      )}
    </Touchable>
  );
}

/**
 * A component of its own, so that a card without a rating does not call the translation hook.
 */
function Rating({ rating }: { rating: number }) {
  const { t } = useTranslation();
  return (
    <View style={styles.rating}>
      <StarIcon filled size={10} color={colors.accent} />
      <Text style={styles.ratingText}>{ratingText(rating, t)}</Text>
    </View>
  );
}

/**
 * Shared by badge and rating, which each add their own side. `as const` keeps `position` the
 * literal that the style type asks for.
 */
const corner = { position: 'absolute', top: 6, borderRadius: mradius.sm, paddingHorizontal: 5 } as const;

/**
 * `art` clips what lies on it to its round corners. The subtitle's margin of 1 and line of 15 make
 * up SUBTITLE_HEIGHT, and the padding under the wide title keeps it clear of the 4 px track.
 */
const styles = StyleSheet.create({
  art: { borderRadius: mradius.md, backgroundColor: colors.surface, overflow: 'hidden' },
  badge: {
    ...text.caption,
    ...corner,
    left: 6,
    maxWidth: '88%',
    paddingVertical: 1,
    color: colors.accent,
    fontWeight: '700',
    backgroundColor: colors.bgOverlay,
    overflow: 'hidden',
  },
  besideRating: { maxWidth: '60%' },
  rating: {
    ...corner,
    right: 6,
    flexDirection: 'row',
    alignItems: 'center',
    paddingVertical: 2,
    backgroundColor: colors.scrim,
  },
  ratingText: { ...text.figures, marginLeft: 3, fontSize: 10 },
  scrim: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    left: 0,
    height: '55%',
    justifyContent: 'flex-end',
    paddingHorizontal: space.sm,
    paddingBottom: 11,
    ...linearGradient('0deg, rgba(0,0,0,0.85), rgba(0,0,0,0)'),
  },
  wideTitle: { ...text.strong, fontFamily: text.section.fontFamily },
  track: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    left: 0,
    height: 4,
    backgroundColor: 'rgba(255,255,255,0.18)',
  },
  progress: { height: 4, backgroundColor: colors.accent },
  title: { ...text.label, marginTop: TITLE_GAP, lineHeight: TITLE_LINE },
  subtitle: { ...text.caption, marginTop: 1, lineHeight: SUBTITLE_HEIGHT - 1 },
});
