import type { ServerResponse } from 'node:http';
import { beforeEach, expect, test, vi } from 'vitest';
import { SearchRes } from '../../src/api/contracts/search';
import {
  BroadcastStationDto,
  ChannelSuggestionDto,
  FixtureCardDto,
  FixtureDetailDto,
  LeagueDto,
  SportCatalogItemDto,
  SportCountryDto,
  StandingRowDto,
  TeamDetailDto,
  TeamDto,
} from '../../src/api/contracts/sports';
import { newSubscriber, testProvider } from '../library/testProvider';
import { testService } from '../testService';
import { testStandIn } from '../testStandIn';
import { tryKey } from './theSportsDb';

const asked: string[] = [];
/**
 * The first function names the answer that a question gets, the second makes the usual answers.
 * These must come from a function, because `match` is a const declared further down and reading it
 * here at once would throw.
 */
const standIn = testStandIn(
  ({ pathname, searchParams }) => {
    // The last part of the path without its ending is the key into `answers`: a path that ends in
    // /lookupevent.php gives lookupevent.
    const file = pathname.split('/').at(-1)!.replace('.php', '');
    // Notes the file and the values of its query, without their names, as in "lookuptv 2300001".
    // Tests compare these texts exactly.
    asked.push([file, ...searchParams.values()].join(' '));
    return file;
  },
  () => ({
    lookupevent: { events: [match] },
    eventsday: { events: [match] },
    all: { livescore: null },
    all_countries: { countries: null },
    search_all_leagues: { countries: null },
  }),
);
const provider = testProvider();
/**
 * The key is a text that is easy to recognise, since the last test looks for it in warnings and
 * replies.
 */
const { url, now, moveClock, inside, newDevice } = testService('off', () => ({
  sports: { url: standIn.url(), key: 'secret-key' },
}));
const { answers } = standIn;

/**
 * The same moment as strTimestamp of `match`, which names no zone and is expected to be read as
 * UTC.
 */
const KICK_OFF = Date.parse('2030-10-12T14:00:00Z');
/**
 * A match still ahead: status NS and no scores. The away badge is an empty text, which has to come
 * out as a null logo.
 */
const match = {
  idEvent: '2300001',
  strSport: 'Soccer',
  idLeague: '4328',
  strLeague: 'Coast League',
  strLeagueBadge: 'https://pictures.example/league.png',
  strSeason: '2030-2031',
  strHomeTeam: 'Northport',
  strAwayTeam: 'Eastham',
  idHomeTeam: '133601',
  idAwayTeam: '133602',
  strHomeTeamBadge: 'https://pictures.example/northport.png',
  strAwayTeamBadge: '',
  intHomeScore: null,
  intAwayScore: null,
  strTimestamp: '2030-10-12T14:00:00',
  strStatus: 'NS',
  strVideo: 'https://www.youtube.com/watch?v=abcdefghijk',
};

/**
 * For answers that need a status, headers or a body that isn't JSON. The function writes the whole
 * response itself.
 */
const reply =
  (status: number, text = '', headers = {}) =>
  (response: ServerResponse) =>
    response.writeHead(status, headers).end(text);

/** Before each test the source forgets how much it was asked, and all that is kept is old. */
beforeEach(async () => {
  // The clock is moved by a difference, so it lands on 13:40 UTC, 20 minutes before kick-off,
  // wherever it stood. The first test leaves it at 16:00, for example, which makes a move of minus
  // 140 minutes.
  await moveClock(KICK_OFF - 20 * 60_000 - now());
  asked.length = 0;
});

