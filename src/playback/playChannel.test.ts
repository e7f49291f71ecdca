/*
 * Checks what stands between choosing a channel and its start: first the adult lock, then whether
 * it can have an address. The mode and the stream access are put straight into the query client,
 * and a mocked stage records what starts.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { ChannelDto } from '@/api/contracts/catalog';
import { relockAdultGate } from '@/app/adultGate';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { cancelPin, useAdultLock } from '@/data/adultLock';
import { EMPTY_INDEXES } from '@/data/catalog/catalogIndexes';
import { setStage } from './launch';
import { playChannel } from './playChannel';

const channel = {
  id: 'c',
  playlistId: 'p',
  extId: '1',
  name: 'Late',
  adult: true,
  streamUrl: 'http://x/1',
} as ChannelDto;
const library = { playlistId: null, indexes: EMPTY_INDEXES };

const play = vi.fn();
setStage({ place: () => 'here', play });

beforeEach(() => {
  play.mockClear();
  cancelPin();
  // An unlock left over from another test would let the PIN case play.
  relockAdultGate();
  queryClient.setQueryData(keys.streamAccess('p'), { playlistId: 'p', kind: 'direct' });
});

// A hidden channel neither plays, asks nor reports a failure.
test.each([
  { adultMode: 'open', plays: 1, asks: false },
  { adultMode: 'pin', plays: 0, asks: true },
  { adultMode: 'hidden', plays: 0, asks: false },
])('an adult channel in mode $adultMode', ({ adultMode, plays, asks }) => {
  queryClient.setQueryData(keys.preferences, { adultMode });
  const onFailure = vi.fn();
  playChannel(channel, { library, onFailure });
  expect(play).toHaveBeenCalledTimes(plays);
  expect(useAdultLock.getState().awaitsPin !== null).toBe(asks);
  expect(onFailure).not.toHaveBeenCalled();
});

test('says that a channel has no address, instead of opening a black player', () => {
  queryClient.setQueryData(keys.preferences, { adultMode: 'open' });
  const onFailure = vi.fn();
  // The account is known here and is a direct one, so without a streamUrl no stream can be
  // composed, even though the channel has an extId.
  playChannel({ ...channel, streamUrl: null }, { library, onFailure });
  expect(onFailure).toHaveBeenCalledWith('matchday.tuneUnavailable');
  expect(play).not.toHaveBeenCalled();
  // Its account may know one, and the player waits for that.
  queryClient.removeQueries({ queryKey: keys.streamAccess('p') });
  // Now the extId alone is enough to go on.
  playChannel({ ...channel, streamUrl: null }, { library, onFailure });
  expect(play).toHaveBeenCalled();
});
