import type { ChannelDto } from '@/api/contracts/catalog';
import type { EpgEntryDto } from '@/api/contracts/guide';
import { messageKeyOf } from '@/app/messageKeyOf';
import { replayPlayback } from '@/playback/replay';
import { launch } from '@/tv/shell/launch';
import { focusTransport, showInfo } from './osdState';
import { NEW_SOURCE, showToast, usePlayer } from './playerStore';
import { load, resetProgress, tune } from './playing';

/** Plays a programme that is over, over the channel that is on. */
export const startReplay = (channel: ChannelDto, programme: EpgEntryDto) =>
  launch(
    () => replayPlayback(channel, programme).catch(messageKeyOf),
    (found) => {
      if (usePlayer.getState().zone !== 'panel') return; // the user has moved on
      if (found === null) return showToast('player.catchupUnavailable');
      if (typeof found === 'string') return showToast(found);
      usePlayer.setState({ ...NEW_SOURCE, replay: { channel, programme }, button: 'live' });
      resetProgress();
      load({ url: found.url, isLive: false }, found.fallbackUrl);
      focusTransport();
    },
  );

/** From a replay to the channel that was on, whatever is open over it. */
export function returnToLive() {
  const { ring, ringIndex } = usePlayer.getState();
  tune(ring, ringIndex);
  usePlayer.setState({ menu: null, zone: 'video' });
  showInfo();
}
