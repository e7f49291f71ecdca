import type { ChannelDto } from '@/api/contracts/catalog';
import { adultAccess, isAdult } from '@/data/adult';
import { pastTheLock } from '@/data/adultLock';
import type { Library } from '@/data/catalog/catalogIndexes';
import { buildLiveRing, type LiveRing } from '@/data/live/liveRing';
import { knownStreamAccess } from '@/data/streams/streamAccess';
import { composeStream } from '@/data/streams/streams';
import { startPlayback } from './launch';

type HowToPlay = {
  /** Where it is looked up. */
  library: Library;
  /** What zapping goes through; the channel's category unless the page has a list of its own. */
  ring?: LiveRing;
  onStart?: () => void;
  /** It can't be played, and a text key says why. */
  onFailure: (reasonKey: string) => void;
};

/** Plays a channel from whichever page, once the lock lets it pass. */
export const playChannel = (channel: ChannelDto, { library, ring, onStart, onFailure }: HowToPlay) =>
  pastTheLock(isAdult(channel, library), () => {
    if (!canHaveAddress(channel)) return onFailure('matchday.tuneUnavailable');
    startPlayback({ type: 'live', ...(ring ?? buildLiveRing(channel, library, adultAccess() === 'open')) });
    onStart?.();
  });

/** While its account isn't known, the player waits for that. */
function canHaveAddress(channel: ChannelDto): boolean {
  const access = knownStreamAccess(channel.playlistId);
  return access ? composeStream(access, 'live', channel) !== null : !!(channel.streamUrl || channel.extId);
}
