/*
 * Checks where a shelf card or a reminder leads: to a page, to the player, to the PIN prompt or to
 * a text key that says why not. Pages and failure keys are collected in one list, so their order
 * shows too, while starts of playback arrive at the mocked stage. The adult mode and the stream
 * access are read from the shared query client, which is why they are set anew before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { ChannelDto } from '@/api/contracts/catalog';
import type { ShelfItem } from '@/api/contracts/home';
import type { ReminderDto } from '@/api/contracts/userData';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { cancelPin, useAdultLock } from '@/data/adultLock';
import { EMPTY_INDEXES } from '@/data/catalog/catalogIndexes';
import { setStage } from './launch';
import { openItem, openReminder } from './openItem';

const channel = { id: 'c', playlistId: 'p', extId: '1', name: 'One', streamUrl: 'http://tv/1' };
const begun = { canonicalRef: 'tmdb:1', kind: 'movie', title: 'Film', positionSec: 100, playRef: null };
const film = { id: 'f', playlistId: 'p', extId: '2', name: 'Film', tmdbId: null };
/**
 * Nothing on the channel itself marks it as adult; its category is in adultCategoryIds below.
 */
const locked = { id: 'x', playlistId: 'p', extId: '3', categoryExtId: 'late' };
const library = {
  playlistId: 'p',
  indexes: {
    ...EMPTY_INDEXES,
    sortedChannels: [locked, channel] as never[],
    adultCategoryIds: new Set(['late']),
  },
};

let happened: string[] = [];
const how = {
  library,
  openPage: ({ page }: { page: string }) => void happened.push(page),
  onFailure: (reasonKey: string) => void happened.push(reasonKey),
};
const play = vi.fn();
setStage({ place: () => 'here', play });

beforeEach(() => {
  happened = [];
  play.mockClear();
  cancelPin();
  queryClient.setQueryData(keys.preferences, { adultMode: 'pin' });
  // With no known access, a channel counts as playable if it has a streamUrl or an extId. The
  // first case below therefore empties both.
  queryClient.removeQueries({ queryKey: keys.streamAccess('p') });
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('offline')));
});

test.each([
  {
    name: 'a channel says why',
    type: 'channel',
    data: { ...channel, extId: '', streamUrl: null },
    leads: ['matchday.tuneUnavailable'],
  },
  { name: 'a film has its page', type: 'movie', data: film, leads: ['film'] },
  { name: 'what was begun says why', type: 'resume', data: begun, leads: ['tv.detail.noSource'] },
  {
    name: 'so it does without a connection',
    type: 'resume',
    data: { ...begun, playRef: { playlistId: 'p', extId: '2' } },
    leads: ['errors.network'],
  },
  { name: 'a locked one asks first', type: 'movie', data: { ...film, adult: true }, leads: [], asks: true },
])('what can’t be played: $name', async ({ type, data, leads, asks = false }) => {
  vi.useFakeTimers();
  openItem({ type, data } as unknown as ShelfItem, how);
  // Resuming reports its failure asynchronously, so the promises need a chance to settle before
  // the list is compared.
  await vi.advanceTimersByTimeAsync(10_000);
  expect(play).not.toHaveBeenCalled();
  expect(happened).toEqual(leads);
  // The prompt is open exactly when awaitsPin is set. The locked film leaves the list empty, as
  // its page opens only after the PIN.
  expect(useAdultLock.getState().awaitsPin !== null).toBe(asks);
  vi.useRealTimers();
});

test('a reminder leads to its match, or to its channel: among those that may be seen, or of another list', () => {
  const open = (reminder: Partial<ReminderDto>) => openReminder(reminder as ReminderDto, how);
  open({ fixtureId: '7' });
  // This is the locked channel, which the lookup leaves out in PIN mode, and the reminder brings
  // no channel of its own to fall back on.
  open({ chosenChannelRef: 'p:3' });
  expect(happened).toEqual(['fixture', 'matchday.tuneUnavailable']);
  open({ chosenChannelRef: 'p:1' });
  // The index is 0 although the channel is second in the library: the ring holds just what may be
  // seen.
  expect(play.mock.lastCall![0]).toMatchObject({ index: 0, channels: [channel] });
  const other = { ...channel, id: 'o', playlistId: 'other' } as ChannelDto;
  open({ chosenChannelRef: 'other:1', channel: other });
  expect(play.mock.lastCall![0]).toMatchObject({ index: 0, channels: [other] });
  // The same foreign channel, now marked as adult: it is refused with a reason, without a PIN
  // prompt.
  open({ chosenChannelRef: 'other:1', channel: { ...other, adult: true } });
  expect(happened.at(-1)).toBe('matchday.tuneUnavailable');
  expect(play).toHaveBeenCalledTimes(2);
});
