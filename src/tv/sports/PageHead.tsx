/*
 * Lays out the head of a page: an emblem on the left, up to three levels of text beside it, and an
 * optional action at the far end. The text column takes the free width, which is what pushes the
 * action to the edge.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { SportIcon } from '@/drawings/SportIcon';
import { text, theme, tvMetrics } from '@/tv/ui/theme';

type PageHeadProps = {
  /** A crest, a flag, the glyph of a sport. */
  emblem: ReactNode;
  /** Its glyph stands before the first line. */
  sport?: string;
  /**
   * Empty parts are dropped before joining: "A", null, "B" reads "A · B". The sport's glyph is
   * drawn inside this line, so without an eyebrow a given sport doesn't show.
   */
  eyebrow?: readonly (string | null | undefined)[];
  title: string;
  /**
   * Tested with a double negation, since an empty string left as a bare child of a View is an
   * error in React Native.
   */
  note?: string | null;
  /** At the end of the line. */
  action?: ReactNode;
};

/** What a page of sports is about. */
export const PageHead = ({ emblem, sport, eyebrow, title, note, action }: PageHeadProps) => (
  <View style={styles.head}>
    <View style={styles.emblem}>{emblem}</View>
    <View style={styles.texts}>
      {eyebrow && (
        <View style={styles.line}>
          {sport && <SportIcon sport={sport} size={14} color={theme.colors.accent} />}
          <Text numberOfLines={1} style={styles.eyebrow}>
            {eyebrow.filter(Boolean).join(' · ')}
          </Text>
        </View>
      )}
      <Text numberOfLines={2} style={text.detailTitle}>
        {title}
      </Text>
      {!!note && (
        <Text numberOfLines={1} style={text.small}>
          {note}
        </Text>
      )}
    </View>
    {action}
  </View>
);

/**
 * The emblem's box has minimum sizes, so a small glyph still fills 44 by 44 while a larger crest
 * can widen it.
 */
const styles = StyleSheet.create({
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    paddingTop: tvMetrics.overscanY,
    paddingLeft: tvMetrics.contentLeft,
    paddingRight: tvMetrics.overscanX,
    marginBottom: theme.spacing.md,
  },
  emblem: {
    minWidth: 44,
    minHeight: 44,
    alignItems: 'center',
    justifyContent: 'center',
    padding: 6,
    borderRadius: theme.radius.md,
    backgroundColor: theme.colors.surface,
  },
  texts: { flex: 1, gap: 2 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  eyebrow: { ...text.caption, flexShrink: 1, fontWeight: '700' },
});
