/*
 * Checks which search result counts as the title that a list means, and when none does. The first
 * table runs names and years against a few made-up entries; the second holds name and votes still
 * and changes only the country. Each row calls pickEntry afresh, so neither order nor state
 * matters between rows.
 */
import { expect, test } from 'vitest';
import type { TmdbEntry } from '../titles/tmdb';
import { pickEntry } from './pick';

const film = (
  tmdbId: number,
  title: string,
  year: number | null,
  votes = 100,
  originalTitle = null as string | null,
) => ({ tmdbId, title, year, votes, originalTitle, countries: [] as string[] }) as TmdbEntry;

const tide = film(1, 'Low Tide', 2024);

// Votes decide only among entries that are left after name and year, and the first needs ten times
// those of the next. With the 100 votes of `tide`, a rival with 10 loses (100 is not below 10 ×
// 10), while one with 11 leaves it open (100 is below 110). A rival with 0 counts as 1, so 3 votes
// against none are still too few.
test.each([
  { name: 'Low Tide', year: 2024, among: [film(2, 'Low Tides', 2024, 900), tide], picked: 1 },
  { name: 'low-tide!', year: null, among: [tide], picked: 1 },
  { name: 'The Low Tide', year: 2024, among: [tide], picked: 1 },
  { name: 'Marée Basse', year: 2024, among: [film(3, 'Low Tide', 2024, 5, 'Marée basse')], picked: 3 },
  { name: 'Maree basse', year: 2024, among: [film(3, 'Marée basse', 2024)], picked: 3 },
  { name: 'Salt & Iron', year: 2020, among: [film(4, 'Salt and Iron', 2020)], picked: 4 },
  { name: 'Low Tide', year: 2023, among: [tide], picked: 1 },
  { name: 'Low Tide', year: 2022, among: [tide], picked: null },
  { name: 'Low Tide', year: 2024, among: [film(5, 'Low Tide', null)], picked: null },
  { name: 'Low Tide', year: 2024, among: [film(6, 'Low Tide', 2023, 900), tide], picked: 1 },
  { name: 'Low Tide', year: 2024, among: [film(7, 'Low Tide', 2024, 90), tide], picked: null },
  { name: 'Low Tide', year: null, among: [film(8, 'Low Tide', 1950, 10), tide], picked: 1 },
  { name: 'Low Tide', year: null, among: [film(8, 'Low Tide', 1950, 11), tide], picked: null },
  {
    name: 'Low Tide',
    year: null,
    among: [film(8, 'Low Tide', 1950, 0), film(9, 'Low Tide', 1960, 3)],
    picked: null,
  },
  {
    name: 'Die Low',
    year: 2024,
    among: [film(10, 'Low', 2024, 900), film(11, 'Die Low', 2024, 1)],
    picked: 11,
  },
  { name: '???', year: null, among: [film(12, '!!!', null)], picked: null },
  { name: 'कला', year: 2024, among: [film(13, 'कल', 2024)], picked: null },
])('$name ($year) is $picked', ({ among, picked, ...wanted }) => {
  expect(pickEntry(among, wanted)?.tmdbId ?? null).toBe(picked);
});

test.each([
  { country: 'GB', picked: 2 },
  { country: 'US', picked: 1 },
  { country: 'DE', picked: 1 }, // only the copy's
  { country: undefined, picked: 1 },
])('of series with one name, the one from $country is $picked', ({ country, picked }) => {
  // For GB only the entry with 300 votes is left, so the 4000 of the other no longer count. For DE
  // or no country nobody is at home, both stay, and 4000 reaches 10 × 300.
  const known = { ...film(1, 'Harbour Lights', 2005, 4000), countries: ['US'] };
  const older = { ...film(2, 'Harbour Lights', 2001, 300), countries: ['GB'] };
  expect(pickEntry([known, older], { name: 'Harbour Lights', year: null, country })?.tmdbId).toBe(picked);
});
