/*
 * Shows the guide of one channel and plays what is pressed in it. The live library gives the
 * channels, `useGuideChannel` picks one of them, and the bar at the top opens a sheet for another.
 * A choice from the sheet goes past the lock for adult channels before it takes hold. Without a
 * channel, the page says why there is nothing to see.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { ChannelDto } from '@/api/contracts/catalog';
import { isAdult } from '@/data/adult';
import { pastTheLock } from '@/data/adultLock';
import { emptyGroupKey } from '@/data/live/groupTexts';
import { useLiveLibrary } from '@/data/live/liveLibrary';
import { usePhoneLibrary } from '@/data/phoneLists';
import { usePreferencesQuery } from '@/data/preferences';
import { Touchable } from '@/native/touch/Touchable';
import { showMessage } from '@/phone/shell/Message';
import { NoList } from '@/phone/shell/NoList';
import { PlaylistChip } from '@/phone/shell/PlaylistChip';
import { ChannelLogo } from '@/phone/ui/ChannelLogo';
import { EmptyState } from '@/phone/ui/EmptyState';
import { ChevronDownIcon } from '@/phone/ui/icons';
import { PageHeader } from '@/phone/ui/PageHeader';
import { colors, mradius, space, text } from '@/phone/ui/theme';
import { playChannel } from '@/playback/playChannel';
import { playReplay } from '@/playback/programmeActions';
import { ChannelGuide } from './ChannelGuide';
import { ChannelSheet } from './ChannelSheet';
import { useGuideChannel } from './useGuideChannel';

/** The programmes of one channel, and the choice of another. */
export function GuidePage() {
  const { t } = useTranslation();
  const library = usePhoneLibrary();
  // Until the preferences are there, `pin` holds, so the page doesn't begin with a looser mode
  // than the user may have set.
  const adultMode = usePreferencesQuery().data?.adultMode ?? 'pin';
  // The last argument is false for `hidden` alone. With `pin`, and so also while the preferences
  // load, it is true.
  const { lists } = useLiveLibrary(library, adultMode, adultMode !== 'hidden');
  // The lists go in because the channel is picked from them. It may be missing, and the draw below
  // has to allow for that.
  const [channel, choose] = useGuideChannel(lists);
  const [isChoosing, setChoosing] = useState(false);
  // Shared by watching and replaying, so that a failure of either ends in the same kind of
  // message.
  const how = { library, onFailure: showMessage };
  const open = (other: ChannelDto) => {
    // The sheet is closed whatever the lock decides. `choose` is only handed on: if the lock
    // doesn't call it, the guide stays with the channel it had.
    setChoosing(false);
    pastTheLock(isAdult(other, library), () => choose(other.id));
  };
  // `ChannelGuide` has the channel as its `key`, so another channel begins at today again.
  // `ChannelSheet` has none, and so its search outlives the change. Without a channel there are
  // two cases: a playlist whose list of channels is empty gets the text for an empty group, and
  // whatever remains, such as no playlist at all, is left to `NoList`.
  return (
    <View style={styles.page}>
      <PageHeader title={t('watchlist.guide')} right={<PlaylistChip />} />
      {channel ? (
        <>
          <ChannelBar channel={channel} onPress={() => setChoosing(true)} />
          <ChannelGuide
            key={channel.id}
            channel={channel}
            onWatch={() => playChannel(channel, how)}
            onReplay={(programme) => playReplay(channel, programme, how)}
          />
          <ChannelSheet
            isOpen={isChoosing}
            channels={lists.all}
            shownId={channel.id}
            onChoose={open}
            onClose={() => setChoosing(false)}
          />
        </>
      ) : library.playlistId && lists.all.length === 0 ? (
        <EmptyState title={t('watchlist.guide')} body={t(emptyGroupKey('all'))} />
      ) : (
        <NoList title={t('watchlist.guide')} emptyBody={t('livetv.empty')} />
      )}
    </View>
  );
}

/**
 * The label says both what the press does and which channel is on show, since the texts inside
 * only name the channel.
 */
function ChannelBar({ channel, onPress }: { channel: ChannelDto; onPress: () => void }) {
  const { t } = useTranslation();
  return (
    <Touchable
      label={`${t('watchlist.selectChannel')} · ${channel.name}`}
      onPress={onPress}
      style={styles.bar}
    >
      <ChannelLogo channel={channel} size={44} />
      <View style={styles.names}>
        <Text style={text.kicker}>{t('watchlist.channel')}</Text>
        <Text numberOfLines={1} style={text.section}>
          {channel.name}
        </Text>
      </View>
      <ChevronDownIcon size={20} color={colors.textSecondary} />
    </Touchable>
  );
}

/**
 * `minWidth: 0` lets the names shrink, so a long one is cut to its single line and doesn't push
 * the arrow out of the bar.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.bg },
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 62,
    marginHorizontal: space.md,
    marginBottom: space.sm,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderColor: colors.outline,
    borderRadius: mradius.md,
    backgroundColor: colors.surface,
  },
  names: { flex: 1, minWidth: 0, marginHorizontal: 12 },
});
