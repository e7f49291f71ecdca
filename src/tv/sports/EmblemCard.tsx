/*
 * Draws one card for grids and rails: an emblem and small marks on top, a name with up to two
 * lines of text below. The item alone decides which emblem appears, and the card knows nothing of
 * presses or of its own size, which its container sets.
 */
import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { initialsOf } from '@/data/initials';
import { LongText } from '@/native/LongText';
import { linearGradient, wholeWords } from '@/native/motion';
import { CardFrame } from '@/tv/ui/CardFrame';
import { Crest } from '@/tv/ui/Crest';
import { StarIcon } from '@/tv/ui/icons';
import { text, theme } from '@/tv/ui/theme';

export type EmblemCardItem = {
  id: string;
  name: string;
  line?: string | null;
  /** After the line, in the colour of what is live. */
  liveText?: string | null;
  /**
   * Used only if logoUrl is null or undefined, and not at all when there is a flag.
   */
  crestUrl?: string | null;
  /** A station's, which is wider; null for one without. */
  logoUrl?: string | null;
  /** In place of a crest. */
  flag?: string;
  /**
   * A colour that linearGradient can take, as it is put straight into the gradient's text. Without
   * it the card keeps the frame's own background.
   */
  tint?: string;
  /**
   * Zero is hidden like a missing count; the double negation keeps a bare 0 from being rendered
   * outside a Text.
   */
  count?: number;
  isFollowed?: boolean;
  /** Nothing comes of pressing it. */
  isDim?: boolean;
};

/** A league, a country, a station: an emblem with its name. Fills its place. */
export const EmblemCard = memo(function EmblemCard({
  item,
  focused,
}: {
  item: EmblemCardItem;
  focused: boolean;
}) {
  // For logoUrl, undefined and null mean different things. Left out, the card is no station: the
  // crest gets the full name and crestUrl. Null is a station without a logo: the crest gets the
  // initials as its name and stays square. Only a non-empty logo makes it wide.
  const { name, line, liveText, crestUrl, logoUrl, flag, tint, count, isFollowed, isDim } = item;
  return (
    <CardFrame
      focused={focused}
      style={[styles.card, tint && linearGradient(`160deg, ${tint}, #131316 85%`)]}
    >
      <View style={styles.top}>
        {flag ? (
          <Text style={styles.flag}>{flag}</Text>
        ) : (
          <Crest
            url={logoUrl ?? crestUrl}
            name={logoUrl === undefined ? name : initialsOf(name)}
            size={40}
            isWide={!!logoUrl}
          />
        )}
        <View style={styles.marks}>
          {isFollowed && <StarIcon size={13} color={colors.accent} />}
          {!!count && <Text style={styles.count}>{count}</Text>}
        </View>
      </View>
      <View style={isDim && styles.dim}>
        <LongText lines={2} style={styles.name}>
          {name}
        </LongText>
        <Text numberOfLines={2} style={text.caption}>
          {line}
          {liveText && <Text style={styles.live}> · {liveText}</Text>}
        </Text>
      </View>
    </CardFrame>
  );
});

const { colors } = theme;

const styles = StyleSheet.create({
  card: { justifyContent: 'space-between', padding: 12 },
  top: { flexDirection: 'row', justifyContent: 'space-between' },
  flag: { ...text.body, fontSize: 30, lineHeight: 40 },
  marks: { flexDirection: 'row', alignItems: 'center', gap: 6, height: 18 },
  count: text.figures,
  name: { ...text.strong, ...wholeWords, fontSize: 14, lineHeight: 18 },
  live: { color: colors.live, fontWeight: '700' },
  dim: { opacity: 0.55 },
});
