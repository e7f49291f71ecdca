/*
 * Shows the playlists with their state and actions, a form for adding one, and a card for adding
 * them by phone. The pane reads the list and the adding state from hooks and gives each row its
 * playlist, while a row gets its own busy, problem and delete handling from a hook of its own. The
 * add form holds no state; it draws what the pane passes in. The phone card depends just on the
 * sign-in state and the public address.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { PlaylistDto } from '@/api/contracts/playlists';
import { useIsSignedIn } from '@/app/session';
import { switchActivePlaylist } from '@/data/catalog/catalogFlows';
import { usePublicUrl } from '@/data/publicUrl';
import { usePlaylistAdding, type usePlaylistForm } from '@/data/settings/playlistForm';
import { refetchPlaylists, usePlaylistItem, usePlaylistSettings } from '@/data/settings/playlistSettings';
import { shownWhole } from '@/native/focus/scrollIntoSight';
import { TVFocusGuideView } from '@/native/focus/TVFocusGuideView';
import { PlaylistFields } from '@/tv/shell/PlaylistFields';
import { SignInPanel } from '@/tv/shell/SignInPanel';
import { Chip } from '@/tv/ui/Chip';
import { ConfirmPanel } from '@/tv/ui/ConfirmPanel';
import { FocusPressable } from '@/tv/ui/FocusPressable';
import { QrCard } from '@/tv/ui/QrCard';
import { TvButton } from '@/tv/ui/TvButton';
import { text, theme } from '@/tv/ui/theme';
import { PaneSection, paneStyles } from './Pane';

/** The lists of whoever uses the TV: which one shows, how they do, and new ones. */
export function PlaylistsPane() {
  const { t } = useTranslation();
  // `playlists` can be undefined, and `undefined?.length === 0` is false, so the note about having
  // no playlists waits until an empty list is really there. With `activeId` 'b', row 'a' gets
  // false and offers to become active, and row 'b' gets true and wears the badge. With null, every
  // row gets null and shows neither.
  const { playlists, activeId, isPending, isFetching, problemKey } = usePlaylistSettings();
  // `isAdding` decides three things below: whether the form or the buttons are drawn, whether the
  // note about an empty list may show, and whether the card carries `shownWhole`.
  const { isAdding, form, open, close } = usePlaylistAdding();
  // While the form is open, `!isAdding && shownWhole` is false, and spreading false adds no props.
  // The outer focus guide wraps both branches and so stays mounted when they are swapped.
  return (
    <>
      {/* A list that was just added stands above the button that gets the focus. */}
      <View {...(!isAdding && shownWhole)}>
        <PaneSection title={t('settings.playlists')}>
          {isPending && <Text style={paneStyles.info}>{t('common.loading')}</Text>}
          {problemKey && <Text style={paneStyles.error}>{t(problemKey)}</Text>}
          {playlists?.length === 0 && !isAdding && (
            <Text style={paneStyles.info}>{t('settings.noPlaylists')}</Text>
          )}
          {playlists?.map((playlist) => (
            <PlaylistRow
              key={playlist.id}
              playlist={playlist}
              isActive={activeId === null ? null : playlist.id === activeId}
            />
          ))}
          {/* The focus stays here when the one makes room for the other. */}
          <TVFocusGuideView>
            {isAdding ? (
              <AddForm state={form} onCancel={close} />
            ) : (
              <TVFocusGuideView autoFocus style={paneStyles.buttons}>
                <TvButton label={t('settings.addPlaylist')} onSelect={open} />
                <TvButton
                  kind="ghost"
                  busy={isFetching}
                  label={t('settings.refreshLists')}
                  onSelect={refetchPlaylists}
                />
              </TVFocusGuideView>
            )}
          </TVFocusGuideView>
        </PaneSection>
      </View>
      <PhoneSection />
    </>
  );
}

/** `isActive` is null for the only one. */
type PlaylistRowProps = { playlist: PlaylistDto; isActive: boolean | null };

/**
 * A component for each playlist, because hooks can't be called inside the `map` of the pane. Being
 * keyed by playlist id, a row keeps its open question when the order of the list changes.
 */
