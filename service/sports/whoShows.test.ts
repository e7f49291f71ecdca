/*
 * Runs one list of channels from many countries through `channelsThatShow` and
 * `stationsInLibrary`. The list is its own answer key: `ownerOfList` strips the plus signs and
 * serves the rest as a playlist, and the test gathers the marked names as what it expects. Every
 * check works on the same owner and the same match, changed only where a case needs it.
 */
import { expect, test } from 'vitest';
import type { ChannelSuggestionDto, FixtureCardDto } from '../../src/api/contracts/sports';
import { newSubscriber, testProvider } from '../library/testProvider';
import type { Owner } from '../service';
import { testService } from '../testService';
import type { Station } from './findChannels';
import { matchCard } from './matches';
import { channelsThatShow, stationsInLibrary } from './whoShows';

const provider = testProvider();
const { url, inside, now } = testService('off');

const station = (name: string, countryCode: string | null): Station => ({
  ...{ name, countryCode, country: countryCode, logoUrl: null },
});
/**
 * The two called Stream 1 differ in their country alone, so a channel has to be told apart by its
 * prefix or group. The order counts, since the last check lists its results in it.
 */
const STATIONS = [
  station('Arena Main Event', 'GB'),
  station('Stream 1', 'ES'),
  station('Stream 1', 'IT'),
  station('beSport 1', 'TR'),
  station('ESP', 'NL'),
  station('Super Premier', 'ZA'),
  station('Gong', 'RO'),
];

/** By group. A "+" stands before those that show the match. */
const LIST = {
  'UK | SPORTS': ['+UK: ARENA MAIN EVENT HD', '+UK| Arena Main Event UHD', 'UK: ARENA NEWS HD'],
  'DE | SPORT': ['DE: Stream 1 FHD'],
  GERMANY: ['GER: STREAM 1 HD'],
  'ES | DEPORTES': ['+ES: STREAM 1 HD'],
  'TR | SPOR': ['+TR: BESPORT 1 FHD'],
  'AR | BESPORT': ['AR: beSport 1 HD'],
  FRANCE: ['FRA | BESPORT 1 HD'],
  'NL | SPORT': ['+NL: ESP HD'],
  'USA SPORTS': ['US: ESP HD', 'ESP'],
  SPORTS: ['ESP FHD', '+GONG'],
  AFRICA: ['+AF: SUPER PREMIER HD', '+ZA: Super Premier'],
  'PPV EVENTS': ['+EVENT 01 | Harrow vs Port Selwyn 12:30', 'EVENT 02 | Harrow Women vs Port Selwyn Women'],
  MOTORS: ['RACES | 6 Hours of Ostrava'],
  'EPL MATCHES': ['+EPL 03: Harrow - Selwyn', 'EPL 04: Ostrava - Tornby'],
};

async function ownerOfList(): Promise<Owner> {
  const tv = await newSubscriber(url(), provider.url(), 'owner-of-many-countries');
  // The mark is taken off before the name is served. Group and position make up the address, so
  // the first channel of PPV EVENTS ends in `/PPV EVENTS/0`.
  const lines = Object.entries(LIST).flatMap(([group, names]) =>
    names.map(
      (name, i) => `#EXTINF:-1 group-title="${group}",${name.replace('+', '')}\n${url()}/${group}/${i}`,
    ),
  );
  provider.answers['/list'] = ['#EXTM3U', ...lines].join('\n');
  await tv.channels(await tv.add({ type: 'm3u', url: `${provider.url()}/list` }));
  return inside().db.prepare<[], Owner>('select owner from playlists').pluck().get()!;
}

test('a station is its own country’s, and channels named after the match come first', async () => {
  const owner = await ownerOfList();
  // The full names are longer than those in the list, where "Harrow - Selwyn" has to be enough.
  const row = { idEvent: '1', strHomeTeam: 'FC Harrow', strAwayTeam: 'Port Selwyn United' };
  // It starts right now, which is well within the hours in which channel names count.
  const match = matchCard({ ...row, strTimestamp: new Date(now()).toISOString() }, now())!;
  const shown = async (changes: Partial<FixtureCardDto> = {}) =>
    (await channelsThatShow(inside(), owner, { ...match, ...changes }, { stations: STATIONS })).map(
      ({ channelName }: ChannelSuggestionDto) => channelName,
    );
  const expected = Object.values(LIST)
    .flat()
    .flatMap((name) => (name.startsWith('+') ? name.slice(1) : []));
  const names = await shown();
  // Both sides are sorted, as this is about which channels come, not about their order.
  expect([...names].sort()).toEqual(expected.sort());
  expect(names.slice(0, 2)).toEqual(['EVENT 01 | Harrow vs Port Selwyn 12:30', 'EPL 03: Harrow - Selwyn']);

  // An event without a second side has to be found by its one name.
  const race = { homeTeam: '6 Hours of Ostrava', awayTeam: '' };
  expect((await shown(race))[0]).toBe('RACES | 6 Hours of Ostrava');

  // By then they are named after another one.
  const nextWeek = await shown({ startUtc: new Date(now() + 7 * 86_400_000).toISOString() });
  // Seven days are more than twelve hours, so the two channels named after the match fall out and
  // the others keep their order.
  expect(nextWeek).toEqual(names.slice(2));

  // The app may know nothing of the list that they are in.
  const [first] = await channelsThatShow(inside(), owner, match, { stations: STATIONS });
  expect(first).toMatchObject({ groupName: 'PPV EVENTS', streamUrl: `${url()}/PPV EVENTS/0` });

  const stations = stationsInLibrary(inside(), owner, STATIONS);
  expect(stations.at(-1)!.matchedChannel?.streamUrl).toBe(`${url()}/SPORTS/1`);
  // One for each station, in the order of `STATIONS`. UHD wins over HD, the Italian station has no
  // channel, and "ZA: Super Premier" wins over "AF: SUPER PREMIER HD", because a surer country
  // counts before quality.
  expect(stations.map(({ matchedChannelName }) => matchedChannelName)).toEqual([
    'UK| Arena Main Event UHD',
    'ES: STREAM 1 HD',
    null,
    'TR: BESPORT 1 FHD',
    'NL: ESP HD',
    'ZA: Super Premier',
    'GONG',
  ]);
});
