/*
 * Names the active playlist and lets the user pick another in an overlay. The switch and the
 * picker each read usePlaylists and find the active entry from the list and the stored id, so
 * neither has to pass it to the other. A pick goes to switchActivePlaylist and then closes the
 * overlay. The changed id comes back through useActivePlaylistId, which makes the switch show the
 * new name.
 */
import { useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { activePlaylistOf, useActivePlaylistId } from '@/app/activePlaylist';
import { switchActivePlaylist } from '@/data/catalog/catalogFlows';
import { usePlaylists } from '@/data/playlists';
import { MarqueeText } from '@/native/MarqueeText';
import { FocusFill } from '@/tv/ui/FocusFill';
import { CheckIcon, ChevronRight } from '@/tv/ui/icons';
import { text, theme, tvMetrics, tvType } from '@/tv/ui/theme';
import { closeOverlay, openOverlay } from './shell';

/** Above its groups, names the playlist that is browsed and opens the choice of the others; the only one has a caption. */
export function PlaylistSwitch({ caption }: { caption: string }) {
  const { data: playlists = [] } = usePlaylists();
  const active = activePlaylistOf(playlists, useActivePlaylistId());
  // A list that is empty or not loaded yet ends here too, as it defaults to []. The hooks have all
  // run by now, which an early return needs.
  if (playlists.length < 2) return <Text style={styles.caption}>{caption}</Text>;
  // Passes a function that draws the picker and not the playlists themselves, so the picker reads
  // the current list with its own hooks and follows the refetch.
  const openPicker = () => openOverlay(() => <PlaylistPicker />);
  return (
    <FocusFill scaleTo={1.02} radius={radius.sm} onPress={openPicker} style={styles.switch}>
      {({ focused, ink }) => (
        <>
          <View style={styles.current}>
            <MarqueeText text={active?.name ?? ''} active={focused} style={[styles.currentName, ink]} />
          </View>
          <ChevronRight size={14} color={ink?.color ?? colors.textSecondary} />
        </>
      )}
    </FocusFill>
  );
}

function PlaylistPicker() {
  const { t } = useTranslation();
  const { data: playlists = [], refetch } = usePlaylists();
  // The void matters: an effect may return nothing but a cleanup function, and refetch returns a
  // promise.
  useEffect(() => void refetch(), [refetch]); // a list just taken in has its numbers only now
  const active = activePlaylistOf(playlists, useActivePlaylistId());
  return (
    <View style={styles.page}>
      <View style={styles.card}>
        <Text style={styles.title}>{t('settings.switchList')}</Text>
        <Text style={styles.hint}>{t('settings.switchListHint')}</Text>
        <ScrollView showsVerticalScrollIndicator={false} style={styles.rows}>
          {playlists.map(({ id, name, type, counts }) => {
            // With no active playlist this compares with undefined, so no row gets the check mark
            // or asks for the first focus.
            const isActive = id === active?.id;
            // i18next fills placeholders by name, so c, m and s are tied to the text of
            // settings.plCounts; renaming them here means changing the translations as well.
            const { channels: c, movies: m, series: s } = counts;
            return (
              <FocusFill
                key={id}
                autoFocus={isActive}
                scaleTo={1.01}
                style={styles.row}
                onPress={() => {
                  // Nothing is awaited here, so the overlay closes right after the switch has been
                  // started.
                  switchActivePlaylist(id);
                  closeOverlay();
                }}
              >
                {({ ink }) => (
                  <>
                    <View style={styles.texts}>
                      <Text numberOfLines={1} style={[styles.name, isActive && styles.active, ink]}>
                        {name}
                      </Text>
                      <Text numberOfLines={1} style={[styles.counts, ink]}>
                        {`${type.toUpperCase()}  ·  ${t('settings.plCounts', { c, m, s })}`}
                      </Text>
                    </View>
                    {isActive && <CheckIcon size={20} color={ink?.color ?? colors.accent} />}
                  </>
                )}
              </FocusFill>
            );
          })}
        </ScrollView>
      </View>
    </View>
  );
}

const { colors, fonts, radius } = theme;

/**
 * The card grows with its rows up to the height of the page inside the overscan, and from there on
 * the rows scroll. The flexGrow of 0 is needed because a ScrollView grows by default, which would
 * stretch a short list.
 */
const styles = StyleSheet.create({
  caption: { ...text.kicker, height: 24, paddingHorizontal: 10 },
  switch: {
    height: 32,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: 10,
  },
  current: { flex: 1 },
  currentName: { ...text.strong, color: colors.accent },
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
  hint: { ...text.body, marginTop: 4, marginBottom: theme.spacing.md, color: colors.textSecondary },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    padding: 14,
    backgroundColor: colors.surface,
  },
  texts: { flex: 1, gap: 3 },
  name: text.heading,
  active: { color: colors.accent },
  counts: text.small,
});
