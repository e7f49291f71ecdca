/*
 * Puts the sample provider and the sample sites to the test over HTTP and through the app's own
 * calls, with a few checks on the drawing, caption and id functions beneath them. The service made
 * once at the top is shared, and so is its clock: tests move it forward and work out what they
 * expect from now(), not from a fixed date. Most tests begin with a new device; those about the
 * provider go through guest(), which fetches the account that the addresses need. Answers are
 * parsed with the contracts of the app, so a field of the wrong shape fails as well.
 */
import { readFileSync } from 'node:fs';
import { gunzipSync } from 'node:zlib';
import { expect, test } from 'vitest';
import { HomeRes } from '../../src/api/contracts/home';
import { TraktPollDto, TraktWatchlistDto } from '../../src/api/contracts/integrations';
import { SearchRes } from '../../src/api/contracts/search';
import {
  BroadcastStationDto,
  ChannelSuggestionDto,
  FixtureCardDto,
  FixtureDetailDto,
  LeagueDto,
  StandingRowDto,
  TeamDetailDto,
} from '../../src/api/contracts/sports';
import { TitleDetailDto } from '../../src/api/contracts/titles';
import { catalogOfM3u } from '../library/m3u';
import { isSampleLeagueOrTeam } from '../sources/sampleIds';
import { testService } from '../testService';
import { drawArt } from './art/drawArt';
import { captioned, readClip } from './captions';
import { LEAGUES, QUICK } from './leagues';
import { stationOf } from './stations';
import { titleIdOf } from './titleFacts';

const { inside, now, moveClock, newDevice, signUp } = testService('small');

/** Somebody who knows the account of the sample provider, as the app does. */
async function guest() {
  const tv = await newDevice('guest-of-the-provider');
  const { id } = await tv.firstPlaylist();
  const { body } = await tv.call('GET', `/playlists/${id}/stream-access`);
  const { base, username, password } = body as Record<'base' | 'username' | 'password', string>;
  const account = `username=${username}&password=${password}`;
  // An empty action leaves only the account in the query, which asks for the account itself. An
  // action may bring its own parameters along, as 'get_series_info&series_id=1' does.
  const ask = async (action: string) =>
    (await fetch(`${base}/player_api.php?${account}${action && `&action=${action}`}`)).json();
  return { base, username, password, account, ask };
}

test('the provider lets in its own guest only, and tells when the account ends', async () => {
  const { base, username, ask } = await guest();
  const { user_info, server_info } = await ask('');
  expect(user_info).toMatchObject({ auth: 1, status: 'Active' });
  // The end of the account is told in seconds, now() in milliseconds.
  expect(Number(user_info.exp_date) * 1000).toBeGreaterThan(now());
  // Cuts hours and minutes out of the ISO time, such as '18:05'. The provider tells its own local
  // time, so the UTC one must not turn up in it.
  expect(server_info.time_now).not.toContain(new Date(now()).toISOString().slice(11, 16));
  for (const path of [
    `/player_api.php?username=${username}&password=guessed`,
    `/get.php?username=${username}&password=guessed`,
    `/xmltv.php?username=${username}&password=guessed`,
    `/live/${username}/guessed/1.m3u8`,
    `/movie/${username}/guessed/1001.mp4`,
    `/timeshift/${username}/guessed/60/2026-01-01:20-00/1.m3u8`,
    `/streaming/timeshift.php?username=${username}&password=guessed&stream=1&duration=60`,
  ]) {
    // The path stands on both sides so that a failure names the address that let a wrong password
    // in.
    expect([path, (await fetch(base + path)).status]).toEqual([path, 401]);
  }
});

test('lists stay as they are while days go by, and every item is in a group that there is', async () => {
  const { ask } = await guest();
  for (const [groups, items] of [
    ['get_live_categories', 'get_live_streams'],
    ['get_vod_categories', 'get_vod_streams'],
    ['get_series_categories', 'get_series'],
  ] as const) {
    // The list is taken before the clock moves and compared whole afterwards, so a changed order
    // or a single changed field fails too.
    const before = await ask(items);
    await moveClock(5 * 86_400_000);
    expect(await ask(items)).toEqual(before);
    const ids = (await ask(groups)).map((group: { category_id: string }) => group.category_id);
    // Groups without items are allowed, items without a group are not: the ids in use must all be
    // among the groups, which may hold more.
    expect(ids).toEqual(
      expect.arrayContaining([...new Set(before.map((item: { category_id: string }) => item.category_id))]),
    );
  }
});

