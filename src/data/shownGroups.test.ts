/*
 * Runs shownGroups over four fixed categories, two of them adult, and compares the result as one
 * line of text. Each case overrides only some of the usual rules, so it states just what it is
 * about. The text carries order, locks and section starts at once.
 */
import { expect, test } from 'vitest';
import type { CategoryDto } from '@/api/contracts/catalog';
import { shownGroups } from './shownGroups';

const category = (id: string, adult = false): CategoryDto => ({ id, kind: 'vod', name: id, adult });
/**
 * Adult and other categories alternate, so moving the adult ones last visibly changes the order.
 */
const categories = [category('late', true), category('drama'), category('night', true), category('kids')];

const usual = {
  playlistId: 'p',
  pinnedGroups: [] as string[],
  hidden: new Set<string>(),
  adultMode: 'pin' as 'pin' | 'hidden' | 'open',
  showsAdult: false,
  isAdultLast: true,
};

test.each<{ name: string; rules: Partial<typeof usual>; groups: string }>([
  { name: 'locked', rules: {}, groups: '| drama kids | late locked night locked' },
  {
    name: 'unlocked, in the provider’s order',
    rules: { showsAdult: true, isAdultLast: false },
    groups: '| late drama night kids',
  },
  { name: 'without adult ones', rules: { adultMode: 'hidden' }, groups: '| drama kids' },
  {
    name: 'pinned, whatever else they are, but not for their namesakes elsewhere',
    rules: { pinnedGroups: ['p:vod:kids', 'p:vod:night', 'p:live:drama', 'other:vod:drama'] },
    groups: '| night locked kids | drama | late locked',
  },
  {
    name: 'hidden, also when pinned',
    rules: { pinnedGroups: ['p:vod:kids', 'p:vod:drama'], hidden: new Set(['drama', 'late']) },
    groups: '| kids | night locked',
  },
  {
    name: 'pinned, but adult where nothing of it shows',
    rules: { pinnedGroups: ['p:vod:night'], adultMode: 'hidden' },
    groups: '| drama kids',
  },
])('groups, $name', ({ rules, groups }) => {
  // A locked `late` that opens its section reads `| late locked`. `isPinned` isn't in the text;
  // pinning shows only through order and bars.
  const shown = shownGroups(categories, { ...usual, ...rules }).map(
    ({ category: { id }, isLocked, startsSection }) =>
      `${startsSection ? '| ' : ''}${id}${isLocked ? ' locked' : ''}`,
  );
  expect(shown.join(' ')).toBe(groups);
});
