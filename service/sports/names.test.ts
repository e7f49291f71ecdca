/*
 * Checks how channel names are reduced to a station and its countries, how the names of groups
 * tell countries, and that different stations aren't reduced to one.
 */
import { expect, test } from 'vitest';
import { countriesOfGroup } from '../library/countries';
import { plainName, stationOf } from './names';

// The expected name goes through plainName too, so reduced forms are compared. PPV is cut although
// it names no country, because it is short and a bar follows; no such sign follows TV, so TV 3
// stays whole.
test.each([
  ['UK: Arena One FHD', 'Arena One', 'GB'],
  ['|DE| ARENA ONE 4K (HEVC)', 'Arena One', 'DE'],
  ['GER | Arena One [BACKUP]', 'Arena One', 'DE'],
  ['USA ARENA ONE', 'Arena One', 'US'],
  ['FR - Canal+ Été 1080p', 'Canal Ete', 'FR'],
  ['EXYU: Arena One', 'Arena One', 'BA HR ME MK RS SI'],
  ['PPV | Arena One', 'Arena One', null],
  ['TV 3', 'TV 3', null],
  ['Arena 1', 'Arena 1', null],
])('%s is the station %s', (channel, station, countries) =>
  expect(stationOf(channel)).toEqual({
    station: plainName(station),
    countries: countries?.split(' ') ?? null,
  }),
);

test.each([
  ['UK | SPORTS', 'GB'],
  ['USA SPORTS', 'US'],
  ['Sport Deutschland HD', 'DE'],
  ['Canales de España', 'ES'],
  ['[Güney Kore]', 'KR'],
  ['PPV EVENTS', null],
])('the group %s is from %s', (group, country) =>
  expect(countriesOfGroup(group)).toEqual(country && [country]),
);

test('in an Arabic or African group are the stations of many countries', () => {
  expect(countriesOfGroup('AR | Sport')).toContain('QA');
  expect(countriesOfGroup('AFRICA')).toContain('ZA');
  expect(countriesOfGroup('AFRICA')).not.toContain('TR');
});

test('stations that differ in a number or a word stay apart', () => {
  // Two names with the same reduced form would make the set smaller than the list.
  const names = ['Arena', 'Arena 2', 'Arena 24', 'Arena News', 'Arena Sports 1', 'Sports 1'];
  expect(new Set(names.map(plainName)).size).toBe(names.length);
});
