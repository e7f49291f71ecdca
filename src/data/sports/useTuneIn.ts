import { useState } from 'react';
import type { ChannelDto } from '@/api/contracts/catalog';
import type { Library } from '@/data/catalog/catalogIndexes';
import { channelOf, type MatchChannel } from './fixtureChannels';

type Play = (channel: ChannelDto, how: { onFailure: (reasonKey: string) => void }) => void;

/** Plays a channel that shows a match; `failureKey` says why the last one didn't. */
export function useTuneIn(play: Play, library: () => Library) {
  const [failureKey, setFailureKey] = useState<string | null>(null);
  const tuneIn = (channel: MatchChannel) => {
    setFailureKey(null);
    play(channelOf(channel, library()), { onFailure: setFailureKey });
  };
  return { tuneIn, failureKey };
}
