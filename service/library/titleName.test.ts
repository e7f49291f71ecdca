/*
 * Checks how titleNameOf takes a provider's entry apart: the first table pins name, year and
 * language, the second the country alone. Both pass 2026 as the current year, so the results don't
 * depend on the clock and a year counts from 1900 up to 2027.
 */
import { expect, test } from 'vitest';
import { titleNameOf } from './titleName';

// Marks are cut one at a time: "EN-4K - " loses EN because another mark and a dash follow its
// hyphen, then 4K. "DE-Railed" has no mark behind the hyphen and stays whole. 2049 lies beyond
// 2027, so it remains part of the name.
test.each([
  ['EN - Low Tide (2024) 4K', 'Low Tide', 2024, 'en'],
  ['|DE| Ebbe', 'Ebbe', null, 'de'],
  ['┃FR┃ Marée basse (2024)', 'Marée basse', 2024, 'fr'],
  ['[4K] DE: Ebbe [2024]', 'Ebbe', 2024, 'de'],
  ['EN-4K - Low Tide 2024', 'Low Tide', 2024, 'en'],
  ['4K-DE - Ebbe', 'Ebbe', null, 'de'],
  ['VOSTFR - Low Tide (2024)', 'Low Tide', 2024, 'fr'],
  ['DE ★ Ebbe (2024)', 'Ebbe', 2024, 'de'],
  ['4K▎FR ● Marée basse', 'Marée basse', null, 'fr'],
  ['UHD | Low Tide MULTI', 'Low Tide', null, null],
  ['Low Tide (2024) (FR)', 'Low Tide', 2024, 'fr'],
  ['Low Tide (2024) (VOSTFR)', 'Low Tide', 2024, null],
  ['Low Tide 4K (2024) SUB', 'Low Tide', 2024, null],
  ['Low Tide (2024) EXTENDED', 'Low Tide', 2024, null],
  ['Low Tide (2024) [LEG]', 'Low Tide', 2024, null],
  ['FR - Marée basse (2024) [FHD MULTI]', 'Marée basse', 2024, 'fr'],
  ['(2024) Low Tide', 'Low Tide', 2024, null],
  ['Low.Tide.2024.1080p', 'Low Tide', 2024, null],
  ['Low_Tide_(2024)_2160p.WEB-DL.x265-CREW', 'Low Tide', 2024, null],
  ['Low Tide - 2024', 'Low Tide', 2024, null],
  ['Harbour Lights S01', 'Harbour Lights', null, null],
  ['EN - Harbour Lights (2021) S02 E04 The Storm', 'Harbour Lights', 2021, 'en'],
  ['Harbour.Lights.S01.Complete.720p', 'Harbour Lights', null, null],
  // What looks like a mark or a year can be the name.
  ['1917', '1917', null, null],
  ['1917 (2019)', '1917', 2019, null],
  ['2012 1080p', '2012', null, null],
  ['Night Train 2049', 'Night Train 2049', null, null],
  ['Harvest 1984 (2020)', 'Harvest 1984', 2020, null],
  ['(2019)', '(2019)', null, null],
  ['It (2017)', 'It', 2017, null],
  ['It - The Return', 'It - The Return', null, null],
  ['US', 'US', null, null],
  ['Cam', 'Cam', null, null],
  ['In-Laws', 'In-Laws', null, null],
  ['DE-Railed', 'DE-Railed', null, null],
  ['Tidal: The Return', 'Tidal: The Return', null, null],
  ['T★I★D★E (2003)', 'T★I★D★E', 2003, null],
  ['S.W.O.P. (2003)', 'S.W.O.P.', 2003, null],
  ['Mr. Reed', 'Mr Reed', null, null],
  ['أمواج (2020)', 'أمواج', 2020, null],
])('%s', (given, name, year, language) => {
  // A country may be in the result as well; toMatchObject leaves it out of the comparison.
  expect(titleNameOf(given, 2026)).toMatchObject({ name, year, language });
});

// Only a mark behind the name gives a country, so "UK - " gives none. In "Harbour Lights UK HD"
// the HD goes first, which leaves UK at the end.
test.each([
  ['EN - Harbour Lights (UK)', 'GB'],
  ['Harbour Lights (US) 4K', 'US'],
  ['Harbour Lights (2021) [DE]', 'DE'],
  ['Harbour Lights (ENG)', undefined],
  ['Harbour Lights (SD)', undefined],
  ['UK - Harbour Lights', undefined],
  ['Harbour Lights UK HD', 'GB'],
  ['THE LIGHTS AND US', undefined],
])('%s may be from %s', (given, country) => expect(titleNameOf(given, 2026).country).toBe(country));
