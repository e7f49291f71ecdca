/*
 * Checks which groups become lanes of the guide and which of them comes first, from group lists
 * written as short text.
 */
import { expect, test } from 'vitest';
import type { CategoryDto } from '@/api/contracts/catalog';
import type { LiveGroup } from '@/data/live/liveGroups';
import { firstLane, lanesOf } from './lanes';

/** Like "favorites:2"; those beside the fixed ones are categories. */
const groups = (text: string) =>
  text.split(' ').map((group) => {
    const [id, count] = group.split(':');
    const category = id!.startsWith('cat-') ? ({ id } as CategoryDto) : null;
    return { id, count: Number(count), category } as LiveGroup;
  });

// Empty favorites stay a lane but give up the first place. The last row has no category, so the
// group of all channels steps in.
test.each([
  { all: 'all:9 favorites:2 history:1 cat-news:5', lanes: ['favorites', 'cat-news'], first: 'favorites' },
  { all: 'all:9 favorites:0 history:1 cat-news:5', lanes: ['favorites', 'cat-news'], first: 'cat-news' },
  { all: 'all:9 favorites:0 history:1', lanes: ['favorites', 'all'], first: 'all' },
])('of $all the guide shows $first first', ({ all, lanes, first }) => {
  const found = lanesOf(groups(all));
  expect(found.map(({ id }) => id)).toEqual(lanes);
  expect(firstLane(found).id).toBe(first);
});