// Follows one match through three stages, each seen both in the list of its day and in the frames
// a listening device receives.
test('a match goes from "in 20 min" to 1–0 to its end', async () => {
  const tv = await newDevice('fan-at-home');
  const ofDay = async () => (await tv.get(FixtureCardDto.array(), '/sports/fixtures?date=2030-10-12'))[0];
  const ahead = { id: '2300001', sport: 'football', state: 'NS', startUtc: '2030-10-12T14:00:00.000Z' };
  expect(await ofDay()).toMatchObject({
    ...ahead,
    homeLogo: 'https://pictures.example/northport.png/small',
    awayLogo: null,
    scoreHome: null,
  });

  // Listening begins before the score changes, so that the change arrives as a frame. `told` reads
  // the newest frame anew at each poll.
  const { frames } = await tv.listen('sports:live');
  const told = () => frames.at(-1)?.fixture;
  const running = { ...match, strStatus: '2H', strProgress: '58', intHomeScore: '1', intAwayScore: '0' };
  // The live list tells this match without its league's badge, so it holds less than the list of
  // the day did.
  answers.all = { livescore: [{ ...running, strLeagueBadge: undefined }] };
  // From 13:40 to 15:00, an hour after kick-off, when the source tells minute 58.
  await moveClock(80 * 60_000);
  await expect.poll(told).toMatchObject({ state: 'LIVE', minute: 58, scoreHome: 1, scoreAway: 0 });
  expect(await ofDay()).toMatchObject({ state: 'LIVE', minute: 58, scoreHome: 1 });
  expect(await tv.get(FixtureCardDto.array(), '/sports/live')).toMatchObject([{ id: '2300001' }]);

  // The match drops out of the live list, and eventsday still says NS. Only lookupevent tells the
  // end, so the list of the day must take it from there. strProgress is still 58 in that answer,
  // yet a match that is over has to show no minute.
  answers.all = { livescore: null };
  answers.lookupevent = { events: [{ ...running, strStatus: 'FT' }] };
  await moveClock(60 * 60_000);
  await expect.poll(told).toMatchObject({ state: 'FT', minute: null, scoreHome: 1 });
  expect(await ofDay()).toMatchObject({ state: 'FT', scoreHome: 1 });
  expect(await tv.get(FixtureCardDto.array(), '/sports/live')).toEqual([]);
});

test('the page of a match holds all that is told of it, and leaves out what fails', async () => {
  const tv = await newDevice('reader-of-pages');
  const ended = { ...match, strStatus: 'FT', intHomeScore: '1', intAwayScore: '0' };
  // The same two teams a year earlier: the one match that belongs into h2h.
  const former = { ...ended, idEvent: '2200001', strTimestamp: '2029-10-12T14:00:00' };
  // An assist of '0' stands for nobody and is expected as null.
  const goal = { strTimeline: 'Goal', strHome: 'Yes', strPlayer: 'Reed', strAssist: '0' };
  const player = { strHome: 'Yes', strSubstitute: 'No', intSquadNumber: '9', strCutout: null };
  // The timeline comes out of order, with minutes 88, 58, 70 and 75. Of the four matches in
  // searchevents just `former` may stay: the others are this match itself, one of a youth team and
  // one of another sport. lookuptv fails with 404 and must cost the page nothing but its
  // broadcasters.
  Object.assign(answers, {
    lookupevent: { events: [ended] },
    lookuptimeline: {
      timeline: [
        { ...goal, intTime: '88', strTimelineDetail: 'Penalty Miss' },
        { ...goal, intTime: '58', strTimelineDetail: 'Normal Goal' },
        { intTime: '70', strTimeline: 'subst', strHome: 'No', strPlayer: 'Off', strAssist: 'On' },
        { intTime: '75', strTimeline: 'Var', strTimelineDetail: 'Goal cancelled', strHome: 'No' },
      ],
    },
    lookupeventstats: { eventstats: [{ strStat: 'Ball Possession', intHome: '30', intAway: '70' }] },
    lookuplineup: {
      lineup: [
        { ...player, strPlayer: 'Reed' },
        { ...player, strPlayer: 'Holt', strSubstitute: 'Yes' },
      ],
    },
    lookuptable: {
      table: [{ intRank: '1', strTeam: 'Northport', idTeam: '133601', intGoalDifference: '-2' }],
    },
    searchevents: {
      event: [
        former,
        ended,
        { ...former, idEvent: '2200002', strAwayTeam: 'Eastham Youth' },
        { ...former, idEvent: '2200003', strSport: 'Basketball' },
      ],
    },
    lookuptv: reply(404),
  });
  await moveClock(3 * 3_600_000);
  const page = await tv.get(FixtureDetailDto, '/sports/fixtures/2300001');
  // Events are sorted by minute, and texts become numbers: '-2' gives a goal difference of -2,
  // while points that aren't told give 0. Possession gains its percent sign. No player of the away
  // side is named, so its lineup is null instead of an empty one.
  expect(page).toMatchObject({
    state: 'FT',
    homeTeamId: '133601',
    events: [
      { minute: 58, type: 'Goal', team: 'home', player: 'Reed', assist: null },
      { minute: 70, type: 'Substitution', team: 'away', player: 'Off', assist: 'On' },
      { minute: 75, type: 'Goal Disallowed' },
      { minute: 88, type: 'Penalty Miss' },
    ],
    statistics: { 'Ball Possession': { home: '30%', away: '70%' } },
    lineups: { home: { starting: ['Reed'], subs: ['Holt'], squad: [{ number: 9 }, {}] }, away: null },
    standings: [{ rank: 1, gd: -2, points: 0 }],
    h2h: [{ id: '2200001', scoreHome: 1 }],
    broadcasters: [],
    highlightUrl: match.strVideo,
    coverage: { events: true, h2h: true, standings: true },
  });
  expect(page.h2h).toHaveLength(1);
  // Marks how much was asked for the first page. The second may ask only for lookuptv: what was
  // answered is kept, what failed is tried again.
  const askedOnce = asked.length;
  await tv.get(FixtureDetailDto, '/sports/fixtures/2300001');
  // The scores are followed all the while.
  expect(asked.slice(askedOnce).filter((name) => name !== 'all')).toEqual(['lookuptv 2300001']);
});

