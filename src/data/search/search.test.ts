/*
 * Checks the parts of the search that need neither React nor the service: folding, ranking and
 * merging of names, the subtitle of a title, and the list of recent searches.
 */
import { expect, test } from 'vitest';
import { EMPTY_INDEXES } from '@/data/catalog/catalogIndexes';
import { parseRecent, withQuery } from './recentSearches';
import { firstMatches, fold, mergeById } from './relevance';
import { titleLine } from './resultTexts';

/**
 * The name serves as the id too, so `mergeById` would merge two items of the same name.
 */
const items = (...names: string[]) => names.map((name) => ({ id: name, name }));

// In the first case the ranks are 0, 1, 2 and 3, in the expected order. In the second, "Z Red Fox"
// has rank 1; the other two have rank 2, as "xfox fox" is judged by its first hit at index 1, and
// the names decide between them.
test.each([
  {
    name: 'a beginning, then a word, then anywhere, then what the service knows by other names',
    query: 'office',
    local: ['Backoffice', 'The Office'],
    served: ['Das Büro', 'Office Space'],
    order: ['Office Space', 'The Office', 'Backoffice', 'Das Büro'],
  },
  {
    name: 'a hyphen begins no word, and the first place in a name counts',
    query: 'fox',
    local: ['A Red-Fox', 'xfox fox', 'Z Red Fox'],
    served: [],
    order: ['Z Red Fox', 'A Red-Fox', 'xfox fox'],
  },
])('order: $name', ({ query, local, served, order }) => {
  expect(mergeById(items(...local), items(...served), query).map(({ name }) => name)).toEqual(order);
});

test('“ß” and “’” are found by those who have no key for them, and the other way round', () => {
  const list = items('Straßenbahn', 'STRASSENBAHN', 'Strasse', 'Ocean’s Eleven', "Ocean's Twelve");
  const names = list.map(({ name }) => fold(name));
  // Names and query are folded alike, so "Straße" is searched as "strasse" and finds the first
  // three.
  const found = (query: string) => firstMatches(list, names, fold(query), { limit: 9, isOpen: () => true });
  expect(found('strassenb')).toHaveLength(2);
  expect(found('Straße')).toHaveLength(3);
  expect([found("ocean's"), found('Ocean’s')].map(({ length }) => length)).toEqual([2, 2]);
});

test('the open list names no group of a title of another', () => {
  // Both titles carry the group id 7, but it is looked up only for the playlist that is open. The
  // bars around XX become spaces and are trimmed.
  const categoryNameById = new Map([['7', '|XX| For Adults']]);
  const library = { playlistId: 'open', indexes: { ...EMPTY_INDEXES, categoryNameById } };
  const title = { year: 1999, categoryExtId: '7' };
  expect(titleLine({ ...title, playlistId: 'open' }, library)).toBe('1999 · XX For Adults');
  expect(titleLine({ ...title, playlistId: 'other' }, library)).toBe('1999');
});

test('what both know shows once, as the service has it', () => {
  const here = { id: '1', name: 'Nine', number: 1 };
  // Served items enter the map after local ones, so the later record with the same id replaces the
  // earlier.
  expect(mergeById([here], [{ ...here, number: 9 }], 'nine')).toEqual([{ ...here, number: 9 }]);
});

test('matches come in the order of the list, up to the limit, which locked ones don’t use up', () => {
  const list = items('Alpha', 'Locked a', 'Omicron', 'BETA', 'Gamma');
  const names = list.map(({ name }) => fold(name));
  const isOpen = ({ name }: { name: string }) => !name.startsWith('Locked');
  // "Locked a" holds the letter but isn't counted, "Omicron" lacks it, and "BETA" fills the limit
  // before "Gamma" is reached.
  const matches = firstMatches(list, names, 'a', { limit: 2, isOpen });
  expect(matches.map(({ name }) => name)).toEqual(['Alpha', 'BETA']);
});

test('a search that is repeated moves to the top, as it is written now', () => {
  expect(withQuery(['Tennis', 'Arsenal'], ' arsenal ')).toEqual(['arsenal', 'Tennis']);
  // One letter is below the minimum length, so the list stays as it was.
  expect(withQuery(['Tennis'], 'a')).toEqual(['Tennis']);
  const many = Array.from({ length: 8 }, (_, i) => `query ${i}`);
  // Eight are kept: the new one pushes out the last, "query 7".
  expect(withQuery(many, 'new')).toEqual(['new', ...many.slice(0, 7)]);
});

// Nothing stored is parsed as empty text, which throws and gives an empty list. The text "null"
// parses well but is no array.
test.each([
  [null, []],
  ['{"a":1}', []],
  ['null', []],
  ['not json', []],
  ['[1," ","tennis",null]', ['tennis']],
])('recent searches stored as %s', (stored, recent) => expect(parseRecent(stored)).toEqual(recent));
