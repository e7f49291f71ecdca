/*
 * Draws the top block of a title's page: the poster on the left, and beside it the title with its
 * mark, the original title, the line of facts and the genres. It keeps no state and asks for
 * nothing, so it can be drawn with what little is known at first and again when more comes. The
 * facts and genres lines keep their height even when empty, so a late answer doesn't push down
 * what follows.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { MetaChip } from '@/data/metaChips';
import { LongText } from '@/native/LongText';
import { StarIcon } from '@/phone/ui/icons';
import { Poster } from '@/phone/ui/Poster';
import { colors, mradius, mtype, space, text } from '@/phone/ui/theme';

type TitleHeadProps = {
  /**
   * Up to 40 characters keep the large type; from 41 on it takes the smaller size and line height,
   * to fit the three lines it asks for.
   */
  title: string;
  /**
   * Drawn only if it isn't empty and differs from `title`, so a film that kept its name doesn't
   * show it twice.
   */
  originalTitle?: string | null;
  posterUrl: string | null | undefined;
  /** Beside the title. */
  mark?: ReactNode;
  /** At most a line. */
  facts: readonly MetaChip[];
  genres: readonly string[];
};

/** What a title is, in the same place from the first frame on. */
export const TitleHead = ({ title, originalTitle, posterUrl, mark, facts, genres }: TitleHeadProps) => (
  <View style={styles.head}>
    <View aria-hidden style={styles.poster}>
      <Poster url={posterUrl} label={title} artWidth={2 * POSTER.width} />
    </View>
    <View style={styles.texts}>
      <View style={styles.titleRow}>
        <LongText role="heading" lines={3} style={[styles.title, title.length > 40 && styles.longTitle]}>
          {title}
        </LongText>
        {mark}
      </View>
      {!!originalTitle && originalTitle !== title && (
        <Text numberOfLines={1} style={styles.original}>
          {originalTitle}
        </Text>
      )}
      <View style={styles.facts}>
        {facts.map(({ label, star, tone }, i) => (
          <View key={label} style={styles.withDot}>
            {i > 0 && <Text style={styles.dot}>·</Text>}
            {star && <StarIcon filled size={12} color={colors.accent} />}
            <Text numberOfLines={1} style={star ? styles.rating : tone ? styles.badge : styles.fact}>
              {label}
            </Text>
          </View>
        ))}
      </View>
      <Text numberOfLines={1} style={styles.genres}>
        {genres.join(', ')}
      </Text>
    </View>
  </View>
);

/**
 * The picture is asked for at twice this width, 224. Of the height, 116 lie over what is above, by
 * the negative margin of `head`, and 52 below it, as long as the texts aren't taller than the
 * poster.
 */
const POSTER = { width: 112, height: 168 };
/**
 * One line of small text. `facts` has exactly this height and hides what wraps, so chips that
 * don't fit vanish whole; a taller line height in a chip would be cut off.
 */
const LINE = 20;

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'flex-end', marginTop: -116, marginHorizontal: space.md },
  poster: {
    ...POSTER,
    borderWidth: 1,
    borderColor: colors.outline,
    borderRadius: mradius.md,
    backgroundColor: colors.surfaceRaised,
    boxShadow: '0 8px 20px rgba(0,0,0,0.5)',
    overflow: 'hidden',
  },
  texts: { flex: 1, minWidth: 0, marginLeft: space.md },
  titleRow: { flexDirection: 'row', alignItems: 'flex-end', gap: space.sm, marginBottom: 6 },
  title: { ...text.page, flexShrink: 1, letterSpacing: -0.4, lineHeight: Math.round(1.23 * mtype.hero) },
  longTitle: { fontSize: mtype.title, lineHeight: Math.round(1.23 * mtype.title) },
  original: { ...text.small, lineHeight: LINE, fontStyle: 'italic' },
  /** What has no room stays away, in place of moving the rest. */
  facts: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', height: LINE, overflow: 'hidden' },
  withDot: { flexDirection: 'row', alignItems: 'center', maxWidth: '100%' },
  fact: { ...text.label, color: colors.textSecondary, lineHeight: LINE },
  rating: { ...text.label, marginLeft: 3, fontWeight: '800', lineHeight: LINE },
  badge: {
    ...text.figures,
    paddingHorizontal: 5,
    borderRadius: mradius.sm,
    color: colors.accent,
    backgroundColor: colors.accentSoft,
    lineHeight: 16,
  },
  dot: { ...text.label, marginHorizontal: 6, color: colors.textSecondary, lineHeight: LINE },
  genres: { ...text.small, minHeight: LINE, lineHeight: LINE },
});
