import { expect, test } from 'vitest';
import { namesMatch, plainName, stationOf } from './names';

test.each([
  ['UK: Arena One FHD', 'Arena One', 'GB'],
  ['|DE| ARENA ONE 4K (HEVC)', 'Arena One', 'DE'],
  ['GER | Arena One [BACKUP]', 'Arena One', null],
  ['FR - Canal+ Été 1080p', 'Canal Ete', 'FR'],
  ['AR: Arena One', 'Arena One', null],
  ['Arena 1', 'Arena 1', null],
])('%s is the station %s', (channel, station, countryCode) =>
  expect(stationOf(channel)).toEqual({ station: plainName(station), countryCode }),
);

test('stations that differ in a number or a word stay apart', () => {
  const names = ['Arena', 'Arena 2', 'Arena 24', 'Arena News', 'Arena Sports 1', 'Sports 1'];
  expect(new Set(names.map(plainName)).size).toBe(names.length);
});

const FERRY = ['Port Selwyn United', 'FC Harrow'];
const DERBY = ['Marrowgate City', 'Marrowgate United'];
test.each([
  { teams: FERRY, title: 'Football: Port Selwyn - Harrow', is: true },
  { teams: FERRY, title: 'PORT SELWYN UTD v HÀRROW (live)', is: true },
  { teams: FERRY, title: 'Port Selwyn: the season so far', is: false },
  { teams: FERRY, title: 'Leeds United – Harrow', is: false },
  { teams: DERBY, title: 'Marrowgate City v Marrowgate United', is: true },
  { teams: DERBY, title: 'Marrowgate City v Port Selwyn United', is: false },
  { teams: ['Velmar Grand Prix', ''], title: 'Motor racing: Velmar Grand Prix', is: true },
  { teams: ['Velmar Grand Prix', ''], title: 'Grand Prix Classics', is: false },
])('"$title" is about $teams: $is', ({ teams: [homeTeam, awayTeam], title, is }) =>
  expect(namesMatch({ homeTeam: homeTeam!, awayTeam: awayTeam! })(title)).toBe(is),
);
