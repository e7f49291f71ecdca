import { expect, test } from 'vitest';
import type { CategoryDto, ChannelDto } from '@/api/contracts/catalog';
import { buildIndexes } from '@/data/catalog/catalogIndexes';
import { labelOfRing, panelGroups } from './panelGroups';

const category = (id: string, adult = false): CategoryDto => ({ id, kind: 'live', name: `The ${id}`, adult });
const channel = (name: string, categoryExtId: string | null) =>
  ({ id: name, name, categoryExtId }) as ChannelDto;

const indexes = await buildIndexes({
  playlistId: 'p',
  version: '1',
  categories: [category('late', true), category('news'), category('kids')],
  channels: [],
  movies: [],
  series: [],
});

test.each([
  {
    name: 'locked: adult ones come last, and not as the first thing',
    changes: {},
    groups: 'ring all favorites | cat-news cat-kids | cat-late locked',
  },
  {
    name: 'hidden, and one that the user took out',
    changes: { adultMode: 'hidden' as const, hidden: new Set(['kids']), hasHistory: true },
    groups: 'ring all favorites history | cat-news',
  },
])('groups, $name', ({ changes, groups }) => {
  const inputs = {
    indexes,
    ringLabel: null,
    adultMode: 'pin' as const,
    showsAdult: false,
    hidden: new Set<string>(),
    hasHistory: false,
  };
  const found = panelGroups({ ...inputs, ...changes }).map(
    ({ id, isLocked, startsSection }) => `${startsSection ? '| ' : ''}${id}${isLocked ? ' locked' : ''}`,
  );
  expect(found.join(' ')).toBe(groups);
});

test.each([
  { ring: [channel('a', 'news'), channel('b', 'news')], label: 'The news' },
  { ring: [channel('a', 'news'), channel('b', 'kids')], label: null },
  { ring: [channel('Alone', null)], label: 'Alone' },
  { ring: [channel('Of another playlist', 'elsewhere')], label: 'Of another playlist' },
  { ring: [channel('a', null), channel('b', null)], label: null },
])('a ring without a name is $label', ({ ring, label }) => {
  expect(labelOfRing(ring, indexes)).toBe(label);
});