test('own channels that show a match are found by their stations and in the guide', async () => {
  const tv = await newSubscriber(url(), provider.url(), 'owner-of-channels');
  // A programme from 13:00 to 16:00 UTC, around the kick-off at 14:00. The day can be changed to
  // place the same title on a day without this match.
  const programme = (channel: string, title: string, day = 12) =>
    `<programme channel="${channel}" start="203010${day}130000 +0000" stop="203010${day}160000 +0000"><title>${title}</title></programme>`;
  // `guide` links a channel to its programmes, and null leaves it to be found by name alone.
  // Category 2 is the adult one.
  const channel = (id: number, name: string, guide: string | null, category = 1) => ({
    ...{ stream_id: id, name, epg_channel_id: guide, category_id: category },
  });
  // Arena One FHD fits by station and guide, Stade Direct by guide alone. The others must stay
  // out: the German Arena One is of another country than the station, Arena One News is another
  // station, Prima's programme names just one of the teams, and Prima Notte shares the guide of
  // Stade Direct but lies in the adult category.
  Object.assign(provider.answers, {
    get_live_categories: [
      { category_id: 1, category_name: 'Sport' },
      { category_id: 2, category_name: 'XXX' },
    ],
    get_live_streams: [
      channel(1, 'UK: Arena One FHD', 'arena'),
      channel(2, 'DE: Arena One HD', null),
      channel(3, 'UK: Arena One News', null),
      channel(4, 'FR: Stade Direct', 'stade'),
      channel(5, 'IT: Prima', 'prima'),
      channel(6, 'IT: Prima Notte', 'stade', 2),
    ],
    '/xmltv.php': `<tv>${programme('arena', 'Northport v Eastham')}${programme('stade', 'Foot : Northport - Eastham')}${programme('prima', 'Northport: la storia')}${programme('stade', 'Northport - Eastham', 13)}</tv>`,
  });
  // The country is told by name: England has to lead to GB and to channels marked UK. The empty
  // logo has to come out as null.
  answers.lookuptv = {
    tvevents: [
      { strChannel: 'Arena One', strCountry: 'England' },
      { strChannel: 'Prima Sport', strCountry: 'Italy', strLogo: '' },
    ],
  };
  const id = await tv.addAccount();
  // Counted before the adult category is hidden, so all six are there.
  expect(await tv.channels(id)).toHaveLength(6);
  const preferences = (await tv.call('GET', '/preferences')).body as object;
  // The preferences are sent back whole, with two of them changed. FR as preferred country puts
  // the French channel first, although the British one is found in both ways.
  await tv.call('PUT', '/preferences', { ...preferences, adultMode: 'hidden', sportsCountries: ['FR'] });
  // Gives back a function, so that expect.poll can ask again until the channels are found.
  const shown = (match: string) => async () =>
    (await tv.get(ChannelSuggestionDto.array(), `/sports/fixtures/${match}/channels`)).map(
      ({ channelName, source }) => [channelName, source],
    );
  await expect.poll(shown('2300001')).toEqual([
    ['FR: Stade Direct', 'epg'],
    ['UK: Arena One FHD', 'both'],
  ]);
  expect(await tv.get(BroadcastStationDto.array(), '/sports/fixtures/2300001/broadcasters')).toMatchObject([
    { name: 'Arena One', countryCode: 'GB', matchedChannelName: 'UK: Arena One FHD', preferred: false },
    { name: 'Prima Sport', countryCode: 'IT', matchedChannelId: null, logoUrl: null },
  ]);

  // With the source away, a list and the guide know enough.
  answers.eventsday = {
    events: [{ ...match, idEvent: '2300002', strTimestamp: match.strTimestamp.replace('-12T', '-13T') }],
  };
  // A day on, at 13:40 on the 13th, 20 minutes before the second match.
  await moveClock(86_400_000);
  // Has to come before the lookups start to fail: from this list the service learns the teams and
  // the time of match 2300002.
  await tv.get(FixtureCardDto.array(), '/sports/fixtures?date=2030-10-13');
  vi.spyOn(console, 'warn').mockImplementationOnce(() => {});
  answers.lookupevent = answers.lookuptv = reply(500);
  // No stations are known now, so the guide alone decides. Just Stade Direct has a programme with
  // both teams on the 13th; the one on Arena One was on the 12th.
  expect(await shown('2300002')()).toEqual([['FR: Stade Direct', 'epg']]);
});

