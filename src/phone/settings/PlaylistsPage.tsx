/*
 * Shows the user's playlists, a form to add one and, where the app has them, free lists to add
 * with one press. usePlaylistSettings feeds the items, and usePlaylistAdding holds both the form
 * and whether it is open, so the page swaps the add row for the form on that flag. The free lists
 * form a section with a hook of its own.
 */
import { useTranslation } from 'react-i18next';
import { hasFreePlaylists, useFreePlaylists } from '@/data/firstRun/freePlaylists';
import { usePlaylistAdding, type usePlaylistForm } from '@/data/settings/playlistForm';
import { refetchPlaylists, usePlaylistSettings } from '@/data/settings/playlistSettings';
import { useHardwareBack } from '@/native/back';
import { Button } from '@/phone/ui/Button';
import { Loading, Problem } from '@/phone/ui/CardStates';
import { CheckIcon, PlusIcon } from '@/phone/ui/icons';
import { Row } from '@/phone/ui/Row';
import { Block, Section } from '@/phone/ui/Section';
import { colors } from '@/phone/ui/theme';
import { PlaylistFields } from './PlaylistFields';
import { PlaylistItem } from './PlaylistItem';
import { SettingsFrame } from './SettingsFrame';

/** The user's lists: which one shows, how they do, and new ones. */
export function PlaylistsPage() {
  const { t } = useTranslation();
  const { playlists, activeId, isPending, problemKey } = usePlaylistSettings();
  const { isAdding, form, open, close } = usePlaylistAdding();
  // Loading gives way to a problem, but lists that are already there stay visible beneath it. The
  // text for no lists needs an array of length 0, so it doesn't show while playlists are
  // undefined, and it makes room for the open form. A null activeId is passed on as null, not
  // compared, or each item would count as inactive and offer to become active.
  return (
    <SettingsFrame title={t('settings.playlists')}>
      <Section note={t('settings.playlistsSub')}>
        {problemKey && <Problem problemKey={problemKey} onRetry={refetchPlaylists} />}
        {isPending && !problemKey && <Loading />}
        {playlists?.length === 0 && !isAdding && <Row title={t('settings.noPlaylists')} />}
        {playlists?.map((playlist) => (
          <PlaylistItem
            key={playlist.id}
            playlist={playlist}
            isActive={activeId === null ? null : playlist.id === activeId}
          />
        ))}
        {isAdding ? (
          <AddForm state={form} onCancel={close} />
        ) : (
          <Row
            leadsOn
            icon={<PlusIcon size={20} color={colors.accent} />}
            title={t('settings.addPlaylist')}
            onPress={open}
          />
        )}
      </Section>
      {hasFreePlaylists && <FreeSection />}
    </SettingsFrame>
  );
}

type AddFormProps = { state: ReturnType<typeof usePlaylistForm>; onCancel: () => void };

function AddForm({ state, onCancel }: AddFormProps) {
  const { t } = useTranslation();
  // Lives in AddForm so that back is taken over just while the form is mounted. Returning true
  // reports the press as handled, so it closes the form instead of leaving the page.
  useHardwareBack(() => {
    onCancel();
    return true;
  });
  return (
    <Block>
      <PlaylistFields state={state} />
      <Button kind="link" label={t('common.cancel')} onPress={onCancel} />
    </Block>
  );
}

/**
 * A component of its own, so that useFreePlaylists runs only if hasFreePlaylists is true; a hook
 * can't be called conditionally within the page.
 */
function FreeSection() {
  const { t } = useTranslation();
  const { lists, add } = useFreePlaylists();
  // An added list turns into a row with a check and no onPress, so it can't be added again from
  // here. Busy state and problem belong to the single list, so one that fails leaves the other
  // rows as they are.
  return (
    <Section title={t('settings.freeListsTitle')} note={t('settings.freeListsSub')}>
      {lists.map(({ id, title, isAdded, isBusy, problemKey }) =>
        isAdded ? (
          <Row
            key={id}
            title={title}
            value={t('settings.freeListAdded')}
            right={<CheckIcon size={18} color={colors.success} />}
          />
        ) : (
          <Row
            key={id}
            title={title}
            problemKey={problemKey}
            isBusy={isBusy}
            right={<PlusIcon size={18} color={colors.textSecondary} />}
            onPress={() => add(id)}
          />
        ),
      )}
    </Section>
  );
}
