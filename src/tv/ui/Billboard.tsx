/*
 * Lays the texts of a title over its art in a band of fixed height at the top of the page. The
 * band is positioned absolutely and takes no pointer events, so it neither pushes the page's
 * content down nor catches a press. The art gets its key, address and look straight from the
 * props, while the texts are either centred or pinned by an inset.
 */
import { StyleSheet, Text, View } from 'react-native';
import type { MetaChip } from '@/data/metaChips';
import { LongText } from '@/native/LongText';
import { balancedLines, wholeLetters } from '@/native/motion';
import type { ArtLook } from './Backdrop';
import { HeroArt } from './HeroArt';
import { MetaRow } from './MetaRow';
import { text, theme, tvMetrics, tvType } from './theme';

export type BillboardProps = {
  kicker: string;
  title: string;
  originalTitle?: string | null;
  overview?: string | null;
  /** Who made it, a line each. */
  credits?: readonly string[];
  /**
   * With no chips and an empty kicker, the whole line is left out, margins included.
   */
  meta: readonly MetaChip[];
  backdropUrl: string | null;
  artLook: ArtLook;
  artKey: string;
  /** Pins the text near the top, below what lies there. */
  copyTopInset?: number;
};

/** Art and facts of what has the focus, across the top of a page. */
export function Billboard(props: BillboardProps) {
  const { kicker, title, originalTitle, overview, meta, backdropUrl, artLook, artKey, copyTopInset } = props;
  // Missing credits become an empty list and draw nothing. Each line is also its own key, so the
  // lines of one billboard must differ.
  const { credits = [] } = props;
  // The 18 taken off the inset is the height of the line for the original title, so the inset
  // gives the top of the title itself: at 100, that line starts at 82 and the title at 100. An
  // inset of 0 still pins, as only undefined centres.
  return (
    <View style={styles.billboard}>
      <HeroArt artKey={artKey} url={backdropUrl} look={artLook} />
      <View
        style={[styles.copy, copyTopInset === undefined ? styles.centred : { marginTop: copyTopInset - 18 }]}
      >
        {/* This line and the last ones keep their height when they are empty, so that the title never moves. */}
        <Text numberOfLines={1} style={styles.originalTitle}>
          {originalTitle}
        </Text>
        <LongText lines={2} style={styles.title}>
          {title}
        </LongText>
        {(!!kicker || meta.length > 0) && (
          <View style={styles.metaLine}>
            {!!kicker && (
              <Text numberOfLines={1} style={styles.kicker}>
                {kicker}
              </Text>
            )}
            <MetaRow items={meta} />
          </View>
        )}
        {credits.map((line) => (
          <Text key={line} numberOfLines={1} style={styles.credits}>
            {line}
          </Text>
        ))}
        <Text numberOfLines={2} style={styles.overview}>
          {overview}
        </Text>
      </View>
    </View>
  );
}

const { colors, fonts } = theme;

/**
 * Some heights depend on each other: the 18 of originalTitle is the one subtracted from the inset,
 * and the 38 of overview is two lines of 19, so a short or empty overview takes as much room as a
 * full one.
 */
const styles = StyleSheet.create({
  billboard: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    height: tvMetrics.heroHeight,
    pointerEvents: 'none',
  },
  copy: { maxWidth: 460, marginLeft: tvMetrics.contentLeft },
  centred: { marginVertical: 'auto', transform: [{ translateY: -theme.spacing.md }] },
  originalTitle: { ...text.caption, height: 18, lineHeight: 18 },
  title: { ...text.hero, ...balancedLines },
  metaLine: { flexDirection: 'row', alignItems: 'center', gap: 8, marginTop: 8, marginBottom: 4 },
  kicker: {
    flexShrink: 0,
    maxWidth: 220,
    height: 18,
    paddingHorizontal: 6,
    borderRadius: theme.radius.sm,
    backgroundColor: colors.accentSoft,
    color: colors.accent,
    fontFamily: fonts.mono,
    fontSize: tvType.caption,
    fontWeight: '800',
    letterSpacing: 1.2,
    lineHeight: 18,
    textTransform: 'uppercase',
  },
  credits: { ...text.caption, ...wholeLetters(tvType.caption), maxWidth: 440, lineHeight: 17 },
  overview: { ...text.small, minHeight: 38, maxWidth: 440, marginTop: 4, lineHeight: 19 },
});