const league = {
  ...{ idLeague: '4400', strLeague: 'Coast League', strSport: 'Soccer', strCountry: 'England' },
  ...{ strBadge: 'https://pictures.example/league.png', strCurrentSeason: '2030-2031' },
};
/**
 * A founding year of '0' means that none is known, and is expected as null.
 */
const team = {
  ...{ idTeam: '133601', strTeam: 'Northport', strSport: 'Soccer', idLeague: '4400', intFormedYear: '0' },
  ...{ strBadge: 'https://pictures.example/northport.png', strDescriptionEN: 'By the sea.' },
};

// Walks from sports to countries, leagues, teams and the search. Some later steps need earlier
// ones: the league is followed before it is listed, and its crest is known at the end because it
// was fetched on the way.
test('leagues, countries, teams and the search lead to each other', async () => {
  const tv = await newDevice('browser-of-leagues');
  // The list of all leagues tells neither country nor badge; these come from the answers for a
  // country or a single league.
  const plain = { ...league, strCountry: undefined, strBadge: undefined };
  Object.assign(answers, {
    all_leagues: { leagues: [plain, { ...plain, idLeague: '4410', strLeague: 'Bay League' }] },
    all_countries: { countries: [{ name_en: 'England' }, { name_en: 'Wales' }] },
    // Answers by the address asked: England has one league, any other country null. Wales must
    // therefore be missing from the countries.
    search_all_leagues: (response: ServerResponse, { url: address = '' }: { url?: string }) =>
      response.end(JSON.stringify({ countries: address.includes('England') ? [league] : null })),
    lookupleague: { leagues: [league] },
    search_all_teams: {
      teams: [
        team,
        // Teams are found by their league's name, and others can have the same.
        { ...team, idTeam: '140001', idLeague: '4500', strLeague: league.strLeague },
        // One that plays for this cup, and at home in another league.
        { ...team, idTeam: '133602', idLeague: '4600', strLeague: 'Bay League' },
      ],
    },
    lookupteam: { teams: [team] },
    searchteams: { teams: [team] },
    eventsnext: { events: [match] },
    eventslast: { results: null },
    lookuptable: '',
  });
  const sports = await tv.get(SportCatalogItemDto.array(), '/sports/catalog');
  // Both leagues of all_leagues count, though neither of them tells its country there.
  expect(sports).toMatchObject([{ sport: 'football', liveCount: 0, upcomingCount: 1, leagueCount: 2 }]);
  const countries = () => tv.get(SportCountryDto.array(), '/sports/football/countries');
  await expect.poll(countries).toEqual([{ country: 'England', leagueCount: 1 }]);
  // The ref puts a prefix before the id: tsdb:4400 follows league 4400.
  await tv.call('POST', '/follows', { entityType: 'league', entityRef: 'tsdb:4400' });
  const [found] = await tv.get(LeagueDto.array(), '/sports/football/leagues?country=England');
  expect(found).toMatchObject({ id: '4400', isFollowed: true, tinyLogoUrl: `${league.strBadge}/tiny` });
  const teams = await tv.get(TeamDto.array(), '/sports/leagues/4400/teams');
  // 140001 is out because its league has the same name but the id 4500. 133602 stays although its
  // own league is another one, since that league's name differs and the team was found by this
  // one's.
  expect(teams.map(({ id }) => id)).toEqual(['133601', '133602']);
  expect(await tv.get(StandingRowDto.array(), '/sports/leagues/4400/standings')).toEqual([]);
  expect(await tv.get(TeamDetailDto, '/sports/teams/133601')).toMatchObject({
    formedYear: null,
    description: 'By the sea.',
    next: [{ id: '2300001' }],
    past: [],
  });
  // The match is found by its home team among those already known. No league has northport in its
  // name.
  expect(await tv.get(SearchRes, '/search?q=northport')).toMatchObject({
    sports: [{ id: '2300001' }],
    teams: [{ id: '133601' }],
    leagues: [],
  });
  const { body } = await tv.call('GET', '/follows');
  expect(body).toMatchObject({ items: [{ crestUrl: `${league.strBadge}/tiny` }] });
});

