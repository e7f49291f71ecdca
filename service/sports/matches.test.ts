/*
 * Checks how a row from the sports source becomes a card for the app. Each case spreads a few
 * changed fields over one football row and passes it to matchCard with a fixed clock, so the
 * result depends on the row alone. The last test gives several rows to matchCards to check their
 * order.
 */
import { expect, test } from 'vitest';
import { matchCard, matchCards } from './matches';

/**
 * An hour after the row's start, so well within the three hours that a football match may take.
 */
const NOW = Date.parse('2026-10-10T12:30:00Z');
const row = {
  idEvent: '2300001',
  strSport: 'Soccer',
  strHomeTeam: 'Northport',
  strAwayTeam: 'Eastham',
  strTimestamp: '2026-10-10T11:30:00',
};
const cardOf = (changes: object) => matchCard({ ...row, ...changes }, NOW);
/**
 * Nine days before NOW, longer than a match of any sport may take.
 */
const LONG_AGO = '2026-10-01T11:30:00';

// Only the fields under shown are compared. '90+6' splits into minute 90 and 6 extra, while 'soon'
// is no number and leaves null. Of the old rows, 2H without progress counts as ended; a minute,
// SUSP or a sport other than football keeps the match live.
test.each([
  { said: { strStatus: 'NS' }, shown: { state: 'NS' } },
  { said: {}, shown: { state: 'NS' } },
  { said: { strStatus: '2H', strProgress: '90+6' }, shown: { state: 'LIVE', minute: 90, minuteExtra: 6 } },
  { said: { strStatus: '1H', strProgress: 'soon' }, shown: { state: 'LIVE', minute: null } },
  { said: { strSport: 'Basketball', strStatus: 'Q3' }, shown: { state: 'LIVE', statusText: 'Q3' } },
  { said: { strStatus: 'SUSP' }, shown: { state: 'LIVE', statusText: 'SUSP' } },
  { said: { strStatus: 'P', strProgress: '120' }, shown: { state: 'LIVE', statusText: 'P' } },
  { said: { strStatus: 'PT' }, shown: { state: 'LIVE' } },
  { said: { strStatus: 'BT' }, shown: { state: 'HT' } },
  { said: { strStatus: 'PEN' }, shown: { state: 'FT', statusText: 'PEN' } },
  { said: { strStatus: 'AP' }, shown: { state: 'FT' } },
  { said: { strStatus: 'PST' }, shown: { state: 'POSTP' } },
  { said: { strPostponed: 'yes' }, shown: { state: 'POSTP' } },
  { said: { strStatus: 'FT', strPostponed: 'yes' }, shown: { state: 'FT' } },
  { said: { strStatus: 'ABD' }, shown: { state: 'CANC' } },
  { said: { strStatus: 'ABD', intHomeScore: '0' }, shown: { state: 'FT', statusText: 'ABD', scoreHome: 0 } },
  { said: { strProgress: 'Final' }, shown: { state: 'FT' } },
  { said: { strTimestamp: LONG_AGO, intHomeScore: '0' }, shown: { state: 'FT', scoreHome: 0 } },
  { said: { strTimestamp: LONG_AGO }, shown: { state: 'NS', scoreHome: null } },
  { said: { strTimestamp: LONG_AGO, strStatus: '2H' }, shown: { state: 'FT' } },
  { said: { strTimestamp: LONG_AGO, strStatus: '2H', strProgress: '58' }, shown: { state: 'LIVE' } },
  { said: { strTimestamp: LONG_AGO, strStatus: 'SUSP' }, shown: { state: 'LIVE' } },
  { said: { strTimestamp: LONG_AGO, strStatus: 'S5', strSport: 'Tennis' }, shown: { state: 'LIVE' } },
])('$said is shown as $shown', ({ said, shown }) => expect(cardOf(said)).toMatchObject(shown));

test('times are those of Greenwich, and a race has one name and no opponent', () => {
  expect(cardOf({})?.startUtc).toBe('2026-10-10T11:30:00.000Z');
  // A time with an offset is read as it is, so 13:30 at +02:00 is 11:30 UTC.
  expect(cardOf({ strTimestamp: '2026-10-10T13:30:00+02:00' })?.startUtc).toBe('2026-10-10T11:30:00.000Z');
  const race = { strHomeTeam: undefined, strAwayTeam: undefined, strEvent: 'Velmar Grand Prix' };
  expect(cardOf({ ...race, strSport: 'Motorsport' })).toMatchObject({
    sport: 'formula1',
    homeTeam: 'Velmar Grand Prix',
    awayTeam: '',
  });
  // An undefined change hides the row's own value: without a time or an id there is no card, but
  // the event's name stands in for a missing home team.
  expect([cardOf({ strTimestamp: undefined }), cardOf(race), cardOf({ idEvent: undefined })]).toEqual([
    null,
    expect.anything(),
    null,
  ]);
});

test('matches stand in the order in which they begin', () => {
  const rows = ['15', '11', '13'].map((hour) => ({
    ...row,
    idEvent: hour,
    strTimestamp: `2026-10-10T${hour}:00:00`,
  }));
  expect(matchCards(rows, NOW).map(({ id }) => id)).toEqual(['11', '13', '15']);
});
