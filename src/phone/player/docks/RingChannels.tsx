import { useTranslation } from 'react-i18next';
import { StyleSheet, Text } from 'react-native';
import type { ChannelDto } from '@/api/contracts/catalog';
import { watchChannel } from '@/phone/player/choosing';
import { ChannelList } from '@/phone/ui/ChannelList';
import { colors, space, text } from '@/phone/ui/theme';
import { usePlayer, usePlaying } from '@/playback/usePlaying';

type RingChannelsProps = {
  label: string;
  channels: readonly ChannelDto[];
};

/** Channels of a group, opening at the one that plays. Another group is another list: give it a `key`. */
export function RingChannels({ label, channels }: RingChannelsProps) {
  const { t } = useTranslation();
  const player = usePlayer();
  const playingId = usePlaying((state) => state.channel?.id);
  const isWhole = usePlaying(({ request, ring }) => request.type === 'live' && ring !== request.channels);
  if (channels.length === 0) return <Text style={styles.empty}>{t('m.live.groupEmpty')}</Text>;
  return (
    <ChannelList
      key={`${isWhole}`} // a channel comes alone, and the list that it stands in a moment later
      channels={channels}
      onChoose={(channel) => watchChannel(player, channel)}
      playingId={playingId}
      startId={playingId}
      place="panel"
      label={label}
    />
  );
}

const styles = StyleSheet.create({
  empty: { ...text.body, flex: 1, padding: space.xl, color: colors.textSecondary, textAlign: 'center' },
});