test('crests of what somebody follows are fetched behind all that is waited for', async () => {
  const tv = await newDevice('follower-of-many');
  // The spy lets each question through and just notes how it was asked.
  const ask = vi.spyOn(inside().sources.sports!, 'ask');
  answers.lookupteam = { teams: [team] };
  answers.lookupleague = { leagues: [league] };
  // Sorted, so that the order of the follows doesn't matter: the league's address comes before the
  // team's.
  const crests = async () => {
    const { items } = (await tv.call('GET', '/follows')).body as { items: { crestUrl: string | null }[] };
    return items.map(({ crestUrl }) => crestUrl).sort();
  };
  // The list of all leagues names this one, but doesn't tell its crest.
  await tv.call('POST', '/follows', { entityType: 'league', entityRef: '4410' });
  // A team that no earlier test asked for, so its crest can't be known yet.
  await tv.call('POST', '/follows', { entityType: 'team', entityRef: '133609' });
  // The follows are answered at once, with null for crests that still have to be fetched. Later
  // polls find them filled in.
  expect(await crests()).toEqual([null, null]);
  await expect.poll(crests).toEqual([`${league.strBadge}/tiny`, `${team.strBadge}/small`]);
  // Two questions in all, however often the follows were polled, and neither of them urgent.
  expect(ask.mock.calls.map(([, question]) => question?.isUrgent)).toEqual([false, false]);
  ask.mockRestore();
});

test('what was ahead when it was told is not shown as ahead once it is over', async () => {
  const tv = await newDevice('late-riser');
  const ahead = { ...match, idEvent: '2300009', idLeague: '4329' };
  // Changes league, schedule, page and table together, so that the source never contradicts
  // itself. An Object.assign on `answers` leaves the other files as they are.
  const tell = (events: object[], intPlayed: string) =>
    Object.assign(answers, {
      ...{ lookupleague: { leagues: [{ ...league, idLeague: '4329' }] }, eventsnextleague: { events } },
      ...{ lookupevent: { events }, lookuptable: { table: [{ strTeam: 'Northport', intPlayed }] } },
    });
  // Table, schedule and page are asked one after another, since each await in the array ends
  // before the next begins.
  const shown = async () => [
    (await tv.get(StandingRowDto.array(), '/sports/leagues/4329/standings'))[0]!.played,
    (await tv.get(FixtureCardDto.array(), '/sports/leagues/4329/schedule?which=next'))[0]!.state,
    (await tv.get(FixtureDetailDto, '/sports/fixtures/2300009')).state,
  ];
  tell([ahead], '1');
  expect(await shown()).toEqual([1, 'NS', 'NS']);
  tell([{ ...ahead, strStatus: 'FT' }], '2');
  // From 13:40 to 22:40, long after the match. Answers kept from before would still say one match
  // played and NS.
  await moveClock(9 * 3_600_000);
  expect(await shown()).toEqual([2, 'FT', 'FT']);
});

