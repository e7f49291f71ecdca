/*
 * Lets the user pick a playlist and a kind of group, then shows that playlist's groups for
 * toggling. The chosen kind goes into usePlaylistGroups, whose playlist id and categories go on
 * into useGroupSettings, so the two hooks have to run in that order. Until the settings are ready
 * and a playlist is chosen, OwnSettings takes the place of the list and tells what is missing.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { CategoryDto } from '@/api/contracts/catalog';
import { GROUP_KINDS, type GroupKind, useGroupSettings } from '@/data/settings/groupSettings';
import { usePlaylistGroups } from '@/data/settings/playlistGroups';
import { Loading, Problem } from '@/phone/ui/CardStates';
import { Chips } from '@/phone/ui/Chips';
import { Row } from '@/phone/ui/Row';
import { Note, Section } from '@/phone/ui/Section';
import { Segmented } from '@/phone/ui/Segmented';
import { colors, space, text } from '@/phone/ui/theme';
import { GroupList } from './GroupList';
import { OwnSettings } from './OwnSettings';
import { ListFrame, SettingsFrame } from './SettingsFrame';

/**
 * One shared array, so that useGroupSettings gets the same reference on each render while
 * categories are missing; a fresh [] would look like a change to a dependency check.
 */
const NONE: CategoryDto[] = [];

/** Pins groups before the others, and hides those that nobody needs, on all devices. */
export function GroupsPage() {
  const { t } = useTranslation();
  const [kind, setKind] = useState<GroupKind>('live');
  const { playlists, playlistId, choose, categories, problemKey, retry } = usePlaylistGroups(kind);
  const { settings, toggle, feedbackKey, ...editor } = useGroupSettings(playlistId, categories ?? NONE);
  const title = t('settings.groupsTitle');
  // The problem is checked before the missing categories, or a failed load would look like an
  // endless one.
  const list = () => {
    if (problemKey) return <Problem problemKey={problemKey} onRetry={retry} />;
    if (!categories) return <Loading />;
    if (categories.length === 0) return <Text style={styles.empty}>{t('settings.groupsEmpty')}</Text>;
    // The key joins playlist and kind, so switching either mounts a new GroupList and drops the
    // state held in the old one.
    return <GroupList key={`${playlistId} ${kind}`} groups={settings} toggle={toggle} />;
  };
  // Past this check playlists and playlistId are known to be set, which the chips below rely on.
  // With ready settings, an empty playlists array gives the row with the empty text, while missing
  // playlists go through list() to its problem or loading state.
  if (!editor.isReady || !playlists || playlistId === null) {
    return (
      <SettingsFrame title={title}>
        <OwnSettings editor={editor}>
          <Section>{playlists ? <Row title={t('settings.groupsEmpty')} /> : list()}</Section>
        </OwnSettings>
      </SettingsFrame>
    );
  }
  return (
    <ListFrame title={title} footer={<Note note={t('settings.groupsNote')} feedbackKey={feedbackKey} />}>
      {playlists.length > 1 && (
        <Chips
          items={playlists.map(({ id, name }) => ({ key: id, label: name }))}
          selectedKey={playlistId}
          onSelect={choose}
        />
      )}
      <View style={styles.kinds}>
        <Segmented
          label={title}
          options={GROUP_KINDS.map((value) => ({ value, label: t(`settings.groupsTab_${value}`) }))}
          value={kind}
          onChoose={setKind}
        />
      </View>
      <View style={styles.list}>{list()}</View>
    </ListFrame>
  );
}

const styles = StyleSheet.create({
  kinds: { marginTop: space.xs, marginBottom: space.sm, marginHorizontal: space.md },
  list: { flex: 1 },
  empty: { ...text.body, margin: space.lg, color: colors.textSecondary, textAlign: 'center' },
});
