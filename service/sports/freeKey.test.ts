import { expect, test } from 'vitest';
import { BroadcastStationDto, ChannelSuggestionDto, FixtureDetailDto } from '../../src/api/contracts/sports';
import { testService } from '../testService';
import { testStandIn } from '../testStandIn';

const match = {
  ...{ strSport: 'Soccer', idLeague: '4328', strLeague: 'Coast League', strSeason: '2030-2031' },
  ...{ strHomeTeam: 'Northport', strStatus: '2H', strProgress: '58' },
};
let asked = 0;
const { url: sourceUrl, answers } = testStandIn(
  ({ pathname, searchParams }) => {
    asked += 1;
    const file = pathname.split('/').at(-1)!.replace('.php', '');
    const strTimestamp = new Date(now()).toISOString();
    const id = searchParams.get('id');
    // Has to be set before the name is returned, as the answer is looked up by it. The match
    // starts right now, so line-ups are due, and the guests differ by id, so former meetings can't
    // be shared between matches.
    answers.lookupevent = { events: [{ ...match, idEvent: id, strAwayTeam: `Guests ${id}`, strTimestamp }] };
    return file;
  },
  () => ({
    lookuptv: { tvevents: [{ strChannel: 'Arena One', strCountry: 'England' }] },
    lookuptable: { table: [{ strTeam: 'Northport' }] },
    lookuptimeline: { timeline: [{ strTimeline: 'Goal', intTime: '12' }] },
    lookupeventstats: { eventstats: [{ strStat: 'Fouls', intHome: '1', intAway: '2' }] },
    lookuplineup: { lineup: [{ strHome: 'Yes', strPlayer: 'Reed' }] },
    searchevents: { event: null },
    search_all_teams: { teams: null },
  }),
);
const { now, newDevice } = testService('off', () => ({ sports: { url: sourceUrl(), key: '123' } }));

test('four matches a minute are whole, and of a fifth comes what matters most', async () => {
  const tv = await newDevice('reader-in-a-hurry');
  const open = async (id: number) => {
    const [page] = await Promise.all([
      tv.get(FixtureDetailDto, `/sports/fixtures/${id}`),
      tv.get(ChannelSuggestionDto.array(), `/sports/fixtures/${id}/channels`),
      tv.get(BroadcastStationDto.array(), `/sports/fixtures/${id}/broadcasters`),
    ]);
    const { broadcasters, standings, coverage } = page;
    return [broadcasters.length, standings?.length, coverage.events, coverage.statistics, coverage.lineups];
  };
  for (const id of [1, 2, 3, 4]) expect(await open(id)).toEqual([1, 1, true, true, true]);
  // The table is there because all five matches have the same league and season, and so share one
  // kept answer.
  expect(await open(5)).toEqual([1, 1, false, false, false]);
  expect(asked).toBeLessThan(30);
});
