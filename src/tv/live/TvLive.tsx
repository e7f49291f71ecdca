/*
 * Shows live TV as two panes, groups on the left and the channels of the open group on the right.
 * Focusing an unlocked group hands its id to the preview, OK commits it through the lock, and the
 * store in openGroup decides which channels are drawn. Back leads from the channels to the groups
 * before it is left to others. A long OK on a channel opens a sheet over both panes.
 */
import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { ChannelDto } from '@/api/contracts/catalog';
import { useAdultVisible } from '@/data/adult';
import { pastTheLock } from '@/data/adultLock';
import { useCatalogStore, useLibrary } from '@/data/catalog/catalogStore';
import { besideNumber, emptyGroupKey, useGroupName } from '@/data/live/groupTexts';
import { channelsOfGroup, firstGroup, isGroupOpen, type LiveGroup } from '@/data/live/liveGroups';
import { useLiveLibrary } from '@/data/live/liveLibrary';
import { usePreferencesQuery } from '@/data/preferences';
import { TVFocusGuideView } from '@/native/focus/TVFocusGuideView';
import type { FocusGuideRef } from '@/native/focus/types';
import { playChannel } from '@/playback/playChannel';
import { registerBackHandler } from '@/tv/shell/backKeys';
import { showMessage } from '@/tv/shell/Message';
import { NoLibrary } from '@/tv/shell/NoLibrary';
import { PlaylistSwitch } from '@/tv/shell/PlaylistSwitch';
import { openPage, useCanvasActive, useTvShell } from '@/tv/shell/shell';
import { StateMessage } from '@/tv/ui/StateMessage';
import { text, theme, tvMetrics } from '@/tv/ui/theme';
import { useBeginningKnown } from '@/tv/ui/useBeginningKnown';
import { usePreview } from '@/tv/ui/usePreview';
import { ChannelList } from './ChannelList';
import { ChannelSheet } from './ChannelSheet';
import { GroupList } from './GroupList';
import { commitGroup, useLiveGroup } from './openGroup';

/**
 * LiveScreen chooses its start group once, when it mounts, so it is mounted only after the
 * beginning is known. Mounted earlier, it would choose from groups that may still change.
 */
export function TvLive() {
  const { t } = useTranslation();
  const hasPlaylist = useCatalogStore(({ playlistId }) => playlistId !== null);
  const isKnown = useBeginningKnown();
  if (!hasPlaylist) return <NoLibrary title={t('livetv.title')} body={t('livetv.empty')} />;
  return isKnown ? <LiveScreen /> : <StateMessage loading message={t('common.loading')} />;
}

