import { useTranslation } from 'react-i18next';
import { usePhoneLibrary } from '@/data/phoneLists';
import { chooseGroup, usePageState } from '@/phone/player/pageState';
import { GroupBar } from '@/phone/ui/GroupBar';
import { usePlaying } from '@/playback/usePlaying';
import { RingChannels } from './RingChannels';
import { useGroupChannels } from './useGroupChannels';

/** The channels of the chosen group. */
export function GroupChannels() {
  const { t } = useTranslation();
  const playlistId = usePlaying((state) => state.channel?.playlistId);
  const { categoryNameById } = usePhoneLibrary(playlistId).indexes;
  const groupId = usePageState((state) => state.groupId);
  const channels = useGroupChannels(groupId);
  const label = categoryNameById.get(groupId ?? '') ?? t('m.live.allChannels');
  return (
    <>
      <GroupBar label={label} count={channels.length} onPress={() => chooseGroup(true)} />
      <RingChannels key={groupId} channels={channels} label={label} />
    </>
  );
}
