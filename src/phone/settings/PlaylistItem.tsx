/*
 * Shows one playlist with its state, counts, last sync and expiry, along with buttons to activate,
 * refresh or delete it. usePlaylistItem supplies the texts and the refresh and remove actions,
 * while making a list active goes straight to switchActivePlaylist. The card's own state is just
 * whether the delete dialog is open.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import type { PlaylistDto } from '@/api/contracts/playlists';
import { agoText } from '@/data/agoText';
import { switchActivePlaylist } from '@/data/catalog/catalogFlows';
import { usePlaylistItem } from '@/data/settings/playlistSettings';
import { Button } from '@/phone/ui/Button';
import { Chip } from '@/phone/ui/Chip';
import { ConfirmDialog } from '@/phone/ui/ConfirmDialog';
import { ErrorText } from '@/phone/ui/ErrorText';
import { colors, space, text } from '@/phone/ui/theme';

/** `isActive` is null for the only one. */
type PlaylistItemProps = { playlist: PlaylistDto; isActive: boolean | null };

/** How a list does, and what can be done with it. */
export function PlaylistItem({ playlist, isActive }: PlaylistItemProps) {
  const { t } = useTranslation();
  const { id, name, type, status, lastSyncAt } = playlist;
  const { countsText, expiry, problemKey, isBusy, refresh, remove } = usePlaylistItem(playlist);
  // The delete button merely sets this; remove runs from the dialog's confirm, so a single press
  // can't delete a list.
  const [isAsking, setAsking] = useState(false);
  // The time is read during render, so the text doesn't age by itself but catches up on the next
  // render. If agoText gives nothing, the card says that the list was never synced.
  const ago = agoText(t, lastSyncAt, Date.now());
  // isActive has three cases. True puts the gold chip where the status would be and offers no
  // activation; false shows the status and the button to activate; null shows the status without
  // the button, as there is nothing to switch between. The button therefore tests for false
  // exactly: a plain negation would bring it up for null too.
  return (
    <View style={styles.item}>
      <View style={styles.head}>
        <Text numberOfLines={1} style={styles.name}>
          {name}
        </Text>
        {isActive ? <Chip tone="gold" label={t('settings.activeBadge')} /> : <Status status={status} />}
      </View>
      <Text style={text.small}>{`${type.toUpperCase()} · ${countsText}`}</Text>
      <Text style={text.small}>{ago ? t('settings.syncedAgo', { ago }) : t('settings.syncNever')}</Text>
      {expiry && <Text style={expiry.isSoon ? text.error : text.small}>{expiry.text}</Text>}
      <ErrorText messageKey={problemKey} />
      <View style={styles.buttons}>
        {isActive === false && (
          <Button
            kind="ghost"
            size="small"
            label={t('settings.makeActive')}
            onPress={() => switchActivePlaylist(id)}
          />
        )}
        <Button kind="ghost" size="small" busy={isBusy} label={t('settings.refresh')} onPress={refresh} />
        <Button kind="danger" size="small" label={t('common.delete')} onPress={() => setAsking(true)} />
      </View>
      <ConfirmDialog
        isOpen={isAsking}
        onClose={() => setAsking(false)}
        title={t('settings.deleteConfirmTitle')}
        body={t('settings.deleteConfirmBody', { name })}
        confirmLabel={t('common.delete')}
        onConfirm={remove}
      />
    </View>
  );
}

/**
 * A pill with a spinner while the list is pending or syncing. The translation key is put together
 * from the status, so 'error' reads settings.status_error, and a new status needs a text under
 * such a key.
 */
function Status({ status }: Pick<PlaylistDto, 'status'>) {
  const { t } = useTranslation();
  const color = COLORS[status];
  return (
    <View style={[styles.status, { borderColor: color }]}>
      {(status === 'pending' || status === 'syncing') && <ActivityIndicator size={10} color={color} />}
      <Text style={[styles.statusText, { color }]}>{t(`settings.status_${status}`)}</Text>
    </View>
  );
}

/**
 * The Record type makes a status without a colour fail to compile. The two states of waiting share
 * the muted colour.
 */
const COLORS: Record<PlaylistDto['status'], string> = {
  pending: colors.textSecondary,
  syncing: colors.textSecondary,
  ready: colors.success,
  error: colors.danger,
};

/**
 * The name shrinks before the chip or status does, and the buttons wrap to a second line when
 * translated labels grow too wide.
 */
const styles = StyleSheet.create({
  item: { gap: 3, padding: space.md },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.sm },
  name: { ...text.strong, flex: 1, minWidth: 0 },
  status: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 8,
    paddingVertical: 3,
    borderWidth: 1,
    borderRadius: 99,
  },
  statusText: { ...text.caption, fontWeight: '600' },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: space.sm, marginTop: 10 },
});
