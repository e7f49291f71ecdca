/*
 * Checks how the groups of a live screen are chosen, counted, locked and opened. A small catalog
 * is indexed for real and then taken through the steps of `useLiveLibrary`: adult channels are
 * left out where the mode asks for it, the fixed lists are filled, and the playlist's groups get
 * their counts. The result is compared as one line of text, so order, counts, locks and section
 * starts are checked together.
 */
import { expect, test } from 'vitest';
import type { CategoryDto, ChannelDto } from '@/api/contracts/catalog';
import { buildIndexes } from '@/data/catalog/catalogIndexes';
import { channelRef } from '@/data/channels';
import { pickInOrder } from '@/data/home/continueWatching';
import { shownGroups } from '@/data/shownGroups';
import {
  categoryGroup,
  firstGroup,
  followedChannels,
  isGroupOpen,
  liveGroups,
  openChannels,
  withoutAdultChannels,
} from './liveGroups';

const category = (id: string, adult = false): CategoryDto => ({ id, kind: 'live', name: id, adult });
const channel = (id: string, categoryExtId: string) =>
  ({ id, extId: id, playlistId: 'p', name: id, number: null, categoryExtId }) as ChannelDto;
/**
 * Adult content is marked in two ways: by the category `late`, and by the channel `marked` inside
 * the ordinary `sport`. While locked, that leaves a and c, so `all` counts 2 of 4.
 */
const snapshot = {
  playlistId: 'p',
  version: '1',
  categories: [category('news'), category('late', true), category('sport')],
  channels: [
    channel('a', 'news'),
    channel('b', 'late'),
    channel('c', 'sport'),
    { ...channel('marked', 'sport'), adult: true },
  ],
  movies: [],
  series: [],
};

async function groupsOf(changes: {
  showsAdult?: boolean;
  adultMode?: 'pin' | 'hidden' | 'open';
  pinnedGroups?: string[];
  followed?: string[];
  watched?: string[];
  hidden?: string[];
}) {
  const {
    showsAdult = false,
    adultMode = 'pin',
    pinnedGroups = [],
    followed = [],
    watched = [],
    hidden = [],
  } = changes;
  const built = await buildIndexes(snapshot);
  // This thins out the category maps only; `sortedChannels` stays whole, so `openChannels` still
  // has to filter it.
  const indexes = adultMode === 'hidden' ? withoutAdultChannels(built) : built;
  const all = openChannels(indexes, showsAdult);
  const lists = {
    all,
    favorites: followedChannels(all, new Set(followed)),
    history: pickInOrder(all, watched, channelRef),
  };
  const categories = shownGroups(indexes.categoriesByKind.live, {
    playlistId: 'p',
    adultMode,
    showsAdult,
    isAdultLast: false,
    pinnedGroups,
    hidden: new Set(hidden),
  });
  return liveGroups(
    lists,
    categories.map((group) => categoryGroup(group, indexes)),
  );
}

const asText = (groups: Awaited<ReturnType<typeof groupsOf>>) =>
  groups
    .map(
      ({ id, count, isLocked, startsSection }) =>
        `${startsSection ? '| ' : ''}${id}:${count}${isLocked ? ' locked' : ''}`,
    )
    .join(' ');

// Category counts come from the index, not from `all`: while locked, `cat-sport:2` includes
// `marked`, though `all:2` doesn't. The hidden mode brings it down to 1. A pin belongs to one
// playlist, so `other:live:news` moves nothing. With `news` hidden, `all` still counts channel a,
// because it is `useLiveLibrary` that filters `all` by hidden groups.
test.each([
  {
    name: 'locked: adult channels count nowhere but in their group',
    changes: {},
    groups: 'all:2 favorites:0 history:0 | cat-news:1 cat-late:1 locked cat-sport:2',
  },
  {
    name: 'hidden: the group is gone as well',
    changes: { adultMode: 'hidden' as const },
    groups: 'all:2 favorites:0 history:0 | cat-news:1 cat-sport:1',
  },
  {
    name: 'unlocked, with one pinned',
    changes: { showsAdult: true, pinnedGroups: ['p:live:sport', 'other:live:news'], followed: ['p:b'] },
    groups: 'all:4 favorites:1 history:0 | cat-sport:2 | cat-news:1 cat-late:1',
  },
  {
    name: 'one hidden by the user',
    changes: { hidden: ['news'] },
    groups: 'all:2 favorites:0 history:0 | cat-late:1 locked cat-sport:2',
  },
])('groups, $name', async ({ changes, groups }) => {
  expect(asText(await groupsOf(changes))).toBe(groups);
});

test('a first visit begins at what was watched, then at favorites, then at the first open category', async () => {
  expect(firstGroup(await groupsOf({ watched: ['p:a'], followed: ['p:c'] }))).toBe('history');
  expect(firstGroup(await groupsOf({ followed: ['p:c'] }))).toBe('favorites');
  // Pinned or not, the adult `late` is passed over, so the visit begins at `news`.
  expect(firstGroup(await groupsOf({ pinnedGroups: ['p:live:late'] }))).toBe('cat-news');
});

test('a group of another playlist, or one that was locked again, isn’t open', async () => {
  const groups = await groupsOf({});
  expect(['all', 'cat-news', 'cat-late', 'cat-elsewhere'].map((id) => isGroupOpen(id, groups))).toEqual([
    true,
    true,
    false,
    false,
  ]);
});
