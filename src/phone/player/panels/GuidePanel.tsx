/*
 * Shows the playing channel's programmes day by day over the full picture, and starts a replay of
 * the one picked. The chosen day id marks the choice, gives the list its offset and is its key, so
 * each day gets a fresh list.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text } from 'react-native';
import type { ChannelDto } from '@/api/contracts/catalog';
import { useDayChoices } from '@/data/guide/dayChoices';
import { ProgrammeList } from '@/phone/guide/ProgrammeList';
import { replayProgramme } from '@/phone/player/choosing';
import { ChannelLogo } from '@/phone/ui/ChannelLogo';
import { text } from '@/phone/ui/theme';
import { usePlayer, usePlaying } from '@/playback/usePlaying';
import { Panel } from './Panel';
import { PanelChoices } from './PanelChoices';

/** The days of the channel that plays, over the full picture. */
export function GuidePanel() {
  const channel = usePlaying((state) => state.channel);
  return channel && <ChannelDays channel={channel} />;
}

/**
 * Kept apart from GuidePanel because its hooks need a channel, and hooks can't be called
 * conditionally. Without a channel it is never mounted.
 */
function ChannelDays({ channel }: { channel: ChannelDto }) {
  const { t } = useTranslation();
  const player = usePlayer();
  const days = useDayChoices(channel);
  // Ids are texts, and Number turns them into the offset: '0' opens the list at offset 0.
  const [dayId, choose] = useState('0');
  return (
    <Panel
      head={
        <>
          <ChannelLogo channel={channel} size={40} />
          <Text role="heading" numberOfLines={1} style={styles.name}>
            {channel.name}
          </Text>
        </>
      }
      choices={
        <PanelChoices choices={days} chosenId={dayId} onChoose={choose} label={t('m.player.selectDay')} />
      }
    >
      <ProgrammeList
        key={dayId}
        channel={channel}
        offset={Number(dayId)}
        onReplay={(programme) => replayProgramme(player, channel, programme)}
      />
    </Panel>
  );
}

const styles = StyleSheet.create({ name: { ...text.title, flex: 1 } });