function PlaylistRow({ playlist, isActive }: PlaylistRowProps) {
  const { t } = useTranslation();
  // `status` becomes part of a text key, so a new status also needs its own `settings.status_…`
  // text.
  const { id, name, type, status } = playlist;
  const { countsText, expiry, problemKey, isBusy, refresh, remove } = usePlaylistItem(playlist);
  // Deleting takes two steps: the button just opens the question, and `remove` runs from the
  // confirm panel.
  const [isAsking, setAsking] = useState(false);
  // The button for making a list active tests `=== false` and not `!isActive`, because null has to
  // hide it too.
  return (
    <View style={styles.playlist} testID={`playlist ${name}`}>
      <View style={styles.head}>
        <Text numberOfLines={1} style={styles.name}>
          {name}
        </Text>
        {isActive && <Chip tone="gold" label={t('settings.activeBadge')} />}
      </View>
      <Text numberOfLines={1} style={text.caption}>
        {[type.toUpperCase(), t(`settings.status_${status}`), countsText].join(' · ')}
      </Text>
      {expiry && (
        <Text numberOfLines={1} style={expiry.isSoon ? styles.alert : text.caption}>
          {expiry.text}
        </Text>
      )}
      {problemKey && <Text style={styles.alert}>{t(problemKey)}</Text>}
      <TVFocusGuideView autoFocus style={styles.actions}>
        {isActive === false && (
          <TvButton
            kind="ghost"
            size="compact"
            label={t('settings.makeActive')}
            onSelect={() => switchActivePlaylist(id)}
          />
        )}
        <TvButton
          kind="ghost"
          size="compact"
          busy={isBusy}
          label={t('settings.refresh')}
          onSelect={refresh}
        />
        <TvButton kind="danger" size="compact" label={t('common.delete')} onSelect={() => setAsking(true)} />
      </TVFocusGuideView>
      {isAsking && (
        <ConfirmPanel
          title={t('settings.deleteConfirmTitle')}
          body={t('settings.deleteConfirmBody', { name })}
          confirmLabel={t('common.delete')}
          onConfirm={remove}
          onClose={() => setAsking(false)}
        />
      )}
    </View>
  );
}

/**
 * Taken from the hook's return type, so the form follows the hook. The hook itself isn't called
 * here; the state comes from `usePlaylistAdding`.
 */
type AddFormProps = { state: ReturnType<typeof usePlaylistForm>; onCancel: () => void };

/**
 * Submitting calls `state.submit` and nothing more. This component doesn't close itself
 * afterwards; it goes when the pane's `isAdding` turns false, which the cancel button asks for
 * through `onCancel`.
 */
function AddForm({ state, onCancel }: AddFormProps) {
  const { t } = useTranslation();
  return (
    <View style={paneStyles.box}>
      <PlaylistFields withName state={state} />
      <TVFocusGuideView autoFocus style={paneStyles.buttons}>
        <TvButton busy={state.isBusy} label={t('settings.addPlaylist')} onSelect={state.submit} />
        <TvButton kind="ghost" label={t('common.cancel')} onSelect={onCancel} />
      </TVFocusGuideView>
    </View>
  );
}

/** What a phone adds belongs to an account, so a guest's television has to be signed in to it first. */
function PhoneSection() {
  const { t } = useTranslation();
  const isSignedIn = useIsSignedIn();
  // `full` goes into the QR code and `display` into the text to be read. Both get `/account`
  // added, so change that path in both places or they will lead to different pages.
  const { full, display } = usePublicUrl();
  // The pressable has no `onPress`, and `scaleTo` of 1 keeps it at its size when focused. A guest
  // gets the sign-in panel instead, and the card switches over once `isSignedIn` changes.
  return (
    <View {...shownWhole}>
      <PaneSection title={t('settings.plAddByPhoneTitle')}>
        {isSignedIn ? (
          // Takes the focus only to come into sight below many lists.
          <FocusPressable scaleTo={1}>
            <View style={[paneStyles.beside, styles.phone]}>
              <View style={paneStyles.grows}>
                <Text style={paneStyles.info}>
                  {t('settings.plAddByPhoneNote', { url: `${display}/account` })}
                </Text>
                <Text style={text.caption}>{t('settings.accountQrHint')}</Text>
              </View>
              <QrCard url={`${full}/account`} size={104} />
            </View>
          </FocusPressable>
        ) : (
          <>
            <Text style={paneStyles.info}>{t('settings.plAddByPhoneGuest')}</Text>
            <SignInPanel />
          </>
        )}
      </PaneSection>
    </View>
  );
}

/**
 * `flexShrink` on the name lets a long one be cut off in its single line, so that the badge beside
 * it keeps its room.
 */
const styles = StyleSheet.create({
  playlist: { gap: 2 },
  phone: { padding: 12 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  name: { ...text.strong, flexShrink: 1 },
  actions: { flexDirection: 'row', gap: 4, marginTop: 8, marginBottom: 10 },
  alert: { ...text.caption, color: theme.colors.danger },
});
