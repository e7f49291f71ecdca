import { useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useActivePlaylistId } from '@/app/activePlaylist';
import { switchActivePlaylist } from '@/data/catalog/catalogFlows';
import { activePlaylistOf, usePlaylists } from '@/data/playlists';
import { MarqueeText } from '@/native/MarqueeText';
import { FocusPressable } from '@/tv/ui/FocusPressable';
import { CheckIcon, ChevronRight } from '@/tv/ui/icons';
import { theme, tvMetrics, tvType } from '@/tv/ui/theme';
import { openOverlay } from './shell';

/** Names the playlist that is browsed, and opens the choice of the others. For users with several. */
export function PlaylistSwitch() {
  const { data: playlists = [] } = usePlaylists();
  const active = activePlaylistOf(playlists, useActivePlaylistId());
  if (playlists.length < 2) return null;
  const openPicker = () => openOverlay({ content: (close) => <PlaylistPicker onClose={close} /> });
  return (
    <FocusPressable ring={false} scaleTo={1.02} radius={radius.sm} onPress={openPicker}>
      {({ focused }) => (
        <View style={[styles.switch, focused && styles.focused]}>
          <View style={styles.current}>
            <MarqueeText
              text={active?.name ?? ''}
              active={focused}
              style={[styles.currentName, focused && styles.ink]}
            />
          </View>
          <ChevronRight size={14} color={focused ? colors.focusInk : colors.textSecondary} />
        </View>
      )}
    </FocusPressable>
  );
}

function PlaylistPicker({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation();
  const { data: playlists = [], refetch } = usePlaylists();
  useEffect(() => void refetch(), [refetch]); // a list just taken in has its numbers only now
  const active = activePlaylistOf(playlists, useActivePlaylistId());
  return (
    <View style={styles.page}>
      <View style={styles.card}>
        <Text style={styles.title}>{t('settings.switchList')}</Text>
        <Text style={styles.hint}>{t('settings.switchListHint')}</Text>
        <ScrollView showsVerticalScrollIndicator={false} style={styles.rows}>
          {playlists.map(({ id, name, type, counts }) => {
            const isActive = id === active?.id;
            const { channels: c, movies: m, series: s } = counts;
            return (
              <FocusPressable
                key={id}
                autoFocus={isActive}
                ring={false}
                scaleTo={1.01}
                onPress={() => {
                  switchActivePlaylist(id);
                  onClose();
                }}
              >
                {({ focused }) => (
                  <View style={[styles.row, focused && styles.focused]}>
                    <View style={styles.texts}>
                      <Text
                        numberOfLines={1}
                        style={[styles.name, isActive && styles.active, focused && styles.ink]}
                      >
                        {name}
                      </Text>
                      <Text numberOfLines={1} style={[styles.counts, focused && styles.ink]}>
                        {`${type.toUpperCase()}  ·  ${t('settings.plCounts', { c, m, s })}`}
                      </Text>
                    </View>
                    {isActive && <CheckIcon size={20} color={focused ? colors.focusInk : colors.accent} />}
                  </View>
                )}
              </FocusPressable>
            );
          })}
        </ScrollView>
      </View>
    </View>
  );
}

const { colors, fonts, radius } = theme;

const styles = StyleSheet.create({
  switch: {
    height: 32,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: 10,
    borderRadius: radius.sm,
  },
  focused: { backgroundColor: colors.focusRing },
  ink: { color: colors.focusInk },
  current: { flex: 1 },
  currentName: {
    color: colors.accent,
    fontFamily: fonts.body,
    fontSize: tvType.body,
    fontWeight: '700',
  },
  page: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    paddingVertical: tvMetrics.overscanY,
  },
  card: { width: 520, maxHeight: '100%' },
  rows: { flexGrow: 0 },
  title: {
    color: colors.textPrimary,
    fontFamily: fonts.display,
    fontSize: tvType.detailTitle,
    fontWeight: '800',
  },
  hint: {
    marginTop: 4,
    marginBottom: theme.spacing.md,
    color: colors.textSecondary,
    fontFamily: fonts.body,
    fontSize: tvType.body,
  },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    padding: 14,
    borderRadius: radius.md,
    backgroundColor: colors.surface,
  },
  texts: { flex: 1, gap: 3 },
  name: { color: colors.textPrimary, fontFamily: fonts.body, fontSize: tvType.section, fontWeight: '700' },
  active: { color: colors.accent },
  counts: { color: colors.textSecondary, fontFamily: fonts.body, fontSize: tvType.small },
});
