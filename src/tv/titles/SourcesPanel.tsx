/*
 * Lists the copies of a title in a panel, with the current one ticked, and reports the one
 * pressed. Picking does not close the panel here; that is left to onPick, while the button at the
 * bottom calls onClose. The list scrolls on its own.
 */
import { useTranslation } from 'react-i18next';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { qualityBadgeFor } from '@/api/contracts/quality';
import type { SourceDto } from '@/api/contracts/titles';
import { Chip } from '@/tv/ui/Chip';
import { FocusFill } from '@/tv/ui/FocusFill';
import { CheckIcon } from '@/tv/ui/icons';
import { Panel } from '@/tv/ui/Panel';
import { TvButton } from '@/tv/ui/TvButton';
import { text, theme } from '@/tv/ui/theme';

type SourcesPanelProps = {
  title: string;
  sources: readonly SourceDto[];
  /**
   * Null when no copy is in use. Then no row is ticked, and the first one asks for the focus.
   */
  active: SourceDto | null;
  onPick: (source: SourceDto) => void;
  onClose: () => void;
};

/** The copies of a title in all playlists. */
export function SourcesPanel({ title, sources, active, onPick, onClose }: SourcesPanelProps) {
  const { t } = useTranslation();
  return (
    <Panel title={title} onClose={onClose}>
      <ScrollView showsVerticalScrollIndicator={false} style={styles.rows}>
        {sources.map((source, i) => {
          // Compared by itemId and not by object, so an equal copy from a newer answer still
          // counts as the active one.
          const isActive = source.itemId === active?.itemId;
          const badge = badgeOf(source);
          return (
            <FocusFill
              key={source.itemId}
              autoFocus={active ? isActive : i === 0}
              onPress={() => onPick(source)}
              style={styles.row}
            >
              {({ ink }) => (
                <>
                  <View style={styles.texts}>
                    <Text numberOfLines={1} style={[text.strong, ink]}>
                      {source.itemName ?? source.label}
                    </Text>
                    <Text numberOfLines={1} style={[text.caption, ink]}>
                      {[source.playlistName, source.groupName].filter(Boolean).join(' — ')}
                    </Text>
                  </View>
                  {isActive && <CheckIcon size={16} color={ink?.color ?? theme.colors.accent} />}
                  {badge && <Chip label={badge} tone="gold" ink={ink} />}
                </>
              )}
            </FocusFill>
          );
        })}
      </ScrollView>
      <TvButton kind="ghost" size="compact" label={t('tv.detail.close')} onSelect={onClose} />
    </Panel>
  );
}

/**
 * The quality comes first. Otherwise the label serves, unless the row shows it already: as its
 * title when there is no itemName, or as the playlist name in the second line. An itemName "Film",
 * label "Extra" and playlist "Home" give "Extra".
 */
function badgeOf({ quality, itemName, label, playlistName }: SourceDto): string | null {
  const badge = qualityBadgeFor({ tag: quality, name: itemName });
  return badge ?? (itemName && label !== playlistName ? label : null);
}

/**
 * The list is as high as its rows and shrinks when they are too many, so the close button keeps
 * its place below.
 */
const styles = StyleSheet.create({
  rows: { flexGrow: 0, flexShrink: 1, marginBottom: theme.spacing.md },
  row: { minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: 10, paddingHorizontal: 12 },
  texts: { flex: 1, gap: 2 },
});
