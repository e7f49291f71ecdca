/*
 * Shows the name of the active playlist as a chip that opens a sheet with all of them. The chosen
 * id is kept in the app's shared state, not here, so a choice goes straight there and the chip
 * follows from it; the component itself only knows whether the sheet is open.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text } from 'react-native';
import { activePlaylistOf, setActivePlaylistId, useActivePlaylistId } from '@/app/activePlaylist';
import { usePlaylists } from '@/data/playlists';
import { Touchable } from '@/native/touch/Touchable';
import { ChoiceSheet } from '@/phone/ui/ChoiceSheet';
import { ChevronDownIcon } from '@/phone/ui/icons';
import { colors, mradius, space, text } from '@/phone/ui/theme';

/** Names the playlist that is browsed, and opens the choice of the others. For users with several. */
export function PlaylistChip() {
  const { t } = useTranslation();
  const { data: playlists = [], refetch } = usePlaylists();
  const active = activePlaylistOf(playlists, useActivePlaylistId());
  const [isOpen, setOpen] = useState(false);
  // Also covers the time of loading, when the list defaults to empty. It has to come after the
  // hooks, whose number may not change between renders. The code below reads active without a
  // check and relies on one being found among two or more playlists.
  if (playlists.length < 2) return null;
  const open = () => {
    // The sheet opens at once with the counts at hand, and the fetched ones replace them when they
    // arrive.
    setOpen(true);
    void refetch(); // a list just taken in has its numbers only now
  };
  return (
    <>
      <Touchable
        label={`${t('settings.switchList')} · ${active!.name}`}
        reach={6}
        onPress={open}
        style={styles.chip}
      >
        <Text numberOfLines={1} style={styles.name}>
          {active!.name}
        </Text>
        <ChevronDownIcon size={14} color={colors.textSecondary} />
      </Touchable>
      <ChoiceSheet
        isOpen={isOpen}
        title={t('settings.switchList')}
        hint={t('settings.switchListHint')}
        choices={playlists.map(({ id, name, type, counts: { channels: c, movies: m, series: s } }) => ({
          id,
          label: name,
          detail: `${type.toUpperCase()}  ·  ${t('settings.plCounts', { c, m, s })}`,
        }))}
        selectedId={active!.id}
        onChoose={setActivePlaylistId}
        onClose={() => setOpen(false)}
      />
    </>
  );
}

const styles = StyleSheet.create({
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    maxWidth: 170,
    height: 34,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderColor: colors.outline,
    borderRadius: mradius.pill,
  },
  name: { ...text.label, flexShrink: 1, marginRight: space.xs },
});
