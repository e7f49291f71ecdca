import type { ServerResponse } from 'node:http';
import { expect, test, vi } from 'vitest';
import { FixtureCardDto } from '../../src/api/contracts/sports';
import { testService } from '../testService';
import { testStandIn } from '../testStandIn';

const { url: sourceUrl, answers } = testStandIn(
  ({ pathname }) => pathname.split('/').at(-1)!.replace('.php', ''),
  () => ({}),
);
const { now, moveClock, newDevice } = testService('off', () => ({
  sports: { url: sourceUrl(), key: 'secret-key' },
}));

// As the source writes them: what has no teams has no status either, and never a score.
const none = { intHomeScore: null, intAwayScore: null, strPostponed: 'no' };
const single = { ...none, strHomeTeam: null, strAwayTeam: null, strStatus: '' };
const teams = { ...none, strSport: 'Soccer', strHomeTeam: 'Northport', strAwayTeam: 'Eastham' };
const race = {
  ...{ ...single, idEvent: '3', strSport: 'Motorsport', strEvent: 'Velmar Grand Prix' },
  strTimestamp: '2030-10-12T18:10:00',
};
const fight = {
  ...{ ...single, idEvent: '4', strSport: 'Fighting', strEvent: 'Cage 12 Reed vs Holt' },
  strTimestamp: '2030-10-12T18:20:00',
};
const postponed = { ...teams, idEvent: '2', strTimestamp: '2030-10-12T18:00:00', strStatus: 'PST' };
let football: object = { ...teams, idEvent: '1', strTimestamp: '2030-10-12T18:00:00', strStatus: 'NS' };

test('an evening, with a race and a fight of which nobody tells how they go', async () => {
  await moveClock(Date.parse('2030-10-12T17:00:00Z') - now());
  const tv = await newDevice('guest-of-the-evening');
  const tell = (changes: object = {}) => {
    football = { ...football, ...changes };
    answers.eventsday = { events: [football, postponed, race, fight] };
    // The feed tells by the clocks of Britain, an hour ahead on that day, when it last heard of a match.
    const forgotten = { ...football, idEvent: '9', updated: '2030-10-12 19:05:00' };
    // At 18:40 UTC the first was updated one minute ago (19:39 by British clocks) and the other 35
    // minutes ago, so 9 is missing from '134'.
    answers.all = { livescore: [{ ...football, updated: '2030-10-12 19:39:00' }, forgotten] };
  };
  // Times are absolute, so the calls go forward through the evening. A live request that fails
  // reads like one without matches: both give ''.
  const at = async (time: string) => {
    await moveClock(Date.parse(`2030-10-12T${time}:00Z`) - now());
    const live = await tv.get(FixtureCardDto.array(), '/sports/live').catch(() => []);
    return [(await ofDay()).map(({ state }) => state).join(' '), live.map(({ id }) => id).join('')];
  };
  const ofDay = () => tv.get(FixtureCardDto.array(), '/sports/fixtures?date=2030-10-12');
  tell();
  expect(await at('17:50')).toEqual(['NS POSTP NS NS', '']);
  tell({ strStatus: '1H', strProgress: '40', intHomeScore: '1', intAwayScore: '0' });
  expect(await at('18:40')).toEqual(['LIVE POSTP LIVE LIVE', '134']);
  const { frames } = await tv.listen('sports:live');
  // Goes through the frames again at each poll, since they arrive in their own time.
  const told = (state: string) => () =>
    frames.flatMap(({ fixture }) => {
      const card = FixtureCardDto.parse(fixture);
      return card.state === state ? card.id : [];
    });
  await expect.poll(told('LIVE')).toEqual(['1', '3', '4']);

  // From here on the source is away.
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const fail = (response: ServerResponse) => response.writeHead(500).end();
  answers.eventsday = answers.all = answers.lookupevent = fail;
  expect(await at('19:30')).toEqual(['LIVE POSTP LIVE LIVE', '']);
  // Only the clock can end a match now: the race is over 3 h 20 min after its start, while the
  // fight, 3 h 10 min in, still runs until some time before 23:30.
  expect(await at('21:30')).toEqual(['FT POSTP FT LIVE', '']);
  await expect.poll(told('FT')).toEqual(['1', '3']);
  expect(await at('23:30')).toEqual(['FT POSTP FT FT', '']);
  expect((await ofDay())[0]).toMatchObject({ minute: null, scoreHome: null }); // it may have changed since
  warn.mockRestore();

  // `undefined` takes away the '40' of before, while the away score of '0' stays, since changes
  // pile up in `football`.
  tell({ strStatus: 'FT', strProgress: undefined, intHomeScore: '2' });
  await expect.poll(async () => (await ofDay())[0]!.scoreHome).toBe(2);
});
