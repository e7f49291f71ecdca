/*
 * Checks that the library made from a phone's list finds channels by name and by id, and that a
 * channel counts as adult through its category.
 */
import { expect, test } from 'vitest';
import type { ChannelDto } from '@/api/contracts/catalog';
import type { ShelfItem } from '@/api/contracts/home';
import { isAdultItem } from './adult';
import { libraryOf } from './phoneLibrary';
import type { PhoneList } from './phoneLists';
import { channelOf } from './sports/fixtureChannels';

const channel = (id: string, categoryExtId: string) =>
  ({ id, playlistId: 'p', extId: id, name: id, categoryExtId }) as ChannelDto;

test('a phone finds a channel that was watched or that a match names, and knows which are adult', async () => {
  const list: PhoneList = {
    playlistId: 'p',
    version: '1',
    categories: [
      { id: 'news', kind: 'live', name: 'News', adult: false },
      { id: 'late', kind: 'live', name: 'Late', adult: true },
    ],
    channels: [channel('one', 'news'), channel('two', 'late')],
  };
  const library = await libraryOf(list);
  // The name differs from `one` in its capital and the space at its end, and still has to lead to
  // that channel.
  const named = { playlistId: 'p', channelId: '', extId: '', channelName: 'One ', logoUrl: null };
  expect(channelOf(named, library)).toBe(list.channels[0]);
  const watched = (itemId: string) =>
    ({ type: 'resume', data: { kind: 'live', playRef: { itemId } } }) as ShelfItem;
  expect(['one', 'two'].map((id) => isAdultItem(watched(id), library))).toEqual([false, true]);
  // The same list object must give the same library, not an equal one built again.
  expect(await libraryOf(list)).toBe(library);
});
