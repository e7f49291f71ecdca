/*
 * Draws a card that leads to a part of the library: an icon on a tinted tile, a count if there is
 * one, a title with a hint, and a chevron. The tint colors the upper border and, made translucent,
 * the tile. With posters a fan of them is drawn too, and the texts keep to the left.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { wholeWords } from '@/native/motion';
import { Touchable } from '@/native/touch/Touchable';
import { ChevronRightIcon } from '@/phone/ui/icons';
import { colors, mradius, mtype, space, text } from '@/phone/ui/theme';
import { PosterFan } from './PosterFan';

/**
 * The tint has to have all six digits, because the tile appends 1F to it as alpha: "#336699"
 * becomes "#3366991F", which is 31 of 255 or about 12 percent. A color name or a short "#RGB"
 * would no longer be a color after that.
 */
type HubCardProps = {
  title: string;
  hint: string;
  /** How much is in it, where that is known. */
  count?: number;
  /** Like "#RRGGBB". */
  tint: string;
  icon: ReactNode;
  /** Of what is in it, for a card as wide as the page. */
  posterUrls?: readonly string[];
  onPress: () => void;
};

/**
 * Leaving the posters out and passing an empty list come to the same: no fan, and no margin beside
 * it.
 */
const NONE: readonly string[] = [];

/** A part of the library. */
export const HubCard = ({ title, hint, count, tint, icon, posterUrls = NONE, onPress }: HubCardProps) => (
  <Touchable label={title} onPress={onPress} style={[styles.card, { borderTopColor: tint }]}>
    {posterUrls.length > 0 && <PosterFan urls={posterUrls} />}
    <View style={styles.top}>
      <View style={[styles.tile, { backgroundColor: `${tint}1F` }]}>{icon}</View>
      {count !== undefined && <Text style={styles.count}>{count}</Text>}
    </View>
    <View style={posterUrls.length > 0 && styles.besideFan}>
      <Text numberOfLines={2} style={styles.title}>
        {title}
      </Text>
      <Text numberOfLines={4} style={text.small}>
        {hint}
      </Text>
    </View>
    <View style={styles.chevron}>
      <ChevronRightIcon size={17} color={colors.textSecondary} />
    </View>
  </Touchable>
);

/**
 * The automatic margin above the chevron pushes it to the bottom, however short the texts are.
 * Beside a fan the texts keep 48 percent of the width.
 */
const styles = StyleSheet.create({
  card: {
    width: '100%',
    minHeight: 164,
    padding: 14,
    borderWidth: 1,
    borderTopWidth: 2,
    borderColor: colors.outline,
    borderRadius: mradius.lg,
    backgroundColor: colors.surface,
  },
  top: { flexDirection: 'row', alignItems: 'flex-start', justifyContent: 'space-between', marginBottom: 12 },
  tile: { width: 42, height: 42, alignItems: 'center', justifyContent: 'center', borderRadius: mradius.md },
  count: {
    ...text.figures,
    minWidth: 26,
    paddingHorizontal: space.sm,
    paddingVertical: 4,
    borderRadius: mradius.pill,
    backgroundColor: colors.surfaceRaised,
    textAlign: 'center',
  },
  besideFan: { marginRight: '52%' },
  title: {
    ...text.section,
    ...wholeWords,
    marginBottom: 4,
    fontSize: mtype.body,
    fontWeight: '800',
    lineHeight: Math.ceil(1.15 * mtype.body),
  },
  chevron: { marginTop: 'auto', alignSelf: 'flex-end' },
});
