/*
 * Draws the panel over the picture and moves the focus between groups, channels and guide. The
 * area decides which column stands beside the channels, and openId whose channels are listed. To
 * move the focus, handlers change a counter or set a fresh object, and an effect asks for the
 * focus after the draw, when the target column exists. Arriving in the list or the guide sets the
 * area in turn, so the layout follows the focus.
 */
import { useEffect, useReducer, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { ChannelDto } from '@/api/contracts/catalog';
import { createTimer } from '@/app/timer';
import { pastTheLock } from '@/data/adultLock';
import { dayEntriesOf } from '@/data/guide/epgTables';
import { emptyGroupKey, useGroupName } from '@/data/live/groupTexts';
import type { GroupId, LiveGroup } from '@/data/live/liveGroups';
import { beginPaint } from '@/data/perfStore';
import { useHardwareBack } from '@/native/back';
import { TVFocusGuideView } from '@/native/focus/TVFocusGuideView';
import type { FocusGuideRef } from '@/native/focus/types';
import { linearGradient } from '@/native/motion';
import { ignoresClicks } from '@/native/onClick';
import { useRemoteEvents } from '@/native/remote';
import { usePlaying } from '@/playback/usePlaying';
import { GroupList } from '@/tv/live/GroupList';
import { showsPanel, useOsd } from '@/tv/player/osdStore';
import { text, tvMetrics } from '@/tv/ui/theme';
import { usePreview } from '@/tv/ui/usePreview';
import { ChannelColumn } from './ChannelColumn';
import { GuidePane, WIDE_GUIDE } from './GuidePane';
import { leaveSoon, watchChannel } from './panelActions';
import { RING } from './panelGroups';
import { usePanelLibrary } from './usePanelLibrary';

/** Running through the channels doesn't open the day of each. */
const SETTLE_MS = 200;

/** The other channels and what is on them, over the one that plays. */
export function OkPanel() {
  // Panel holds all of its state itself, so closing it forgets the open group and the next opening
  // begins at the ring again.
  return useOsd(showsPanel) ? <Panel /> : null;
}

/** Two columns at a time: the channels, with their groups at their left or the focused one's day at their right. */
function Panel() {
  // False while a menu opened from here lies on top. The panel then stays mounted with its state,
  // but it is hidden and leaves Back alone.
  const isFront = useOsd(({ zone }) => zone === 'panel');
  const playing = usePlaying(({ channel }) => channel);
  const { t } = useTranslation();
  const groupName = useGroupName();
  const [area, setArea] = useState<'groups' | 'channels' | 'guide'>('channels');
  const [openId, setOpenId] = useState<GroupId>(RING);
  const { groups, channels, channelsOf, followed } = usePanelLibrary(openId);
  const title = groupName(openId, groups.find(({ id }) => id === openId)?.category?.name);
  const showGroup = (id: GroupId) => {
    beginPaint(`group '${id}' resolve`);
    setOpenId(id);
  };
  const previewed = usePreview(showGroup);
  // The guide shows the rested channel, not the focused one, and begins with the one that plays.
  const { rested, focusChannel, restNow } = useRestedChannel(playing);
  // Goes to GuidePane as its visit, so a guide that was left shows today again.
  const [leavings, leaveGuide] = useReducer((count: number) => count + 1, 0);
  // A count and not a flag: a second request changes the value again and so runs the effect again.
  // At 0, on the first draw, the list isn't asked to take the focus.
  const [entries, enterList] = useReducer((count: number) => count + 1, 0);
  // A fresh object for each entry, so entering twice at the same channel still runs the effect
  // twice.
  const [entered, enterGuide] = useState<{ channel: ChannelDto | null } | null>(null);

  const panel = useRef<FocusGuideRef>(null);
  const list = useRef<FocusGuideRef>(null);
  const actions = useRef<FocusGuideRef>(null);
  const programmes = useRef<FocusGuideRef>(null);
  useEffect(() => {
    // Runs on opening, and again when a menu on top closes, to bring the focus back.
    if (isFront) panel.current?.requestTVFocus();
  }, [isFront]);
  useEffect(() => {
    if (entries > 0) list.current?.requestTVFocus();
  }, [entries]);
  // Only once its day is drawn: the user may be faster than the channel comes to rest.
  useEffect(() => {
    if (!entered) return;
    // Only a day known to be empty sends the focus to the actions. With no entries yet the length
    // is undefined, and the focus goes to the programmes.
    const hasNothing = entered.channel && dayEntriesOf(entered.channel, 0)?.length === 0;
    (hasNothing ? actions : programmes).current?.requestTVFocus();
  }, [entered]);
  useHardwareBack(() => {
    // Back leads from the groups or the guide to the channels first. From the channels, or when
    // the group has none, the press is left to be handled elsewhere.
    if (!isFront || area === 'channels' || channels.length === 0) return false;
    enterList();
    return true;
  });

  const openGroup = ({ id, isLocked }: LiveGroup) => {
    previewed.drop();
    // The group is shown inside the callback, so a locked one stays closed until pastTheLock calls
    // it.
    pastTheLock(isLocked, () => {
      showGroup(id);
      // Asks channelsOf for the new id, since channels still belongs to the group that was open at
      // the last draw. An empty group opens without taking the focus to its list.
      if (channelsOf(id).length > 0) enterList();
    });
  };
  useRemoteEvents(({ type }) => {
    if (type !== 'right') return;
    const id = previewed.drop(); // the user may be faster than the preview
    // Null means that no preview was waiting, so there is no group to catch up with. An empty
    // group gives the list nothing to focus.
    if (id === null || channelsOf(id).length === 0) return;
    showGroup(id);
    enterList();
  });
  const onFocusList = () => {
    previewed.drop();
    // Only coming back from the guide counts as a new visit; coming from the groups doesn't.
    if (area === 'guide') leaveGuide();
    setArea('channels');
  };
  // A list from a group is handed on with its title, the ring without one.
  const watch = (index: number) => watchChannel(channels, index, openId === RING ? undefined : title);
  const watchRested = (channel: ChannelDto) => {
    // Looked up by id in the list as it is now, so that the index fits the array passed to
    // watchChannel.
    const index = channels.findIndex(({ id }) => id === channel.id);
    if (index >= 0) watch(index);
    else watchChannel([channel], 0, channel.name); // a favorite until a moment ago
  };

  return (
    <View style={[styles.layer, !isFront && styles.hidden]} testID="panel">
      <View style={styles.place} onPointerDown={leaveSoon} {...ignoresClicks}>
        <TVFocusGuideView ref={panel} autoFocus style={styles.columns}>
          {area === 'groups' && (
            <View style={styles.groups}>
              <Text style={styles.caption}>{t('player.groups')}</Text>
              <GroupList
                groups={groups}
                openId={openId}
                startId={openId}
                covered={!isFront}
                onFocusGroup={({ id, isLocked }) => previewed.focus(isLocked || id === openId ? null : id)}
                onOpenGroup={openGroup}
              />
            </View>
          )}
          <TVFocusGuideView ref={list} onFocusWithin={onFocusList} style={styles.channels}>
            <Text numberOfLines={1} style={styles.title}>
              {title}
            </Text>
            <ChannelColumn
              key={openId}
              channels={channels}
              followed={followed}
              playingId={playing?.id ?? null}
              startsAtPlaying={openId === RING}
              covered={!isFront}
              onFocus={focusChannel}
              onWatch={watch}
              onExitLeft={() => setArea('groups')}
              onExitRight={() => enterGuide({ channel: restNow() })}
            />
            {channels.length === 0 && <Text style={styles.empty}>{t(emptyGroupKey(openId))}</Text>}
          </TVFocusGuideView>
          {area !== 'groups' && rested && (
            <GuidePane
              channel={rested}
              channels={channels}
              isWide={area === 'guide'}
              covered={!isFront}
              visit={leavings}
              actions={actions}
              programmes={programmes}
              onFocus={() => setArea('guide')}
              onWatch={() => watchRested(rested)}
            />
          )}
        </TVFocusGuideView>
      </View>
    </View>
  );
}

/** The channel whose day shows: the one that has kept the focus for a moment. */
function useRestedChannel(first: ChannelDto | null) {
  // The argument counts only on the first draw; a later change of the playing channel doesn't move
  // the guide.
  const [rested, setRested] = useState(first);
  // A ref, so that passing over a channel doesn't draw the panel again and restNow still reads the
  // latest one.
  const focused = useRef(first);
  const settle = useRef(createTimer()).current;
  // Stops a waiting timer at unmount, so it can't set the state of a closed panel.
  useEffect(() => settle.stop, [settle]);
  // Also returns the channel, because the caller needs it before the new state is drawn. If Right
  // comes 50 ms after a channel got the focus, the timer is stopped and that channel rests at
  // once.
  const restNow = () => {
    settle.stop();
    setRested(focused.current);
    return focused.current;
  };
  const focusChannel = (channel: ChannelDto) => {
    focused.current = channel;
    settle.start(SETTLE_MS, restNow);
  };
  return { rested, focusChannel, restNow };
}

const GAP = 16;
const CHANNELS_WIDTH = 340;
/**
 * The right edge of the wide guide beside the channels: 340 + 16 + 448 = 804, after the overscan
 * at the left. A change of either width moves the dark part of the gradient with it.
 */
const COLUMNS_END = tvMetrics.overscanX + CHANNELS_WIDTH + GAP + WIDE_GUIDE;

const styles = StyleSheet.create({
  layer: {
    ...StyleSheet.absoluteFill,
    alignItems: 'flex-start',
    paddingVertical: tvMetrics.overscanY,
    paddingHorizontal: tvMetrics.overscanX,
    // Dark up to where the day ends when it is wide: texts have to be read over a white picture, too.
    ...linearGradient(`90deg, rgba(0,0,0,0.84) ${COLUMNS_END}px, rgba(0,0,0,0.4)`),
  },
  hidden: { display: 'none' },
  /** As wide as its columns: a click beside them closes the panel. */
  place: { flex: 1 },
  columns: { flex: 1, flexDirection: 'row', gap: GAP },
  groups: { width: tvMetrics.categoryPaneWidth },
  channels: { width: CHANNELS_WIDTH },
  empty: { ...text.small, position: 'absolute', top: 34, left: 8 },
  caption: { ...text.kicker, height: 26, paddingHorizontal: 8 },
  title: { ...text.caption, fontWeight: '700', height: 26, paddingHorizontal: 8 },
});