function LiveScreen() {
  const { t } = useTranslation();
  const groupName = useGroupName();
  const { groups, lists, indexes, followed, startId } = useOpenGroups();
  const openId = useLiveGroup(({ id }) => id);
  // May be undefined while the store names a group that is not in the list; it is used only for
  // the category name, so the title still gets drawn.
  const open = groups.find(({ id }) => id === openId);
  const channels = channelsOfGroup(openId, lists, indexes);
  const isShown = useTvShell(({ route }) => route === 'live');
  // useCanvasActive stands first so that it runs on every render. Behind the or, it would be
  // skipped whenever another route shows, and the order of hooks would break.
  const isCovered = !useCanvasActive() || !isShown;
  const playingId = usePlayingId();
  // Keeps the watch call made at the long press, with the channels and index of that moment, so a
  // list that changes under the sheet cannot shift the index to another channel.
  const [sheet, setSheet] = useState<{ channel: ChannelDto; watch: () => void } | null>(null);

  const preview = usePreview(commitGroup);
  useEffect(() => {
    if (isCovered) preview.drop();
  }, [isCovered, preview]);
  const groupsGuide = useRef<FocusGuideRef>(null);
  // A ref, because the back handler is registered once and must still read the latest value, and
  // because focus moves need no render.
  const isInChannels = useRef(false);
  useEffect(
    () =>
      registerBackHandler('live', () => {
        // The flag is cleared at once, without waiting for the groups to report focus, so a second
        // quick Back returns false here.
        if (!isInChannels.current) return false;
        isInChannels.current = false;
        groupsGuide.current?.requestTVFocus();
        return true;
      }),
    [],
  );

  // The preview is dropped first so that an earlier focused group cannot take over while the lock
  // is being asked. The commit runs only if pastTheLock calls back.
  const openGroup = (group: LiveGroup) => {
    preview.drop();
    pastTheLock(group.isLocked, () => commitGroup(group.id));
  };
  // Hands over the whole list and the index in it, not just the channel: the second of three
  // channels goes as index 1 with all three in the ring. The library is read at the press, so the
  // screen does not follow it.
  const watch = (channel: ChannelDto, index: number) =>
    playChannel(channel, {
      library: useCatalogStore.getState(),
      ring: { channels, index, label: groupName(openId, open?.category?.name) },
      onFailure: showMessage,
    });
  // Wraps an action into a handler that takes the sheet away first and then acts, so the sheet
  // does not stay over the player or the guide.
  const closing = (action: () => void) => () => {
    setSheet(null);
    action();
  };

  return (
    <View style={styles.screen}>
      <TVFocusGuideView ref={groupsGuide} autoFocus trapFocusDown style={styles.groups}>
        <PlaylistSwitch caption={t('tv.live.groups')} />
        <GroupList
          groups={groups}
          openId={openId}
          startId={startId}
          covered={isCovered}
          onFocusGroup={({ id, isLocked }) => {
            isInChannels.current = false;
            // A locked group gives null, so merely passing over it never names it to the preview;
            // it can open only through OK and openGroup.
            preview.focus(isLocked ? null : id);
          }}
          onOpenGroup={openGroup}
        />
      </TVFocusGuideView>
      <TVFocusGuideView trapFocusUp trapFocusDown style={styles.channels}>
        <Text numberOfLines={1} style={styles.title} testID="channels-title">
          {`${besideNumber(groupName(openId, open?.category?.name))}   ·   ${t('tv.live.channelsCount', { count: channels.length })}`}
        </Text>
        {channels.length === 0 ? (
          <Text style={styles.empty}>{t(emptyGroupKey(openId))}</Text>
        ) : (
          <ChannelList
            key={openId}
            channels={channels}
            followed={followed}
            playingId={playingId}
            covered={isCovered}
            onFocusChannel={() => {
              isInChannels.current = true;
              preview.drop();
            }}
            onWatch={watch}
            onOptions={(channel, index) => setSheet({ channel, watch: () => watch(channel, index) })}
          />
        )}
      </TVFocusGuideView>
      {sheet && (
        <ChannelSheet
          channel={sheet.channel}
          watch={{ label: t('common.watch'), onPress: closing(sheet.watch) }}
          actions={[{ label: t('tv.guide.title'), onPress: closing(() => openPage('guide', {})) }]}
          onClose={() => setSheet(null)}
        />
      )}
    </View>
  );
}

/** The groups and their channels, and a group that is there is always the open one. */
function useOpenGroups() {
  const { data: preferences } = usePreferencesQuery();
  // Until the preferences have loaded, the adult mode counts as 'pin'.
  const library = useLiveLibrary(useLibrary(), preferences?.adultMode ?? 'pin', useAdultVisible());
  const { groups } = library;
  // Chosen once per mount. The store begins with 'history', which leads to the first group;
  // another id is kept if that group is still open, else 'all' is taken.
  const [startId] = useState(() => {
    const { id } = useLiveGroup.getState();
    if (id === 'history') return firstGroup(groups);
    return isGroupOpen(id, groups) ? id : 'all';
  });
  useEffect(() => commitGroup(startId), [startId]);
  // Reads the store, not startId, so at mount it checks what the effect above has just committed.
  // Later, when the open group disappears from the groups, 'all' takes its place.
  useEffect(() => {
    if (!isGroupOpen(useLiveGroup.getState().id, groups)) commitGroup('all');
  }, [groups]);
  return { ...library, startId };
}

/** Also after the player has closed: that is where the user comes from. */
function usePlayingId(): string | null {
  const playing = useTvShell(({ playback }) =>
    playback?.type === 'live' ? (playback.channels[playback.index]?.id ?? null) : null,
  );
  const last = useRef(playing);
  // Only a real id overwrites the last one: after channel "a" the value stays "a" when playback
  // ends or a film starts. It is null until a channel has played during this mount.
  if (playing) last.current = playing;
  return last.current;
}

const { colors } = theme;

const styles = StyleSheet.create({
  screen: {
    flex: 1,
    flexDirection: 'row',
    paddingVertical: tvMetrics.overscanY,
    paddingLeft: tvMetrics.contentLeft,
    paddingRight: tvMetrics.overscanX,
  },
  groups: {
    width: tvMetrics.categoryPaneWidth,
    borderRightWidth: 1,
    borderRightColor: colors.outline,
  },
  channels: { flex: 1, paddingLeft: 12 },
  title: { ...text.caption, fontWeight: '700', height: 24, paddingHorizontal: 10 },
  empty: { ...text.body, margin: 10, color: colors.textSecondary },
});
