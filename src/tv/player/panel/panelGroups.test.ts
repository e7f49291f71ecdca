/*
 * Checks the name given to a ring that came without one: that of the category all its channels
 * share, that of its only channel, or none. The indexes are built once, from two categories and no
 * channels, since only category names are looked up.
 */
import { expect, test } from 'vitest';
import type { CategoryDto, ChannelDto } from '@/api/contracts/catalog';
import { buildIndexes } from '@/data/catalog/catalogIndexes';
import { labelOfRing } from './panelGroups';

const category = (id: string): CategoryDto => ({ id, kind: 'live', name: `The ${id}`, adult: false });
const channel = (name: string, categoryExtId: string | null) =>
  ({ id: name, name, categoryExtId }) as ChannelDto;

const indexes = await buildIndexes({
  playlistId: 'p',
  version: '1',
  categories: [category('news'), category('kids')],
  channels: [],
  movies: [],
  series: [],
});

// The indexes don't know 'elsewhere', so that channel falls back to its own name.
test.each([
  { ring: [channel('a', 'news'), channel('b', 'news')], label: 'The news' },
  { ring: [channel('a', 'news'), channel('b', 'kids')], label: null },
  { ring: [channel('Alone', null)], label: 'Alone' },
  { ring: [channel('Of another playlist', 'elsewhere')], label: 'Of another playlist' },
  { ring: [channel('a', null), channel('b', null)], label: null },
])('a ring without a name is $label', ({ ring, label }) => {
  expect(labelOfRing(ring, indexes)).toBe(label);
});
