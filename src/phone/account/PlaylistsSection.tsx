/*
 * Shows the playlists of the account and lets the user refresh, delete or add one. The section
 * reads the followed playlists and hands each to an item, which draws its name, type, status and
 * counts and runs its own refresh and removal. A local flag puts the add form where the add button
 * stands, and the form takes it back through onDone. Form values, submission and the state of each
 * playlist come from data hooks, so the components here keep only what is open at the moment.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import type { PlaylistDto } from '@/api/contracts/playlists';
import { useFollowedPlaylists } from '@/data/playlists';
import { type PlaylistForm, TYPE_NAMES, usePlaylistForm } from '@/data/settings/playlistForm';
import { usePlaylistItem } from '@/data/settings/playlistSettings';
import { useHardwareBack } from '@/native/back';
import { Button } from '@/phone/ui/Button';
import { Field } from '@/phone/ui/Field';
import { Section } from '@/phone/ui/Section';
import { text, theme } from '@/phone/ui/theme';

/** The lists of the account: new ones with a full keyboard, and how the others do. */
export function PlaylistsSection() {
  const { t } = useTranslation();
  // While there is no data yet, playlists is undefined and its length isn't 0, so the note about
  // having no playlists waits for a real, empty answer. The open form hides that note too.
  const { data: playlists, isLoading } = useFollowedPlaylists();
  const [isAdding, setAdding] = useState(false);
  return (
    <Section title={t('settings.playlists')} footer={t('settings.playlistsSub')}>
      {isLoading && <ActivityIndicator color={theme.colors.accent} />}
      {playlists?.length === 0 && !isAdding && <Text style={text.small}>{t('settings.noPlaylists')}</Text>}
      {playlists?.map((playlist) => (
        <PlaylistItem key={playlist.id} playlist={playlist} />
      ))}
      {isAdding ? (
        <AddForm onDone={() => setAdding(false)} />
      ) : (
        <Button label={t('settings.addPlaylist')} onPress={() => setAdding(true)} />
      )}
    </Section>
  );
}

/**
 * Delete asks first: isAsking replaces the two action buttons with the question and its answers.
 * Each item keeps its own flag, so several questions can be open at once.
 */
function PlaylistItem({ playlist }: { playlist: PlaylistDto }) {
  const { t } = useTranslation();
  const { name, type, status } = playlist;
  // Only the refresh button shows isBusy. The problem stands as a line of its own, because the
  // status text above it stays visible beside it.
  const { countsText, problemKey, isBusy, refresh, remove } = usePlaylistItem(playlist);
  const [isAsking, setAsking] = useState(false);
  return (
    <View style={styles.item}>
      <View style={styles.line}>
        <Text numberOfLines={1} style={styles.name}>
          {name}
        </Text>
        <Text style={[text.kicker, status === 'error' && text.error]}>{t(`settings.status_${status}`)}</Text>
      </View>
      <Text style={text.small}>{`${type.toUpperCase()} · ${countsText}`}</Text>
      {problemKey && <Text style={text.error}>{t(problemKey)}</Text>}
      {isAsking ? (
        <>
          <Text style={text.body}>{t('settings.deleteConfirmBody', { name })}</Text>
          <View style={styles.line}>
            <Button
              kind="danger"
              label={t('common.delete')}
              onPress={() => {
                // The question closes before the removal begins, so the item is back to its usual
                // buttons while that runs. Nothing here waits for the promise; void marks that as
                // intended.
                setAsking(false);
                void remove();
              }}
            />
            <Button kind="ghost" label={t('common.cancel')} onPress={() => setAsking(false)} />
          </View>
        </>
      ) : (
        <View style={styles.line}>
          <Button kind="ghost" busy={isBusy} label={t('settings.refresh')} onPress={refresh} />
          <Button kind="danger" label={t('common.delete')} onPress={() => setAsking(true)} />
        </View>
      )}
    </View>
  );
}

/**
 * The form is mounted only while it is open, so its back handler doesn't outlive it.
 */
function AddForm({ onDone }: { onDone: () => void }) {
  const { t } = useTranslation();
  // onDone goes into the hook as well as to cancel and back. Submitting here never closes the form
  // directly; that is left to the hook.
  const { form, change, submit, isBusy, errorKey } = usePlaylistForm(onDone);
  // An account needs a user name and password besides the address, so this flag also decides which
  // field submits from the keyboard. With 'xtream' the address field gets no submit handler and
  // the password field does; with another type the address is the last field and submits itself.
  const isAccount = form.type === 'xtream';
  // Back closes the form rather than leaving the page. The answer true says that the press has
  // been dealt with, as in React Native's own back handlers.
  useHardwareBack(() => {
    onDone();
    return true;
  });
  // Object.keys is typed as plain strings, hence the cast to the form's types. The type buttons
  // follow the order of the keys in TYPE_NAMES, and a new entry there gets its button without a
  // change here.
  return (
    <>
      <View style={styles.line}>
        {(Object.keys(TYPE_NAMES) as PlaylistForm['type'][]).map((type) => (
          <Button
            key={type}
            kind={type === form.type ? 'solid' : 'ghost'}
            label={TYPE_NAMES[type]}
            onPress={() => change({ type })}
          />
        ))}
      </View>
      <Field
        autoCapitalize="sentences"
        placeholder="My list"
        label={t('settings.plNameLabel')}
        value={form.name}
        onChangeText={(name) => change({ name })}
      />
      <Field
        keyboardType="url"
        placeholder="https://..."
        label={t(isAccount ? 'settings.serverUrl' : 'settings.m3uUrl')}
        value={form.url}
        onChangeText={(url) => change({ url })}
        onSubmitEditing={isAccount ? undefined : submit}
      />
      {isAccount && (
        <>
          <Field
            label={t('settings.username')}
            value={form.username}
            onChangeText={(username) => change({ username })}
          />
          <Field
            secureTextEntry
            autoComplete="off"
            label={t('settings.password')}
            value={form.password}
            onChangeText={(password) => change({ password })}
            onSubmitEditing={submit}
          />
        </>
      )}
      {errorKey && <Text style={text.error}>{t(errorKey)}</Text>}
      <Button busy={isBusy} label={t('settings.addPlaylist')} onPress={submit} />
      <Button kind="ghost" label={t('common.cancel')} onPress={onDone} />
    </>
  );
}

/**
 * The name takes the room that the status leaves, so a long name is cut to one line and doesn't
 * push the status out.
 */
const styles = StyleSheet.create({
  item: {
    gap: 8,
    paddingBottom: 14,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: theme.colors.outline,
  },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { ...text.strong, flex: 1 },
});