test('the plain list holds what the single calls tell', async () => {
  const { base, account, ask } = await guest();
  const list = await catalogOfM3u((await fetch(`${base}/get.php?${account}`)).body!);
  // Channels, films and series of the 'small' service. Another size given to testService needs
  // other numbers here.
  expect([list.channels.length, list.movies.length, list.series.length]).toEqual([300, 500, 60]);
  const { episodes } = await ask('get_series_info&series_id=1');
  // The single call hands out episodes in groups, which are flattened to be counted. This holds
  // only while series 1 is also the first series of the plain list.
  expect(list.episodes.get(list.series[0]!.extId)!.length).toBe(Object.values(episodes).flat().length);
});

test('the guide covers today for every channel that names one', async () => {
  const { base, account, ask } = await guest();
  // The guide has to arrive still packed: gunzipSync throws on plain text, so a response that
  // fetch had unpacked by itself would fail here.
  const packed = await (await fetch(`${base}/xmltv.php?${account}`)).arrayBuffer();
  const guide = gunzipSync(packed).toString();
  // Channels without a guide are left out, and a guide shared by several qualities of one station
  // is looked for once.
  const ids = new Set<string>(
    (await ask('get_live_streams')).flatMap((channel: { epg_channel_id: string | null }) =>
      channel.epg_channel_id ? [channel.epg_channel_id] : [],
    ),
  );
  const day = new Date(now()).toISOString().slice(0, 10).replaceAll('-', '');
  // Any time of day will do, as long as the programme starts today and is written two hours ahead
  // of UTC. The [^>]* keeps the match inside one tag, so the day and the channel belong to the
  // same programme.
  for (const id of ids) expect(guide).toMatch(new RegExp(`start="${day}\\d{6} \\+0200"[^>]*channel="${id}"`));
});

test('every league and team has an id that leads here', () => {
  const ids = LEAGUES.flatMap(({ id, teams }) => [id, ...teams.map((team) => team.id)]);
  // Comparing the ids left over with an empty list makes a failure show which ones they are.
  expect(ids.filter((id) => !isSampleLeagueOrTeam(id))).toEqual([]);
});

const EIGHT_IN_THE_EVENING = Date.parse('2026-01-01T18:00:00Z'); // in Greenwich, for a company two hours ahead

test.each([
  { what: 'live', path: (name: string, key: string) => `/live/${name}/${key}/107.m3u8`, from: null },
  {
    what: 'catch-up by path',
    path: (name: string, key: string) => `/timeshift/${name}/${key}/30/2026-01-01:20-00/107.m3u8`,
    from: EIGHT_IN_THE_EVENING,
  },
  {
    what: 'catch-up by query',
    // The same start as in the path above, with its colon written as %3A because it stands in a
    // query.
    path: (name: string, key: string) =>
      `/streaming/timeshift.php?username=${name}&password=${key}&stream=107&start=2026-01-01%3A20-00&duration=30`,
    from: EIGHT_IN_THE_EVENING,
  },
])('$what leads to pictures of the right time', async ({ path, from }) => {
  const { base, username, password } = await guest();
  const address = base + path(username, password);
  const lines = (await (await fetch(address)).text()).split('\n');
  const segments = lines.filter((line) => line.endsWith('.m4s'));
  // The first duration in the list, in seconds. Mapping the whole match gives NaN in the first
  // place, which is skipped.
  const [, lengthSec] = /EXTINF:(\d+)/.exec(lines.join('\n'))!.map(Number);
  const number = Number(/(\d+)\.m4s/.exec(segments[0]!)![1]);
  // Segments are numbered by their length since 1970, so number times length is the moment at
  // which one starts. With 4 seconds, segment 10 starts 40,000 ms after 1970.
  const age = (from ?? now()) - number * lengthSec! * 1000;
  expect(age).toBeGreaterThanOrEqual(0);
  // Catch-up has to begin within four seconds of the time asked for. A live list starts with
  // pictures already past, so its first segment may be up to half a minute old.
  expect(age).toBeLessThan(from ? 4000 : 30_000);
  // Segment names are relative to the address of the list.
  const media = await fetch(new URL(segments[0]!, address));
  expect(media.status).toBe(200);
  expect((await media.arrayBuffer()).byteLength).toBeGreaterThan(5000);
});

