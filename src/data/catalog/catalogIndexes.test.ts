/*
 * Passes small hand-made snapshots to `buildIndexes` and compares the resulting lists, mostly as
 * strings of ids. The builders fill in the fields a test doesn't care about, so each test states
 * just the numbers, names and categories its result depends on.
 */
import { expect, test } from 'vitest';
import type { CategoryDto, ChannelDto } from '@/api/contracts/catalog';
import { buildIndexes, type CatalogSnapshot } from './catalogIndexes';

const channel = (
  id: string,
  number: number | null,
  name = id,
  categoryExtId: string | null = null,
): ChannelDto => ({
  id,
  playlistId: 'p',
  extId: id,
  name,
  number,
  logoUrl: null,
  categoryExtId,
  epgChannelId: null,
  canonicalChannelId: null,
  streamUrl: null,
});
const category = (id: string, rest: Partial<CategoryDto> = {}): CategoryDto => ({
  id,
  kind: 'live',
  name: id,
  adult: false,
  ...rest,
});
const snapshot = (part: Partial<CatalogSnapshot>): CatalogSnapshot => ({
  playlistId: 'p',
  version: '1@en',
  categories: [],
  channels: [],
  movies: [],
  series: [],
  ...part,
});
const ids = (items: readonly { id: string }[] | undefined) => items?.map(({ id }) => id).join(' ');

test('channels stand by number, then by name, those without a number last', async () => {
  const channels = [
    channel('c', 2),
    channel('d', null, 'Zett'),
    channel('b', 1, 'Zoo'),
    channel('a', 1, 'Äther'),
    channel('e', null, 'alt'),
  ];
  // `a` and `b` share number 1, so the name decides: the collator puts Äther before Zoo, which
  // comparing character codes would not, and alt before Zett despite the capital.
  expect(ids((await buildIndexes(snapshot({ channels }))).sortedChannels)).toBe('a b c e d');
});

test('a long list is sorted as a whole, and equal channels keep their order', async () => {
  // Sorted in runs of 4000, 4000 and 1001: the third has no partner in the first round and is
  // merged with the other 8000 in the second. The numbers go 0, 19, 38 and so on below 100, so
  // each comes up many times.
  const channels = Array.from({ length: 9001 }, (_, i) => channel(`${i}`, (i * 7919) % 100, 'same'));
  const { sortedChannels } = await buildIndexes(snapshot({ channels }));
  expect(sortedChannels).toEqual(channels.toSorted((a, b) => a.number! - b.number!));
});

test('categories keep the provider’s order; an unnamed category still holds its channels', async () => {
  const indexes = await buildIndexes(
    snapshot({
      categories: [
        category('late', { sortOrder: 2 }),
        category('later', { sortOrder: 2, adult: true }),
        category('first'),
        category('films', { kind: 'vod' }),
      ],
      channels: [channel('2', 2, '2', 'lost'), channel('1', 1, '1', 'lost'), channel('free', 3)],
    }),
  );
  // `first` has no sort order and counts as 0; the other two tie at 2 and stay as given.
  expect(ids(indexes.categoriesByKind.live)).toBe('first late later');
  expect([...indexes.adultCategoryIds]).toEqual(['later']);
  expect(ids(indexes.channelsByCategory.get('lost'))).toBe('2 1');
  expect(ids(indexes.sortedChannelsByCategory.get('lost'))).toBe('1 2');
});
