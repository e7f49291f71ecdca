/*
 * Checks how an answer of the service becomes the home: which items go while adult content is
 * locked, where matches end up and what happens to a shelf with nothing left. Small made-up
 * shelves run through `homeModel`, with real indexes where an item can only be judged by its
 * channel's category.
 */
import { expect, test } from 'vitest';
import type { HomeRes, ShelfItem } from '@/api/contracts/home';
import { buildIndexes, EMPTY_INDEXES } from '@/data/catalog/catalogIndexes';
import { homeModel } from './homeModel';

/**
 * The cast lets an item carry just the fields that a case needs.
 */
const item = (type: string, data: object) => ({ type, data }) as unknown as ShelfItem;
const home = (...items: ShelfItem[]): HomeRes => ({
  shelves: [{ id: 's', titleKey: 'home.s', layout: 'poster', ttlSec: 60, items }],
});

const categories = [{ id: 'late', kind: 'live' as const, name: 'Late', adult: true }];
/**
 * Nothing on the channel itself says adult; only its category `late` does, and only within
 * playlist `p`.
 */
const channel = { id: 'c1', playlistId: 'p', extId: '1', categoryExtId: 'late', name: 'Late 1' };

test.each([
  { name: 'a film that is marked', shelfItem: item('movie', { id: 'm', adult: true }), isAdult: true },
  { name: 'a channel of an adult group', shelfItem: item('channel', channel), isAdult: true },
  {
    name: 'a channel of another playlist whose group has the same id',
    shelfItem: item('channel', { ...channel, playlistId: 'q' }),
    isAdult: false,
  },
  {
    name: 'an adult film that was begun',
    shelfItem: item('resume', { canonicalRef: 'tmdb:1', kind: 'movie', adult: true }),
    isAdult: true,
  },
  {
    name: 'an adult channel that was watched',
    shelfItem: item('resume', { canonicalRef: 'channel:p:1', kind: 'live', playRef: { itemId: 'c1' } }),
    isAdult: true,
  },
])('locked, the home leaves out adult items: $name', async ({ shelfItem, isAdult }) => {
  const snapshot = {
    playlistId: 'p',
    version: '1',
    categories,
    channels: [channel as never],
    movies: [],
    series: [],
  };
  const library = { playlistId: 'p', indexes: await buildIndexes(snapshot) };
  const plain = item('movie', { id: 'plain' });
  // The plain film keeps the shelf from being emptied and dropped, so there is a shelf to count:
  // one item left if the other is adult, two if not.
  const [shelf] = homeModel(home(shelfItem, plain), false, library).shelves;
  expect(shelf?.items.length).toBe(isAdult ? 1 : 2);
  expect(homeModel(home(shelfItem, plain), true, library).shelves[0]?.items.length).toBe(2);
});

test('matches go to a strip of their own, and an emptied shelf goes', () => {
  // Both shelves have the layout `poster`, so the first is recognised as matches by its first item
  // alone. The second loses its only film to the lock.
  const model = homeModel(
    {
      shelves: [
        { ...home(item('fixture', { id: 'f' })).shelves[0]!, id: 'matches' },
        { ...home(item('movie', { id: 'm', adult: true })).shelves[0]!, id: 'adult' },
      ],
    },
    false,
    { playlistId: null, indexes: EMPTY_INDEXES },
  );
  expect([model.fixtures.map(({ id }) => id), model.shelves]).toEqual([['f'], []]);
});
