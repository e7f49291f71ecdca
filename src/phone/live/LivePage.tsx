/*
 * Shows the live channels of one group and lets the user switch to another through a sheet. The
 * phone's library and the adult settings determine the groups; useOpenGroup keeps track of the
 * open one, and its channels feed both the list and the player. The header stands in all states,
 * while the rest waits until there is a playlist and an open group.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { ChannelDto } from '@/api/contracts/catalog';
import { useAdultVisible } from '@/data/adult';
import { pastTheLock } from '@/data/adultLock';
import { emptyGroupKey, useGroupName } from '@/data/live/groupTexts';
import { channelsOfGroup } from '@/data/live/liveGroups';
import { useLiveLibrary } from '@/data/live/liveLibrary';
import { usePhoneLibrary, usePhoneList } from '@/data/phoneLists';
import { usePreferencesQuery } from '@/data/preferences';
import { useStreamAccess } from '@/data/streams/streamAccess';
import { showMessage } from '@/phone/shell/Message';
import { NoList } from '@/phone/shell/NoList';
import { PlaylistChip } from '@/phone/shell/PlaylistChip';
import { Refreshable } from '@/phone/shell/Refreshable';
import { useRootNav } from '@/phone/shell/routes';
import { ChannelList } from '@/phone/ui/ChannelList';
import { ChoiceSheet } from '@/phone/ui/ChoiceSheet';
import { LoadingState } from '@/phone/ui/EmptyState';
import { GroupBar } from '@/phone/ui/GroupBar';
import { ScreenHeader } from '@/phone/ui/ScreenHeader';
import { colors, space, text } from '@/phone/ui/theme';
import { playChannel } from '@/playback/playChannel';
import { useOpenGroup } from './useOpenGroup';

/** The channels of one group, and the choice of another. */
export function LivePage() {
  const { t } = useTranslation();
  const { navigate } = useRootNav();
  const groupName = useGroupName();
  const { refetch } = usePhoneList();
  const library = usePhoneLibrary();
  const { playlistId } = library;
  useStreamAccess(playlistId); // so that a channel needn't wait for it
  // Until the preferences have come, the mode counts as 'pin'.
  const adultMode = usePreferencesQuery().data?.adultMode ?? 'pin';
  const { groups, lists, indexes } = useLiveLibrary(library, adultMode, useAdultVisible());
  // The second argument holds back the choice of a first group until there is a playlist to choose
  // from.
  const [openId, setOpenId] = useOpenGroup(groups, playlistId !== null);
  const [isChoosing, setChoosing] = useState(false);

  const header = (
    <ScreenHeader title={t('livetv.title')} right={<PlaylistChip />} onSearch={() => navigate('Search')} />
  );
  // Both are tested because a group may still be open after the playlist has gone. A playlist
  // without an open group is loading; no playlist at all gets NoList. Hooks must stay above this
  // return, as React needs the same ones on every render.
  if (!playlistId || openId === null) {
    return (
      <View style={styles.page}>
        {header}
        {playlistId ? (
          <LoadingState label={t('common.loading')} />
        ) : (
          <NoList title={t('livetv.title')} emptyBody={t('livetv.empty')} />
        )}
      </View>
    );
  }

  // One array serves the count, the list and the player's ring, so that they agree on the order.
  const channels = channelsOfGroup(openId, lists, indexes);
  const label = groupName(openId, groups.find(({ id }) => id === openId)?.category?.name);
  // The ring hands the player the whole group and the place in it: the third channel gives index
  // 2. indexOf compares objects, so the channel has to come from this same array.
  const watch = (channel: ChannelDto) =>
    playChannel(channel, {
      library,
      ring: { channels, index: channels.indexOf(channel), label },
      onFailure: showMessage,
    });
  // The group is switched in a callback, so for a locked one the change is left to pastTheLock.
  const open = (id: string) =>
    pastTheLock(!!groups.find((group) => group.id === id)?.isLocked, () => setOpenId(id));
  // The list's key joins playlist and group: a change of either mounts a new list, and nothing
  // such as a scroll position carries over from the old one. The text for an empty group also
  // stands inside Refreshable, so that it can be refreshed too.
  return (
    <View style={styles.page}>
      {header}
      <GroupBar label={label} count={channels.length} onPress={() => setChoosing(true)} />
      <Refreshable refresh={() => refetch({ throwOnError: true })}>
        {channels.length === 0 ? (
          <Text style={styles.empty}>{t(emptyGroupKey(openId))}</Text>
        ) : (
          <ChannelList
            key={`${playlistId} ${openId}`}
            channels={channels}
            hasStars
            isFavorites={openId === 'favorites'}
            onChoose={watch}
            label={label}
          />
        )}
      </Refreshable>
      <ChoiceSheet
        isOpen={isChoosing}
        title={t('m.live.groups')}
        choices={groups.map((group) => ({ ...group, label: groupName(group.id, group.category?.name) }))}
        selectedId={openId}
        onChoose={open}
        onClose={() => setChoosing(false)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.bg },
  empty: { ...text.body, flex: 1, padding: space.xl, color: colors.textSecondary, textAlign: 'center' },
});
