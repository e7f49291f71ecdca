/*
 * Checks which subtitle preferences and searches the request schemas take, and in what form.
 */
import { expect, test } from 'vitest';
import { OpenSubtitlesPreferencesReq, SubtitleSearchReq } from './integrations';

// A row without `taken` expects a refusal: a failed parse has no `data`, so the chain ends in
// undefined.
test.each([
  { languages: ['EN', ' PT-BR '], taken: ['en', 'pt-br'] },
  { languages: ['engl'] },
  { languages: ['pt-bra'] },
  { languages: ['en', 'de', 'fr'] },
  { languages: [] },
])('subtitle languages $languages are taken as $taken', ({ languages, taken }) => {
  expect(OpenSubtitlesPreferencesReq.safeParse({ languages }).data?.languages).toEqual(taken);
});

// Three blanks are trimmed to nothing and fail the minimum length.
test.each([
  { wanted: {}, isValid: false },
  { wanted: { query: '   ' }, isValid: false },
  { wanted: { query: ' Dune ' }, isValid: true },
  { wanted: { tmdbId: 7 }, isValid: true },
])('subtitles are searched by title or number: $wanted', ({ wanted, isValid }) => {
  expect(SubtitleSearchReq.safeParse({ kind: 'movie', ...wanted }).success).toBe(isValid);
});
