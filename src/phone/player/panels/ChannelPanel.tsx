import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text } from 'react-native';
import { RingChannels } from '@/phone/player/docks/RingChannels';
import { useGroupChannels } from '@/phone/player/docks/useGroupChannels';
import { ALL, useGroups } from '@/phone/player/docks/useGroups';
import { text } from '@/phone/ui/theme';
import { usePlaying } from '@/playback/usePlaying';
import { Panel } from './Panel';
import { PanelChoices } from './PanelChoices';

/** Another channel, over the full picture. It begins with the group of the one that plays. */
export function ChannelPanel() {
  const { t } = useTranslation();
  const groups = useGroups();
  const ownId = usePlaying((state) => state.channel?.categoryExtId);
  const [chosenId, choose] = useState(ownId ?? ALL);
  const chosen = groups.find(({ id }) => id === chosenId) ?? groups[0]!;
  const channels = useGroupChannels(chosen.id === ALL ? null : chosen.id);
  return (
    <Panel
      head={
        <Text role="heading" numberOfLines={1} style={styles.title}>
          {t('m.player.channelsTitle')}
        </Text>
      }
      choices={
        <PanelChoices choices={groups} chosenId={chosen.id} onChoose={choose} label={t('m.player.groups')} />
      }
    >
      <RingChannels key={chosen.id} channels={channels} label={chosen.label} />
    </Panel>
  );
}

const styles = StyleSheet.create({ title: { ...text.title, flex: 1 } });
