/*
 * Checks what playing a channel leads to: an adult channel in three modes, before and after the
 * PIN, and a channel without an address. The lock, the launch and the shell store are the real
 * ones; preferences and stream access are put into the query cache, and the outcome is read from
 * the shell's state.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { ChannelDto } from '@/api/contracts/catalog';
import { relockAdultGate } from '@/app/adultGate';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { unlock } from './lock';
import { playChannel } from './playChannel';
import { resetShell, useTvShell } from './shell';

const channel = {
  id: 'c',
  playlistId: 'p',
  extId: '1',
  name: 'Late',
  adult: true,
  streamUrl: 'http://x/1',
} as ChannelDto;
const sees = () => {
  const { playback, awaitsPin } = useTvShell.getState();
  return playback ? 'plays' : awaitsPin ? 'asks' : 'nothing';
};

// Each case ends by unlocking, so without the relock the 'pin' case could find the gate open
// already.
beforeEach(() => {
  resetShell();
  relockAdultGate();
  queryClient.setQueryData(keys.streamAccess('p'), { playlistId: 'p', kind: 'direct' });
});

// In 'hidden' the lock neither runs the action nor keeps it, so the later unlock finds nothing to
// play.
test.each([
  { adultMode: 'open', first: 'plays', afterPin: 'plays' },
  { adultMode: 'pin', first: 'asks', afterPin: 'plays' },
  { adultMode: 'hidden', first: 'nothing', afterPin: 'nothing' },
])('an adult channel in mode $adultMode', async ({ adultMode, first, afterPin }) => {
  queryClient.setQueryData(keys.preferences, { adultMode });
  const onFailure = vi.fn();
  playChannel(channel, { onFailure });
  // 'nothing' is also true right after the call, so a turn of the timer queue gives an unwanted
  // playback time to show.
  await new Promise((resolve) => setTimeout(resolve));
  await vi.waitFor(() => expect(sees()).toBe(first));
  unlock();
  await vi.waitFor(() => expect(sees()).toBe(afterPin));
  expect(onFailure).not.toHaveBeenCalled();
});

// Access is there but no stream can be composed, hence this key and not 'player.errorGeneric',
// which stands for access that could not be fetched.
test('says that a channel has no address, instead of opening a black player', async () => {
  queryClient.setQueryData(keys.preferences, { adultMode: 'open' });
  const onFailure = vi.fn();
  playChannel({ ...channel, streamUrl: null }, { onFailure });
  await vi.waitFor(() => expect(onFailure).toHaveBeenCalledWith('matchday.tuneUnavailable'));
  expect(sees()).toBe('nothing');
});
