/*
 * Checks which lists of films can be browsed, what they count and where a first visit begins.
 * `categoriesIn` builds a small catalog for a situation and runs the steps in order: locked titles
 * are taken out, the rest is sorted into lists, and the shown groups get their counts from these.
 * The tests then read either the rows or the lists themselves.
 */
import { expect, test } from 'vitest';
import type { ShelfItem } from '@/api/contracts/home';
import type { FollowRowDto } from '@/api/contracts/userData';
import { buildIndexes } from '@/data/catalog/catalogIndexes';
import { shownGroups } from '@/data/shownGroups';
import {
  ALL,
  type BrowsedTitle,
  begunTitles,
  CONTINUE,
  FAVORITES,
  firstList,
  listsToBrowse,
  savedTitles,
  titleCategories,
  unlockedTitles,
} from './titleLists';

/**
 * The count of 9 matches no list here, so a row with 9 shows the catalog's own number, as a locked
 * category does. The 0 of the others shows that their counts come from the lists.
 */
const category = (id: string, adult = false) =>
  ({ id, kind: 'vod', name: id, adult, count: adult ? 9 : 0 }) as const;
const film = (id: string, categoryExtId: string, more: Partial<BrowsedTitle> = {}) =>
  ({ id, extId: id, playlistId: 'p', name: id, tmdbId: null, categoryExtId, ...more }) as BrowsedTitle;

/**
 * The adult category stands first on purpose: the rows expect it last, and a first visit has to
 * pass it by.
 */
const categories = [category('late', true), category('drama'), category('comedy')];
/**
 * One film is adult by its own mark in a plain category, another only by its category.
 */
const films = [
  film('a', 'drama', { tmdbId: 1 }),
  film('b', 'drama', { adult: true }),
  film('c', 'late'),
  film('d', 'comedy'),
];

type Situation = {
  showsAdult?: boolean;
  adultMode?: 'pin' | 'hidden' | 'open';
  hiddenGroups?: string[];
  follows?: [kind: FollowRowDto['entityType'], ref: string][];
  watched?: string[];
};

/**
 * What a situation leaves out is the plainest case: PIN mode, still locked, nothing hidden, saved
 * or watched.
 */
async function categoriesIn(situation: Situation) {
  const { showsAdult = false, adultMode = 'pin', hiddenGroups = [], follows = [], watched = [] } = situation;
  const snapshot = { playlistId: 'p', version: '1', categories, channels: [], movies: [], series: [] };
  // Favorites and begun films are picked from these titles too, so a locked film can't turn up
  // there.
  const titles = unlockedTitles(
    films,
    { playlistId: 'p', indexes: await buildIndexes(snapshot) },
    showsAdult,
  );
  const hidden = new Set(hiddenGroups);
  const rows = follows.map(([entityType, entityRef]) => ({ entityType, entityRef }) as FollowRowDto);
  const items = watched.map(
    (itemId) => ({ type: 'resume', data: { kind: 'movie', playRef: { itemId } } }) as ShelfItem,
  );
  // Only browsing is told of the hidden groups; saved and begun films are picked from all unlocked
  // titles.
  const lists = new Map([
    ...listsToBrowse(titles, hidden),
    [FAVORITES, savedTitles(titles, rows, 'movie')],
    [CONTINUE, begunTitles(titles, items, 'movie')],
  ]);
  const groups = shownGroups(categories, {
    playlistId: 'p',
    pinnedGroups: [],
    hidden,
    adultMode,
    showsAdult,
    isAdultLast: true,
  });
  return { lists, shown: titleCategories(groups, lists) };
}

// Locked, films b and c drop out of the four. That leaves a and d: two in all, one in drama and
// one in comedy, while the adult category keeps the catalog's 9. Favorites and Continue stay in
// the rows at 0.
test.each<{ name: string; situation: Situation; rows: string }>([
  {
    name: 'locked: an adult film counts nowhere, whatever its category',
    situation: { follows: [['movie', 'item:b']], watched: ['b', 'c'] },
    rows: 'All:2 Favorites:0 Continue:0 drama:1 comedy:1 late:9 locked',
  },
  {
    name: 'hidden: their category is gone as well',
    situation: { adultMode: 'hidden' },
    rows: 'All:2 Favorites:0 Continue:0 drama:1 comedy:1',
  },
  {
    name: 'unlocked',
    situation: { showsAdult: true, follows: [['movie', 'item:b']], watched: ['c'] },
    rows: 'All:4 Favorites:1 Continue:1 drama:2 comedy:1 late:1',
  },
  {
    name: 'a hidden group leaves what is browsed, not what was saved or begun',
    situation: { hiddenGroups: ['drama'], follows: [['movie', 'tmdb:1']], watched: ['a'] },
    rows: 'All:1 Favorites:1 Continue:1 comedy:1 late:9 locked',
  },
  {
    name: 'a saved series isn’t the film with its number',
    situation: { follows: [['series', 'tmdb:1']] },
    rows: 'All:2 Favorites:0 Continue:0 drama:1 comedy:1 late:9 locked',
  },
])('categories, $name', async ({ situation, rows }) => {
  const names: Record<string, string> = { [ALL]: 'All', [FAVORITES]: 'Favorites', [CONTINUE]: 'Continue' };
  const { shown } = await categoriesIn(situation);
  const text = shown.map(
    ({ id, count, isLocked }) => `${names[id] ?? id}:${count}${isLocked ? ' locked' : ''}`,
  );
  expect(text.join(' ')).toBe(rows);
});

// Such a reference names the playlist as well. Film a exists here, but the second one belongs to
// another playlist and finds nothing.
test('a film that was saved in the player, by its provider’s number, stands among the favorites', async () => {
  const { lists } = await categoriesIn({
    follows: [
      ['movie', 'movie:p:d'],
      ['movie', 'movie:other:a'],
    ],
  });
  expect(lists.get(FAVORITES)!.map(({ id }) => id)).toEqual(['d']);
});

// 'gone' is in no catalog and is skipped; d stays before a, though the catalog has them the other
// way round.
test('what was begun stands in the order of watching', async () => {
  const { lists } = await categoriesIn({ watched: ['d', 'gone', 'a'] });
  expect(lists.get(CONTINUE)!.map(({ id }) => id)).toEqual(['d', 'a']);
});

// Each row takes away what the one before began with: begun films, then favorites, then the first
// category that isn't adult. With drama and comedy hidden only the adult one is left, so all
// titles come first.
test.each<{ name: string; situation: Situation; first: string }>([
  {
    name: 'at what was begun',
    situation: { watched: ['a'], follows: [['movie', 'item:d']] },
    first: CONTINUE,
  },
  { name: 'at favorites', situation: { follows: [['movie', 'item:d']] }, first: FAVORITES },
  { name: 'at a category that isn’t an adult one', situation: { showsAdult: true }, first: 'drama' },
  {
    name: 'at all titles',
    situation: { showsAdult: true, hiddenGroups: ['drama', 'comedy'] },
    first: ALL,
  },
])('a first visit begins $name', async ({ situation, first }) => {
  expect(firstList((await categoriesIn(situation)).shown)).toBe(first);
});
