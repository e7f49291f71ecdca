/*
 * Shows a text in full if it has up to 160 characters, and otherwise folds it to four lines with a
 * toggle below. The fold is local state and begins closed.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text } from 'react-native';
import { LongText } from '@/native/LongText';
import { Touchable } from '@/native/touch/Touchable';
import { colors, space, text } from '@/phone/ui/theme';

/** Shorter ones fit. */
const FOLDED_FROM = 160;
/**
 * Also a factor of `OVERVIEW_HEIGHT`, so the fold and the exported height change together.
 */
const FOLDED_LINES = 4;

/** A longer text, folded to its first lines. A tap shows the rest. */
export function Overview({ children: content }: { children: string }) {
  const { t } = useTranslation();
  const [isWhole, setWhole] = useState(false);
  // Judged by characters, not by measured lines, so the choice is made before any layout.
  if (content.length <= FOLDED_FROM) return <Text style={styles.content}>{content}</Text>;
  return (
    <Touchable pressedOpacity={0.85} onPress={() => setWhole(!isWhole)}>
      <LongText lines={isWhole ? undefined : FOLDED_LINES} style={styles.content}>
        {content}
      </LongText>
      <Text style={styles.more}>{t(isWhole ? 'tv.detail.showLess' : 'tv.detail.showMore')}</Text>
    </Touchable>
  );
}

/**
 * Shared by the styles and the sum below, 4 * 22 + 30 = 118, which holds only while both use the
 * same numbers.
 */
const LINE_HEIGHT = 22;
const MORE_HEIGHT = 30;

/** Of a folded one. */
export const OVERVIEW_HEIGHT = FOLDED_LINES * LINE_HEIGHT + MORE_HEIGHT;

const styles = StyleSheet.create({
  content: {
    ...text.body,
    maxWidth: 640,
    marginHorizontal: space.md,
    lineHeight: LINE_HEIGHT,
    opacity: 0.92,
  },
  more: {
    ...text.label,
    marginHorizontal: space.md,
    color: colors.accent,
    fontWeight: '700',
    lineHeight: MORE_HEIGHT,
  },
});
