import { useState } from 'react';
import type { Library } from '@/data/catalog/catalogIndexes';
import { channelOf, type MatchChannel } from '@/data/sports/fixtureChannels';
import { playChannel } from './playChannel';

/** Plays a channel that shows a match; `failureKey` says why the last one didn't. */
export function useTuneIn(libraryNow: () => Library, onStart?: () => void) {
  const [failureKey, setFailureKey] = useState<string | null>(null);
  const tuneIn = (channel: MatchChannel) => {
    const library = libraryNow();
    setFailureKey(null);
    playChannel(channelOf(channel, library), { library, onStart, onFailure: setFailureKey });
  };
  return { tuneIn, failureKey };
}