test('a match that has begun stays in its league until the list of past ones names it', async () => {
  // To 13:40 on the 15th, 20 minutes before this match begins.
  await moveClock(3 * 86_400_000);
  const tv = await newDevice('follower-of-a-league');
  const ahead = { ...match, idEvent: '2300020', idLeague: '4402', strTimestamp: '2030-10-15T14:00:00' };
  const begun = { ...ahead, strStatus: '1H', strProgress: '31' };
  Object.assign(answers, {
    lookupleague: { leagues: [{ ...league, idLeague: '4402' }] },
    eventsnextleague: { events: [ahead] },
    eventspastleague: { events: null },
  });
  // Reads both lists at the same time and turns each into a text of its states: 'NS' for one match
  // ahead, '' for an empty list.
  const schedule = async () => {
    const lists = ['next', 'past'].map((which) =>
      tv.get(FixtureCardDto.array(), `/sports/leagues/4402/schedule?which=${which}`),
    );
    return (await Promise.all(lists)).map((matches) => matches.map(({ state }) => state).join());
  };
  const timesAsked = (file: string) => asked.filter((name) => name.startsWith(file)).length;
  expect(await schedule()).toEqual(['NS', '']);
  // From here neither list of the league names the match; just the live one does.
  answers.eventsnextleague = { events: null };
  answers.all = { livescore: [begun] };
  // To 14:32, which fits the 31st minute. Reading the live list then lets the service learn that
  // the match runs.
  await moveClock(52 * 60_000);
  await tv.get(FixtureCardDto.array(), '/sports/live');
  expect(await schedule()).toEqual(['LIVE', '']);
  await moveClock(20 * 60_000);
  await tv.get(FixtureCardDto.array(), '/sports/live');
  expect(await schedule()).toEqual(['LIVE', '']); // by now the next ones don't name it any more
  // In three readings the past ones were asked three times and the next ones twice, so a list of
  // next ones is kept for longer while the end of a match is awaited.
  expect([timesAsked('eventsnextleague'), timesAsked('eventspastleague')]).toEqual([2, 3]);

  answers.eventspastleague = { events: [{ ...begun, strStatus: 'FT' }] };
  // To 15:03, when the past ones are old enough to be asked again.
  await moveClock(11 * 60_000);
  // Both lists are asked together, so the next ones can be answered before the past ones have
  // named the match. The second reading is the one that counts.
  await schedule();
  expect(await schedule()).toEqual(['', 'FT']);
});

test('what a newer list calls off is off on its page, and nobody is reminded of it', async () => {
  // To 13:40 on the 17th. The match begins at 18:00, and its reminder is due 300 seconds earlier,
  // at 17:55.
  await moveClock(5 * 86_400_000);
  const tv = await newDevice('fan-at-the-gates');
  const ahead = { ...match, idEvent: '2300030', strTimestamp: '2030-10-17T18:00:00' };
  const page = async () => (await tv.get(FixtureDetailDto, '/sports/fixtures/2300030')).state;
  const ofDay = () => tv.get(FixtureCardDto.array(), '/sports/fixtures?date=2030-10-17');
  answers.lookupevent = answers.eventsday = { events: [ahead] };
  answers.lookuptv = answers.lookuptable = answers.searchevents = '';
  await ofDay();
  expect(await page()).toBe('NS');
  const fireAt = '2030-10-17T17:55:00.000Z';
  await tv.call('POST', '/reminders', { fixtureId: ahead.idEvent, fireAt, leadTimeSec: 300 });
  const { frames } = await tv.listen('sports:live', 'user');

  // Just the list of the day tells that the match is postponed; lookupevent goes on saying NS. The
  // page must believe the newer list over its own older answer.
  answers.eventsday = { events: [{ ...ahead, strStatus: 'PST' }] };
  // Over an hour, so that the kept list of the day is asked for again.
  await moveClock(61 * 60_000);
  await ofDay();
  await expect.poll(() => frames.at(-1)?.fixture).toMatchObject({ id: ahead.idEvent, state: 'POSTP' });
  expect(await page()).toBe('POSTP');
  // Forgets the questions so far: deciding about the reminder must need none beyond the live
  // scores.
  asked.length = 0;
  await moveClock(Date.parse(fireAt) - now());
  // The newest frame says that reminders changed, and the reminder itself is then found cancelled.
  await expect.poll(() => frames.at(-1)).toEqual({ t: 'changed', what: 'reminders' });
  expect((await tv.call('GET', '/reminders')).body).toMatchObject({ items: [{ status: 'cancelled' }] });
  expect(asked.filter((name) => name !== 'all')).toEqual([]);
});

