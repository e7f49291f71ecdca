/*
 * Lets the viewer pick a channel over the full picture: groups on one side, the channels of the
 * open group on the other. The chosen id goes through useGroups, and the id that comes back
 * decides the channels, the mark and the list's key.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text } from 'react-native';
import { RingChannels } from '@/phone/player/docks/RingChannels';
import { useGroupChannels } from '@/phone/player/docks/useGroupChannels';
import { useGroups } from '@/phone/player/docks/useGroups';
import { text } from '@/phone/ui/theme';
import { usePlaying } from '@/playback/usePlaying';
import { Panel } from './Panel';
import { PanelChoices } from './PanelChoices';

/** Another channel, over the full picture. It begins with the group of the one that plays. */
export function ChannelPanel() {
  const { t } = useTranslation();
  const ownId = usePlaying((state) => state.channel?.categoryExtId);
  // Only the first render takes the playing channel's group; zapping later doesn't move the
  // choice. Null shows all channels.
  const [chosenId, choose] = useState(ownId ?? null);
  const { groups, open } = useGroups(chosenId);
  const channels = useGroupChannels(open.id);
  return (
    <Panel
      head={
        <Text role="heading" numberOfLines={1} style={styles.title}>
          {t('m.player.channelsTitle')}
        </Text>
      }
      choices={
        <PanelChoices choices={groups} chosenId={open.id} onChoose={choose} label={t('m.player.groups')} />
      }
    >
      <RingChannels key={open.id} channels={channels} label={open.label} />
    </Panel>
  );
}

const styles = StyleSheet.create({ title: { ...text.title, flex: 1 } });
