/*
 * Draws one line with the path of the chosen copy, its quality and, where there are several
 * copies, a button to change it. The row is there even without a source, so what follows doesn't
 * move when one arrives.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { SourceDto } from '@/api/contracts/titles';
import { Touchable } from '@/native/touch/Touchable';
import { colors, space, TOUCH, text } from '@/phone/ui/theme';

type SourceLineProps = {
  /** Null while it isn't known: its place is kept. */
  source: SourceDto | null;
  /**
   * How many copies there are to choose from. The button needs at least 2.
   */
  count: number;
  onChange: () => void;
};

/** Where the title comes from, and the way to its other copies. */
export function SourceLine({ source, count, onChange }: SourceLineProps) {
  // Empty parts of the path are dropped before joining: a list "A" and an item "C" without a group
  // read "A / C".
  const { t } = useTranslation();
  return (
    <View style={styles.row}>
      <Text numberOfLines={1} style={styles.path}>
        {source && [source.playlistName, source.groupName, source.itemName].filter(Boolean).join(' / ')}
      </Text>
      {!!source?.quality && <Text style={styles.quality}>{source.quality.toUpperCase()}</Text>}
      {count > 1 && (
        <Touchable onPress={onChange} style={styles.change}>
          <Text style={styles.changeText}>{t('tv.detail.changeSource')}</Text>
        </Touchable>
      )}
    </View>
  );
}

/**
 * The fixed height keeps the row's place while it is empty. Only the path may shrink, so a long
 * one is cut before the quality or the button is.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
    height: TOUCH,
    marginHorizontal: space.md,
  },
  path: { ...text.caption, flexShrink: 1 },
  quality: { ...text.figures, color: colors.accent },
  change: { height: TOUCH, justifyContent: 'center', paddingHorizontal: space.sm },
  changeText: { ...text.label, color: colors.accent, fontWeight: '700' },
});
