/*
 * Draws one line with the path of the current copy, its quality and, if there are several copies,
 * a button to change it. It holds no state: the button just calls onChange, and the caller decides
 * what opens.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { SourceDto } from '@/api/contracts/titles';
import { FocusFill } from '@/tv/ui/FocusFill';
import { text, theme } from '@/tv/ui/theme';

type SourceLineProps = { source: SourceDto | null; count: number; onChange: () => void };

/** Where the title comes from, and the way to its other copies. Empty, it keeps their room. */
export function SourceLine({ source, count, onChange }: SourceLineProps) {
  const { t } = useTranslation();
  // A null source leaves all four parts undefined: the path becomes an empty text and the quality
  // is dropped. Missing parts are skipped, so a copy without a group reads "playlist / item".
  const { playlistName, groupName, itemName, quality }: Partial<SourceDto> = source ?? {};
  return (
    <View style={styles.row}>
      <Text numberOfLines={1} style={styles.path}>
        {[playlistName, groupName, itemName].filter(Boolean).join(' / ')}
      </Text>
      {!!quality && <Text style={styles.quality}>{quality.toUpperCase()}</Text>}
      {count > 1 && (
        <FocusFill radius={theme.radius.sm} onPress={onChange} style={styles.change}>
          {({ ink }) => <Text style={[styles.changeText, ink]}>{t('tv.detail.changeSource')}</Text>}
        </FocusFill>
      )}
    </View>
  );
}

/**
 * The fixed height keeps the room when the line is empty. A long path shrinks first, which leaves
 * space for quality and button.
 */
const styles = StyleSheet.create({
  row: {
    maxWidth: 760,
    height: 30,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    marginLeft: theme.focus.ringWidth,
  },
  path: { ...text.caption, flexShrink: 1 },
  quality: { ...text.figures, color: theme.colors.accent },
  change: { paddingHorizontal: 8, paddingVertical: 3 },
  changeText: { ...text.caption, color: theme.colors.textPrimary, fontWeight: '700' },
});