test.each(['clip.mpegts', '0.m4s', '1.m4s'])('a caption changes nothing but the bar of %s', async (file) => {
  const clip = readClip(readFileSync(new URL(`./media/live/1/${file}`, import.meta.url)));
  const bar = new Set(clip.bars.flatMap((places) => [...places]));
  // 81,920 places for an .m4s and 163,840 for the other clip. The set counts a place listed twice
  // only once, so overlapping bars would come out too small.
  expect(bar.size).toBe((file.endsWith('.m4s') ? 4 : 8) * 640 * 32);
  const shown = await captioned(clip, '107', now());
  // Bytes that differ from the clip although they lie outside the bar. The length is compared as
  // well, since an added or lost byte would shift all that follows.
  const others = shown.filter((byte, at) => byte !== clip.bytes[at] && !bar.has(at));
  expect([shown.length, others.length]).toEqual([clip.bytes.length, 0]);
  const ink = [...bar].filter((at) => shown[at]! > 200).length;
  // A caption that wrote nothing would pass the check above, so more than 2 % of the bar has to be
  // bright.
  expect(ink / bar.size).toBeGreaterThan(0.02);
});

// Both ends of a range count, so 100-199 is 100 bytes; -50 asks for the last 50; a start beyond
// the end of the film gets 416 and an empty body.
test.each([
  { range: 'bytes=100-199', status: 206, length: 100 },
  { range: 'bytes=-50', status: 206, length: 50 },
  { range: 'bytes=999999999-', status: 416, length: 0 },
])('a film answers $range', async ({ range, status, length }) => {
  const { base, username, password } = await guest();
  const response = await fetch(`${base}/movie/${username}/${password}/1001.mp4`, {
    headers: { Range: range },
  });
  expect([response.status, (await response.arrayBuffer()).byteLength]).toEqual([status, length]);
});

test('every kind of picture is drawn whole, whatever the name', () => {
  const pictures: [string, string][] = [
    ...Array.from({ length: 150 }, (_, i): [string, string] => ['poster', `${titleIdOf('movie', i)}`]),
    ...Array.from({ length: 40 }, (_, i): [string, string] => ['backdrop', `${titleIdOf('series', i)}`]),
    ...Array.from({ length: 60 }, (_, i): [string, string] => ['person', `${i}`]),
    ...Array.from({ length: 100 }, (_, i): [string, string] => ['logo', stationOf(i + 1, 120).station]),
    ['logo', '100 %'],
    ...LEAGUES.flatMap(({ id, teams }): [string, string][] => [
      ['emblem', id],
      ...teams.map((team): [string, string] => ['crest', team.id]),
      ['stadium', teams[0]!.id],
    ]),
  ];
  // Numbers gone wrong in a drawing show up as these words in its text. Kind and id are listed
  // only to name the picture that failed.
  for (const [kind, id] of pictures) expect([kind, id, drawArt(kind, id)]).not.toContainEqual(BROKEN);
  expect(drawArt('poster', '5')).toBeNull();
});
/**
 * Declared below the test that uses it, which works because the test's body runs after the whole
 * module has been read.
 */
const BROKEN = expect.stringMatching(/NaN|undefined|Infinity/);

test('the pictures that a match, a league and a title name are there', async () => {
  const tv = await newDevice('pictures-tv');
  const named: unknown[] = await Promise.all([
    tv.get(FixtureCardDto.array(), '/sports/fixtures?scope=all'),
    tv.get(LeagueDto.array(), '/sports/leagues'),
    tv.get(HomeRes, '/home?locale=en'),
  ]);
  // Collects the picture addresses from the answers as text, wherever they are nested. With no
  // match the set is empty, and the size check below fails.
  const pictures = new Set(JSON.stringify(named).match(/http[^"]+\/art\/[^"]+/g));
  expect(pictures.size).toBeGreaterThan(20);
  for (const picture of pictures) expect([picture, (await fetch(picture)).status]).toEqual([picture, 200]);
});

