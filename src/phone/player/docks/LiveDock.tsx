import { useDeferredValue, useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { ChannelDto } from '@/api/contracts/catalog';
import { ChannelGuide } from '@/phone/guide/ChannelGuide';
import { replayProgramme } from '@/phone/player/choosing';
import { usePlayer } from '@/playback/usePlaying';
import { GroupChannels } from './GroupChannels';
import { NowCard } from './NowCard';
import { Tabs } from './Tabs';

/** What is on, and the other channels or the rest of this one's day. */
export function LiveDock({ channel }: { channel: ChannelDto }) {
  const { t } = useTranslation();
  const player = usePlayer();
  const [tab, setTab] = useState<'channels' | 'guide'>('channels');
  // Drawing the list at once would hold up the first picture.
  const drawsList = useDeferredValue(true, false);
  const tabs = [
    { id: 'channels', label: t('m.player.channels') },
    { id: 'guide', label: t('player.guide') },
  ] as const;
  return (
    <>
      <NowCard channel={channel} />
      <Tabs tabs={tabs} shownId={tab} onChange={setTab} />
      {tab === 'channels' ? (
        drawsList && <GroupChannels />
      ) : (
        <ChannelGuide
          channel={channel}
          onReplay={(programme) => replayProgramme(player, channel, programme)}
        />
      )}
    </>
  );
}
