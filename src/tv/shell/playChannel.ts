import type { ChannelDto } from '@/api/contracts/catalog';
import { adultAccess, isAdult } from '@/data/adult';
import { useCatalogStore } from '@/data/catalog/catalogStore';
import { buildLiveRing, type LiveRing } from '@/data/live/liveRing';
import { fetchStreamAccess } from '@/data/streams/streamAccess';
import { composeStream } from '@/data/streams/streams';
import { launch } from './launch';
import { pastTheLock } from './lock';
import { startPlayback } from './shell';

type HowToPlay = {
  /** What zapping goes through; the channel's category unless the page has a list of its own. */
  ring?: LiveRing;
  /** It can't be played, and a text key says why; not called when the user has gone elsewhere meanwhile. */
  onFailure: (reasonKey: string) => void;
};

/** Plays a channel from whichever page, once the lock lets it pass. */
export const playChannel = (channel: ChannelDto, { ring, onFailure }: HowToPlay) =>
  pastTheLock(isAdult(channel, useCatalogStore.getState()), () =>
    launch(
      () => fetchStreamAccess(channel.playlistId).catch(() => null),
      (streamAccess) => {
        if (!streamAccess) return onFailure('player.errorGeneric');
        if (!composeStream(streamAccess, 'live', channel)) return onFailure('matchday.tuneUnavailable');
        const found = ring ?? buildLiveRing(channel, useCatalogStore.getState(), adultAccess() === 'open');
        startPlayback({ type: 'live', streamAccess, ...found });
      },
    ),
  );