test('a match runs through all its states, and whoever follows the scores is told', async () => {
  const tv = await newDevice('sports-tv');
  // Rounds of the quick league begin at whole multiples of roundMs. Moving on by what is left of
  // the running one puts the clock exactly on the next start, so the division below gives the new
  // round.
  await moveClock(QUICK.roundMs - (now() % QUICK.roundMs)); // the quick match is about to begin
  const id = `${QUICK.id}.${Math.floor(now() / QUICK.roundMs)}.0`;
  const states: string[] = [];
  for (let minute = 0; minute < 10; minute++) {
    const { state } = await tv.get(FixtureDetailDto, `/sports/fixtures/${id}`);
    const live = await tv.get(FixtureCardDto.array(), '/sports/live');
    expect(live.some((fixture) => fixture.id === id)).toBe(state === 'LIVE' || state === 'HT');
    // Only changes are noted. LIVE therefore appears twice in the end, once on each side of the
    // break.
    if (states.at(-1) !== state) states.push(state);
    await moveClock(60_000);
  }
  expect(states).toEqual(['NS', 'LIVE', 'HT', 'LIVE', 'FT']);

  const { frames } = await tv.listen('sports:live');
  // A frame is sent only when a card differs from the look before, so each try moves the clock
  // four seconds on until some score or minute has changed.
  const nextFrame = async () => {
    await moveClock(4000);
    return frames[0];
  };
  await expect.poll(nextFrame).toMatchObject({ t: 'score' });
  expect(FixtureCardDto.safeParse(frames[0]!.fixture).success).toBe(true);
});

test('tables, events and line-ups agree with the results', async () => {
  const tv = await newDevice('table-reader');
  for (const { id } of LEAGUES) {
    const table = await tv.get(StandingRowDto.array(), `/sports/leagues/${id}/standings`);
    // What one team wins by, another loses by, so the differences of a whole table cancel out. A
    // league without a table answers an empty list, which passes as well.
    expect(table.reduce((sum, { gd }) => sum + gd, 0)).toBe(0);
    for (const { played, win, draw, loss, points } of table)
      expect([played, points]).toEqual([win + draw + loss, 3 * win + draw]);
  }
  // Has to be a football league, as other sports have neither events nor line-ups.
  const past = await tv.get(FixtureCardDto.array(), `/sports/leagues/${LEAGUES[0]!.id}/schedule?which=past`);
  expect(past.length).toBeGreaterThan(5);
  for (const { id, scoreHome, scoreAway } of past) {
    const { events, lineups } = await tv.get(FixtureDetailDto, `/sports/fixtures/${id}`);
    const goals = events.filter(({ type }) => type === 'Goal' || type === 'Penalty');
    expect(goals.length).toBe(scoreHome! + scoreAway!);
    // The team of an event is the key of its side in the line-ups, and whoever scores must have
    // been in the starting team.
    for (const { team, player } of goals) expect(lineups[team!]!.starting).toContain(player);
  }
});

test('a followed league is marked, and the user’s countries decide who is named first', async () => {
  const tv = await newDevice('fan-of-sports');
  const { id, sport } = LEAGUES[0]!;
  expect(id).toMatch(/^\d+$/); // the app opens a followed one by nothing else
  await tv.call('POST', '/follows', { entityType: 'league', entityRef: id });
  const leagues = await tv.get(LeagueDto.array(), `/sports/leagues?sport=${sport}`);
  expect(leagues.filter(({ isFollowed }) => isFollowed).map((league) => league.id)).toEqual([id]);

  await tv.call('GET', `/catalog/${(await tv.firstPlaylist()).id}/snapshot`); // answered once it is taken in
  const { next } = await tv.get(TeamDetailDto, `/sports/teams/${LEAGUES[0]!.teams[0]!.id}`);
  const path = `/sports/fixtures/${next[0]!.id}`;
  const stations = await tv.get(BroadcastStationDto.array(), `${path}/broadcasters`);
  const matched = stations.filter(({ matchedChannelId }) => matchedChannelId);
  // The last match is taken on purpose: the first might be named first even if the preferences
  // counted for nothing.
  const last = matched.at(-1)!;
  const { body: preferences } = await tv.call('GET', '/preferences');
  // Sends back all preferences with only the countries replaced.
  await tv.call('PUT', '/preferences', { ...(preferences as object), sportsCountries: [last.countryCode] });
  const [first] = await tv.get(ChannelSuggestionDto.array(), `${path}/channels`);
  expect(first!.channelName).toContain(last.name);
});