test('the numbers of the sample lead to the sample, and are never asked outside', async () => {
  const tv = await newDevice('follower-of-the-sample');
  expect(await tv.get(LeagueDto, '/sports/leagues/4001')).toMatchObject({ name: 'Harbour League' });
  expect(await tv.get(TeamDetailDto, '/sports/teams/400101')).toMatchObject({ name: 'Port Selwyn United' });
  expect(await tv.get(FixtureDetailDto, '/sports/fixtures/4001.9.0')).toMatchObject({ leagueId: '4001' });
  // Ids that the sample doesn't know, and ids that aren't numbers, one with an encoded slash. Each
  // has to end in 404 without a question to the source.
  for (const path of [
    'leagues/4099',
    'teams/400199',
    'fixtures/4001.9.99',
    'leagues/Coast',
    'teams/..%2Fkey',
  ])
    expect([path, (await tv.call('GET', `/sports/${path}`)).status]).toEqual([path, 404]);
  expect(asked).toEqual([]);
});

// An answer is enough to accept the key, even one that lists no sports; status 400 means it is
// refused.
test('a key is tried', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  answers.all_sports = { sports: [] };
  expect(await tryKey(inside())).toBe(true);
  answers.all_sports = reply(400);
  expect(await tryKey(inside())).toBe(false);
  warn.mockRestore();
});

// `days` is the expected list of the day; rows without it expect the code integration_upstream
// instead. `told` is the end of the one warning, and rows without it must not warn. A refused key
// has both: lists are empty, but it is told.
test.each(
  [
    { trouble: 'a refused key', answer: reply(400, 'Invalid key'), days: [], told: 'refuses its key' },
    { trouble: 'an error', answer: reply(500), told: 'answers 500' },
    { trouble: 'a web page', answer: reply(200, '<html>'), told: 'answers with something else than data' },
    {
      trouble: 'no answer',
      // Cuts the connection before any status is sent.
      answer: (response: ServerResponse) => response.destroy(),
      told: 'does not answer',
    },
    { trouble: 'an empty answer', answer: '', days: [] },
    { trouble: 'nothing found', answer: { Message: 'No data found' }, days: [] },
    { trouble: 'a refused question', answer: { events: 'Invalid date' }, days: [] },
    { trouble: 'a short wait', answer: reply(429, '', { 'Retry-After': '0.1' }), told: 'asks to wait' },
    { trouble: 'a long wait', answer: reply(429, '', { 'Retry-After': '3600' }), told: 'asks to wait' },
  ].map((row, i) => ({ ...row, later: 400 * (i + 1) })),
)(
  '$trouble is told once, without the key, and own channels stay',
  async ({ trouble, answer, days, told, later }) => {
    const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
    // Row one moves 400 days on, row two 800, and so on. As the clock is set back before each
    // test, neighbouring rows lie 400 days apart.
    await moveClock(later * 86_400_000); // all that is kept is forgotten, and each trouble is new
    const tv = await newSubscriber(url(), provider.url(), `watcher-in-spite-of-${trouble}`);
    expect(await tv.channels(await tv.addAccount())).toEqual(['One', '24']);
    // The same trouble meets the list of the day, a single match and both searches, so that
    // several requests fail in one test.
    answers.eventsday = answers.lookupevent = answers.searchteams = answers.all_leagues = answer;
    const date = new Date(now()).toISOString().slice(0, 10);
    const ofDay = await tv.call('GET', `/sports/fixtures?date=${date}`);
    expect(days ? ofDay.body : ofDay.code).toEqual(days ?? 'integration_upstream');
    expect(await tv.get(SearchRes, '/search?q=one')).toMatchObject({
      channels: [{ name: 'One' }],
      teams: [],
    });
    expect((await tv.call('GET', '/home')).status).toBe(200);
    const lines = warn.mock.calls.flat();
    // Exactly one line, however many of the requests above ran into the trouble.
    expect(lines.filter((line) => line.includes('TheSportsDB'))).toEqual(told ? [`TheSportsDB ${told}`] : []);
    expect(JSON.stringify([lines, ofDay])).not.toContain('secret-key');
    warn.mockRestore();
  },
);
