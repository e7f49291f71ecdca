/*
 * Checks which rails homeRails gives and in what order, comparing nothing but their ids. Each case
 * names the shelves that exist, and every one of them gets a single item, because a shelf with
 * nothing in it would be dropped. The last test holds the result against layoutRows, so that both
 * show one order.
 */
import { expect, test } from 'vitest';
import type { ChannelDto } from '@/api/contracts/catalog';
import type { ShelfDto } from '@/api/contracts/home';
import { AT_HAND, layoutRows } from '@/data/home/homeLayout';
import { homeRails } from './homeRails';

const channels = [{ id: 'one' } as ChannelDto];
const film = { type: 'tmdbMovie', data: { tmdbId: 1 } };
/** Of a list that has hardly any titles, what is new are channels. */
const shelf = (id: string) =>
  ({ id, items: [id === 'recently_added' ? { type: 'channel', data: channels[0] } : film] }) as ShelfDto;

// In the second case neither shelf of the user's own channels is filled, so the first channels
// take the place that the first of those two has in the order, here behind what was begun.
test.each([
  {
    name: 'what was begun comes first, then the channels that are the user’s',
    ids: ['sports_now', 'my_channels', 'continue_watching'],
    rails: ['continue_watching', 'my_channels', 'sports_now'],
  },
  {
    name: 'who has no channels yet gets the first ones',
    ids: ['sports_now', 'continue_watching'],
    rails: ['continue_watching', 'first_channels', 'sports_now'],
  },
  {
    name: 'the first channels don’t stand there twice',
    ids: ['recently_added', 'sports_now'],
    rails: ['first_channels', 'sports_now'],
  },
  {
    name: 'beside the user’s own, new channels have their shelf',
    ids: ['recently_added', 'my_channels'],
    rails: ['my_channels', 'recently_added'],
  },
  {
    name: 'their place is kept while they are awaited',
    ids: ['sports_now'],
    awaited: true,
    rails: ['first_channels', 'sports_now'],
  },
  {
    name: 'who has arranged the shelves finds them so, the first channels in the place of their own',
    ids: ['sports_now', 'continue_watching'],
    layout: [{ shelfId: 'sports_now' }, { shelfId: 'my_channels' }, { shelfId: 'continue_watching' }],
    rails: ['sports_now', 'first_channels', 'continue_watching'],
  },
  {
    name: 'who has hidden the channels gets none',
    ids: ['sports_now'],
    layout: [
      { shelfId: 'live_recent', hidden: true },
      { shelfId: 'my_channels', hidden: true },
    ],
    rails: ['sports_now'],
  },
])('$name', ({ ids, rails, layout, awaited = false }) => {
  // A layout entry is spread after the default, so its own `hidden` wins. Null for the channels is
  // not the same as an empty list: null keeps an empty rail in its place, an empty list gives no
  // rail.
  const shown = homeRails({
    shelves: ids.map(shelf),
    layout: layout?.map((entry) => ({ hidden: false, ...entry })) ?? null,
    channels: awaited ? null : channels,
  });
  expect(shown.map(({ id }) => id)).toEqual(rails);
});

test('the page where shelves are arranged begins with the order that home has', () => {
  const shelves = ['sports_now', 'my_channels', 'live_recent', 'my_list', 'continue_watching'].map(shelf);
  const shown = homeRails({ shelves, layout: null, channels }).map(({ id }) => id);
  const rows = layoutRows(null, shelves, AT_HAND).map(({ shelfId }) => shelfId);
  // Rows without a rail are filtered out, so that only the order counts. Both shelves of own
  // channels are filled here, so no first channels come in between.
  expect(rows.filter((id) => shown.includes(id))).toEqual(shown);
});