test('a film leads to its people, its saga and back', async () => {
  const tv = await newDevice('film-lover');
  // Film 18 is one that belongs to a collection, which the next line relies on.
  const { cast, collection, title } = await tv.get(TitleDetailDto, `/title/movie/${titleIdOf('movie', 18)}`);
  expect(collection!.parts.map((part) => part.name)).toContain(title);
  const { persons } = await tv.get(SearchRes, `/search?q=${encodeURIComponent(cast[0]!.name)}`);
  expect(persons![0]!.tmdbId).toBe(cast[0]!.tmdbId);
  expect(persons![0]!.knownFor.length).toBeGreaterThan(0);
  expect((await tv.get(HomeRes, '/home')).shelves.length).toBeGreaterThan(2);
});

test('online subtitles are found, counted and served in the language asked for', async () => {
  const tv = await newDevice('subtitles-tv');
  const send = async (method: string, path: string, body?: object) =>
    (await tv.call(method, `/integrations/subtitles${path}`, body)).body as Record<string, never>;
  await send('POST', '/login', { username: 'me', password: 'mine' });
  const wanted = { kind: 'movie', tmdbId: titleIdOf('movie', 3), languages: ['tr'] };
  const [{ fileId }] = (await send('POST', '/search', wanted)).items as unknown as [{ fileId: number }];
  const { url: address } = await send('POST', '/download', { fileId });
  expect(await (await fetch(address!)).text()).toMatch(/^WEBVTT[\s\S]*Gelgit dönüyor/);
  // One download has been taken from a day's 20; a day later the full number is back.
  expect((await send('GET', '/status')).remainingDownloads).toBe(19);
  await moveClock(86_400_000);
  expect((await send('GET', '/status')).remainingDownloads).toBe(20);
});

test('the pretend sites are there for whoever only tries the sample', async () => {
  const tv = await newDevice('pretend-sites-tv');
  await signUp(tv, 'pretend@example.com');
  const ask = async (method: string, path: string, body?: object) =>
    (await tv.call(method, `/integrations/${path}`, body)).body as Record<string, unknown>;
  const { attemptId } = await ask('POST', 'trakt/device-code');
  const poll = async () =>
    TraktPollDto.parse(await ask('POST', `trakt/device-code/${attemptId}/poll`)).status;
  expect(await poll()).toBe('pending');
  // The pretend user agrees after a while: the first poll must still be pending, the one eight
  // seconds later connected.
  await moveClock(8000);
  expect(await poll()).toBe('connected');
  const watchlist = () => tv.get(TraktWatchlistDto, '/integrations/trakt/watchlist');
  expect((await watchlist()).items.length).toBeGreaterThan(0);

  // As if one of the lists were the user's own.
  inside()
    .db.prepare('update playlists set isSample = 0 where id = ?')
    .run((await tv.firstPlaylist()).id);
  // The connection made above no longer shows once a list counts as the user's own. The same call
  // has to give another answer now, which is why watchlist is a function.
  expect(await watchlist()).toMatchObject({ connected: false, items: [] });
  for (const site of ['trakt', 'subtitles'])
    expect(await ask('GET', `${site}/status`)).toMatchObject({ available: false, connected: false });
  const account = { username: 'me', password: 'mine' };
  expect(await tv.call('POST', '/integrations/subtitles/login', account)).toMatchObject({
    status: 503,
    code: 'integration_unavailable',
  });
});
