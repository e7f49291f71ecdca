import type { ChannelDto } from '@/api/contracts/catalog';
import { adultAccess, isAdult } from '@/data/adult';
import { pastTheLock } from '@/data/adultLock';
import type { Library } from '@/data/catalog/catalogIndexes';
import { buildLiveRing, type LiveRing } from '@/data/live/liveRing';
import { fetchStreamAccess } from '@/data/streams/streamAccess';
import { composeStream } from '@/data/streams/streams';
import { launch, startPlayback } from './launch';

type HowToPlay = {
  /** Where it is looked up. */
  library: Library;
  /** What zapping goes through; the channel's category unless the page has a list of its own. */
  ring?: LiveRing;
  /** It can't be played, and a text key says why; not called when the user has gone elsewhere meanwhile. */
  onFailure: (reasonKey: string) => void;
};

/** Plays a channel from whichever page, once the lock lets it pass. */
export const playChannel = (channel: ChannelDto, { library, ring, onFailure }: HowToPlay) =>
  pastTheLock(isAdult(channel, library), () =>
    launch(
      () => fetchStreamAccess(channel.playlistId).catch(() => null),
      (streamAccess) => {
        if (!streamAccess) return onFailure('player.errorGeneric');
        if (!composeStream(streamAccess, 'live', channel)) return onFailure('matchday.tuneUnavailable');
        const found = ring ?? buildLiveRing(channel, library, adultAccess() === 'open');
        startPlayback({ type: 'live', streamAccess, ...found });
      },
    ),
  );
