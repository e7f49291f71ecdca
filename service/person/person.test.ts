/*
 * Exercises what the service keeps for a person, over its routes and its socket: places, history,
 * marks, follows, reminders, preferences and the home screen, and what becomes of them when
 * devices join an account. All tests run against one service with one clock, so a clock moved in
 * one stays moved for those after it. They keep apart by each using devices with names of their
 * own.
 */
import { expect, test } from 'vitest';
import { z } from 'zod';
import { CatalogSyncRes, MoviePage, SeriesPage } from '../../src/api/contracts/catalog';
import { ContinueWatchingRes, HomeRes } from '../../src/api/contracts/home';
import { PlaylistDto } from '../../src/api/contracts/playlists';
import { WsServerMsg } from '../../src/api/contracts/socket';
import type { FixtureCardDto } from '../../src/api/contracts/sports';
import {
  FollowRowDto,
  HistoryListRes,
  PreferencesDto,
  type ReminderDto,
} from '../../src/api/contracts/userData';
import { type TestDevice, testService } from '../testService';

const { now, inside, moveClock, newDevice, signUp } = testService('small');

const iso = (ms: number) => new Date(ms).toISOString();

/**
 * The length is fixed at 600 seconds, so a position of 300 reads back as 50 percent, and 590
 * counts as finished. The time defaults to the service's clock at the moment of the call.
 */
const report = (
  device: TestDevice,
  canonicalRef: string,
  positionSec: number,
  { kind = 'movie', at = now() } = {},
) =>
  device.call('POST', '/progress', {
    items: [{ kind, canonicalRef, positionSec, durationSec: 600, updatedAt: iso(at) }],
  });

/**
 * An entry without a percent becomes null rather than being dropped, so the length of the list
 * still counts it.
 */
const resumed = async (device: TestDevice) =>
  (await device.get(ContinueWatchingRes, '/continue-watching')).items.map(({ data }) =>
    'percent' in data ? { ref: data.canonicalRef, percent: data.percent, play: data.playRef } : null,
  );

/**
 * The answer is parsed by the contract, so a row of the wrong shape fails here and not in a later
 * comparison.
 */
const followsOf = async (device: TestDevice) =>
  FollowRowDto.array().parse(((await device.call('GET', '/follows')).body as { items: unknown }).items);

/** A film that TMDB knows and one that it doesn't, and a series. */
async function titlesOf(device: TestDevice) {
  const { id } = await device.firstPlaylist();
  const movies = (await device.get(MoviePage, `/catalog/${id}/movies?limit=500`)).items;
  const series = (await device.get(SeriesPage, `/catalog/${id}/series?limit=5`)).items;
  return {
    playlistId: id,
    known: movies.find(({ tmdbId }) => tmdbId)!,
    unknown: movies.find(({ tmdbId }) => !tmdbId),
    series: series[0]!,
  };
}

test('nobody reads or changes what belongs to another', async () => {
  const [owner, stranger] = [await newDevice('owner-tv'), await newDevice('stranger-tv')];
  const { id } = await owner.firstPlaylist();
  // The time is far off, so that the reminder can't fire while the test runs.
  await owner.call('POST', '/reminders', { title: 'News', fireAt: '2099-01-01T00:00:00Z' });
  const { items } = (await owner.call('GET', '/reminders')).body as { items: ReminderDto[] };
  for (const [method, path] of [
    ['GET', `/playlists/${id}/stream-access`],
    ['GET', `/catalog/${id}/snapshot`],
    ['POST', `/playlists/${id}/refresh`],
    ['DELETE', `/playlists/${id}`],
    ['DELETE', `/reminders/${items[0]!.id}`],
  ] as const) {
    // A stranger gets 404, not a refusal that would confirm that the id exists. The path is
    // compared along with the status so that a failure names the route.
    expect([path, (await stranger.call(method, path)).status]).toEqual([path, 404]);
  }

  const { known } = await titlesOf(owner);
  // 590 of 600 seconds finishes the film, which gives the owner a history entry for the stranger
  // to aim at.
  await report(owner, `item:${known.id}`, 590);
  const entry = (await owner.get(HistoryListRes, '/history')).items[0]!;
  // Only the effect counts here: the owner's list has to be the same afterwards, whatever the
  // stranger was answered.
  await stranger.call('POST', '/history/remove', { ids: [entry.id] });
  expect((await owner.get(HistoryListRes, '/history')).items).toEqual([entry]);
});

test('what is watched goes on later, and ends in the history under any of its names', async () => {
  const tv = await newDevice('progress-tv');
  const { playlistId, known } = await titlesOf(tv);
  // The film is reported as item: and then as movie:, and both must land on one entry with the
  // later place, 300 of 600. The channel in between is listed behind it, as the film was reported
  // last.
  await report(tv, `item:${known.id}`, 120);
  await report(tv, `channel:${playlistId}:7`, 0, { kind: 'live' });
  await report(tv, `movie:${playlistId}:${known.extId}`, 300);
  expect(await resumed(tv)).toMatchObject([
    { percent: 50, play: { extId: known.extId, itemId: known.id } },
    { percent: 0, play: { extId: '7' } },
  ]);

  const updatedAt = new Date().toISOString();
  // A hundred channels are visited after the film, to see that they don't push its place out of
  // the list.
  const items = Array.from({ length: 100 }, (_, i) => ({
    kind: 'live',
    canonicalRef: `channel:${playlistId}:${i + 1}`,
    positionSec: 0,
    durationSec: 0,
    updatedAt,
  }));
  await tv.call('POST', '/progress', { items });
  // Live entries have 0 percent, so this leaves just what has a real place.
  const begun = async () =>
    (await resumed(tv)).filter((entry) => entry && 'percent' in entry && entry.percent > 0);
  expect((await begun()).length).toBe(1); // not zapped away

  // 545 of 600 is just under 91 percent and already counts as finished, here under a third name
  // for the film.
  await report(tv, `tmdb:${known.tmdbId}`, 545);
  expect(await begun()).toEqual([]);
  expect((await tv.get(HistoryListRes, '/history')).items).toMatchObject([
    { itemId: known.id, tmdbId: known.tmdbId },
  ]);
  // All spellings of the same film. The answer has to repeat each as it was asked, and leave out
  // tmdb:5, which nobody has watched.
  const names = [
    `tmdb:${known.tmdbId}`,
    `item:${known.id}`,
    `item:${playlistId}:${known.extId}`,
    `item:${playlistId}:${known.id}`,
    `movie:${playlistId}:${known.extId}`,
  ];
  expect((await tv.call('POST', '/watched/status', { refs: [...names, 'tmdb:5'] })).body).toEqual({
    watchedRefs: names,
  });
});

test('the latest position counts, whatever a clock says or in which order reports arrive', async () => {
  const tv = await newDevice('clocks-tv');
  const ref = `tmdb:${(await titlesOf(tv)).known.tmdbId}`;
  // Dated a year ahead by a device whose clock is wrong. If that time were believed, no honest
  // report could replace this place for a year.
  await report(tv, ref, 60, { at: now() + 365 * 86_400_000 });
  await report(tv, ref, 300);
  // Arrives last but is a minute older than the stored place, so it must stay at 300 seconds and
  // not go back to 120.
  await report(tv, ref, 120, { at: now() - 60_000 });
  expect(await resumed(tv)).toMatchObject([{ percent: 50 }]);
  // Now the service itself is a day ahead while it stores 360 seconds. Once its clock is put
  // right, the stored place seems to come from the future.
  await moveClock(86_400_000);
  await report(tv, ref, 360);
  await moveClock(-86_400_000); // the service's own clock was wrong
  const mark = { kind: 'movie', canonicalRef: ref };
  await tv.call('PUT', '/watched', { ...mark, watched: true });
  expect(await resumed(tv)).toEqual([]);
  // Taking the mark back shows the place again, 360 of 600, and so proves that the mark only hid
  // it.
  await tv.call('PUT', '/watched', { ...mark, watched: false });
  expect(await resumed(tv)).toMatchObject([{ percent: 60 }]);
  // Counts although the stored place was dated a day later: 420 of 600 gives 70 percent.
  await report(tv, ref, 420);
  expect(await resumed(tv)).toMatchObject([{ percent: 70 }]);

  // Twelve hours back and finished: the history has to give the time when it was watched, not when
  // the report came in.
  const lastNight = now() - 43_200_000;
  await report(tv, ref, 600, { at: lastNight }); // the television was off before it could tell
  expect((await tv.get(HistoryListRes, '/history')).items).toMatchObject([{ watchedAt: iso(lastNight) }]);
});

test('what is marked as watched is not offered to go on with', async () => {
  const tv = await newDevice('marks-tv');
  const { series } = await titlesOf(tv);
  const episode = `item:${series.id}:1:1`;
  // The episodes are asked for first, since the test goes on to expect episode 2, for which no
  // report is ever sent.
  await tv.call('GET', `/catalog/${series.playlistId}/series/${series.id}/episodes`);
  await report(tv, episode, 60, { kind: 'episode' });
  expect(await resumed(tv)).toMatchObject([
    { play: { seriesItemId: series.id, seasonNum: 1, episodeNum: 1 } },
  ]);
  // Marking episode 1 doesn't end the series: the offer moves on to episode 2, from its start.
  await tv.call('PUT', '/watched', { kind: 'episode', canonicalRef: episode, watched: true });
  expect(await resumed(tv)).toMatchObject([{ percent: 0, play: { episodeNum: 2 } }]);
  // Playing after the mark outweighs it, so episode 1 returns with 30 of 600 seconds, which is 5
  // percent.
  await report(tv, episode, 30, { kind: 'episode' });
  expect(await resumed(tv)).toMatchObject([{ percent: 5, play: { episodeNum: 1 } }]);
});

test('a place from before the mark, told late, doesn’t offer a watched film again', async () => {
  const tv = await newDevice('late-place-tv');
  const canonicalRef = `tmdb:${(await titlesOf(tv)).known.tmdbId}`;
  // Three times matter: this place is two hours old, the mark is from now, and the late place is
  // one hour old. The late one is newer than the stored place but older than the mark, so the film
  // stays away.
  await report(tv, canonicalRef, 60, { at: now() - 7_200_000 });
  await tv.call('PUT', '/watched', { kind: 'movie', canonicalRef, watched: true });
  await report(tv, canonicalRef, 300, { at: now() - 3_600_000 }); // by a phone that had no network
  expect(await resumed(tv)).toEqual([]);
  // Reported after the mark, so the film is being watched again: 120 of 600 gives 20 percent.
  await report(tv, canonicalRef, 120);
  expect(await resumed(tv)).toMatchObject([{ percent: 20 }]);
});

test('favourites and history outlive their playlist, and can be removed', async () => {
  const tv = await newDevice('outliving-tv');
  const { playlistId, known, series } = await titlesOf(tv);
  const targets = [
    { entityType: 'movie', entityRef: `item:${known.id}` },
    { entityType: 'series', entityRef: `item:${playlistId}:${series.extId}` },
  ];
  for (const target of targets) await tv.call('POST', '/follows', target);
  // The film was followed by its item ref already. Under its TMDB name it must not become a third
  // follow, nor move ahead of the series.
  await tv.call('POST', '/follows', { entityType: 'movie', entityRef: `tmdb:${known.tmdbId}` });
  expect((await followsOf(tv)).map(({ card }) => card?.data)).toMatchObject([
    { id: series.id },
    { id: known.id },
  ]);
  await report(tv, `item:${known.id}`, 590);

  // With the playlist go the cards, as there is nothing left to open, but the history entry and
  // both follows have to stay.
  await tv.call('DELETE', `/playlists/${playlistId}`);
  expect((await tv.get(HistoryListRes, '/history')).items).toMatchObject([{ tmdbId: known.tmdbId }]);
  const follows = await followsOf(tv);
  expect(follows.map(({ card }) => card)).toEqual([null, null]);
  // Each follow is removed by the ref that the list gave out, which has to work even when its
  // title can no longer be found.
  for (const { entityType, entityRef } of follows) {
    await tv.call('DELETE', `/follows?entityType=${entityType}&entityRef=${encodeURIComponent(entityRef)}`);
  }
  expect(await followsOf(tv)).toEqual([]);
});

test('the others of a person’s devices hear what was begun and saved on one, and not each place in it', async () => {
  const [phone, tv] = [await newDevice('telling-phone'), await newDevice('listening-tv')];
  const account = { email: 'two-devices@example.com', password: 'long enough' };
  // Signing up and then logging in puts both devices into one account; the sockets are opened only
  // afterwards, so nothing from the joining is heard.
  await signUp(phone, account.email);
  await tv.session(tv.call('POST', '/auth/login', account));
  const [heardByTv, heardByPhone] = [await tv.listen('user'), await phone.listen('user')];
  // The first report begins the film and the third finishes it, and both are told. The second only
  // moves the place, so these three make two messages.
  await report(phone, 'tmdb:1', 100);
  await report(phone, 'tmdb:1', 200);
  await report(phone, 'tmdb:1', 590);
  const film = { entityType: 'movie', entityRef: 'tmdb:1' };
  await phone.call('POST', '/follows', film);
  await phone.call('DELETE', `/follows?${new URLSearchParams(film)}`);
  await phone.call('PUT', '/watched', { kind: 'movie', canonicalRef: 'tmdb:1', watched: false });
  const reminder = { title: 'News', epgRef: 'list:1:1', fireAt: iso(now() + 3_600_000) };
  const { id } = z.object({ id: z.string() }).parse((await phone.call('POST', '/reminders', reminder)).body);
  await phone.call('DELETE', `/reminders/${id}`);
  // No entry has this id, yet the others are told all the same.
  await phone.call('POST', '/history/remove', { ids: ['1'] });
  const told = () => heardByTv.frames.map((frame) => WsServerMsg.parse(frame));
  const changed = (what: string) => ({ t: 'changed', what });
  // Messages reach the socket on their own time, so the list is polled until all eight are there
  // in order.
  await expect
    .poll(told)
    .toEqual(
      [
        ...['watched', 'watched', 'follows', 'follows', 'watched'],
        ...['reminders', 'reminders', 'watched'],
      ].map(changed),
    );
  // The phone did all of this itself and must not be told of it. By now the television has heard
  // everything, so a message to the phone would have been sent too.
  expect(heardByPhone.frames).toEqual([]);
});

test('a long history comes in pages, with nothing lost between them', async () => {
  const tv = await newDevice('history-tv');
  const playlist = await tv.firstPlaylist();
  const { items } = await tv.get(MoviePage, `/catalog/${playlist.id}/movies?limit=60`);
  // Copies of a film that share a TMDB id make one history entry, so the expected number is that
  // of different names and not of films listed.
  const finished = new Set(items.map(({ tmdbId, id }) => tmdbId ?? id));
  // All are finished at practically the same time, so the pages have to be cut between entries
  // that only their ids can put in order.
  await tv.call('POST', '/progress', {
    items: items.map(({ id }) => ({
      kind: 'movie',
      canonicalRef: `item:${id}`,
      positionSec: 600,
      durationSec: 600,
      updatedAt: iso(now()),
    })),
  });
  const seen: string[] = [];
  // The first request sends no cursor; after that each page hands over the next, until null ends
  // the loop.
  for (let cursor: string | null = ''; cursor !== null; ) {
    const page: HistoryListRes = await tv.get(
      HistoryListRes,
      `/history?limit=7${cursor && `&cursor=${cursor}`}`,
    );
    seen.push(...page.items.map(({ id }) => id));
    cursor = page.nextCursor;
  }
  // The first number would reveal an entry that came twice, the second one that was lost.
  expect([seen.length, new Set(seen).size]).toEqual([finished.size, finished.size]);
  // A soap's group can hold thousands.
  const ids = [...Array.from({ length: 3000 }, (_, i) => `${i}`), ...seen];
  // The thousands of ids that don't exist must neither fail the request nor keep the real ones
  // from being removed.
  await tv.call('POST', '/history/remove', { ids });
  expect((await tv.get(HistoryListRes, '/history')).items).toEqual([]);
});

test('without a PIN none is right; one that is set has to be known, and guesses are few', async () => {
  const tv = await newDevice('pin-device');
  const preferences = await tv.get(PreferencesDto, '/preferences');
  const verify = async (pin: string) => (await tv.call('POST', '/preferences/verify-pin', { pin })).status;
  const change = async (currentPin: string, newPin: string) =>
    (await tv.call('PUT', '/preferences', { ...preferences, currentPin, newPin })).status;
  // Without a PIN the answer is 409, and not the 403 of a wrong guess; an empty guess is no
  // exception.
  expect([await verify('0000'), await verify('')]).toEqual([409, 409]);
  expect(await change('', '1234')).toBe(204);
  expect([await verify('1234'), await verify('4321')]).toEqual([204, 403]);
  // From the moment a PIN is set, changing it takes the current one: the empty one that worked
  // before is now refused.
  expect([await change('', '5555'), await change('1234', '5555'), await verify('5555')]).toEqual([
    403, 204, 204,
  ]);
  // Everything else reads back as it was; of the PIN itself, only hasPin shows.
  expect(await tv.get(PreferencesDto, '/preferences')).toEqual({ ...preferences, hasPin: true });

  // None of '0000' to '0039' is right. They are sent at once, so the limit has to hold for guesses
  // that overlap: exactly ten are judged wrong and the rest aren't judged at all.
  const guesses = Array.from({ length: 40 }, (_, i) => verify(`${i}`.padStart(4, '0')));
  expect((await Promise.all(guesses)).filter((status) => status === 403).length).toBe(10);
  // While the limit holds, even the right PIN is turned away; sixteen minutes later it works
  // again.
  expect(await verify('5555')).toBe(429);
  await moveClock(16 * 60_000);
  expect(await verify('5555')).toBe(204);
});

test('a reminder is one however often it is asked for, and fires over the socket and in the list', async () => {
  const tv = await newDevice('reminder-tv');
  const { id } = await tv.firstPlaylist();
  await tv.call('GET', `/catalog/${id}/sync`);
  const { frames } = await tv.listen('user');
  const reminder = {
    epgRef: `${id}:7:${iso(now())}`,
    title: 'News',
    chosenChannelRef: `${id}:7`,
    fireAt: iso(now() + 60_000),
  };
  // A due row whose JSON can't be parsed, written straight into the database. It falls due
  // together with the good reminder and must not stop that one from firing.
  const broken = inside().db.prepare(`insert into reminders (id, owner, fireAt, json) values (?, ?, ?, '{')`);
  broken.run('broken', 'device:another', now() + 60_000);
  // Pressed twice, but a single message and a single row in the list are expected.
  for (let press = 0; press < 2; press++) await tv.call('POST', '/reminders', reminder);
  expect(frames).toEqual([]);
  // One second beyond the minute, so the reminder is due; before this, nothing may have been sent.
  await moveClock(61_000);
  await expect.poll(() => frames.length).toBe(1);
  // The start that is announced lies a minute after fireAt, so the message comes ahead of the
  // programme.
  expect(WsServerMsg.parse(frames[0])).toMatchObject({
    titleKey: 'sync:reminder.notify_title',
    titleParams: {
      title: 'News',
      channel: expect.any(String),
      startsAt: iso(Date.parse(reminder.fireAt) + 60_000),
    },
  });
  expect((await tv.call('GET', '/reminders')).body).toMatchObject({ items: [{ status: 'fired' }] });
});

test('home follows what the user likes and how they arrange it', async () => {
  const tv = await newDevice('arranged-tv');
  const shelves = async () => (await tv.get(HomeRes, '/home')).shelves;
  const { known } = await titlesOf(tv);
  // Nothing is followed yet, and a shelf without items is left out altogether.
  expect((await shelves()).map(({ id }) => id)).not.toContain('my_list');
  await tv.call('POST', '/follows', { entityType: 'movie', entityRef: `tmdb:${known.tmdbId}` });
  const fixtures = async () => (await shelves()).find(({ id }) => id === 'sports_now')!.items;
  // The league of the last fixture is chosen because following it has to make a visible
  // difference: a fixture of that league then leads the shelf.
  const last = (await fixtures()).at(-1)!.data;
  const { leagueId } = last as FixtureCardDto;
  await tv.call('POST', '/follows', { entityType: 'league', entityRef: leagueId! });
  expect((await fixtures())[0]).toMatchObject({ data: { leagueId } });

  const preferences = await tv.get(PreferencesDto, '/preferences');
  // Only two shelves are arranged. My list has to come first, before all those that the layout
  // doesn't mention, and the hidden one has to vanish.
  const homeLayout = [
    { shelfId: 'my_list', hidden: false },
    { shelfId: 'sports_now', hidden: true },
  ];
  await tv.call('PUT', '/preferences', { ...preferences, homeLayout });
  const arranged = await shelves();
  expect(arranged[0]).toMatchObject({ id: 'my_list', items: [{ data: { id: known.id } }] });
  expect(arranged.map(({ id }) => id)).not.toContain('sports_now');
});

test('adult cards are marked on home, and leave it when the user hides them; reminders are marked too', async () => {
  const tv = await newDevice('adult-tv');
  const { id } = await tv.firstPlaylist();
  // Whether a channel is adult is taken from its category here, so the test finds one through the
  // categories that are marked.
  const { categories, channels } = await tv.get(CatalogSyncRes, `/catalog/${id}/sync`);
  const adultIds = categories.filter(({ adult }) => adult).map((category) => category.id);
  const channel = channels.find(({ categoryExtId }) => adultIds.includes(categoryExtId!))!;
  // Following the channel puts it on one shelf and watching it on another, so both sources of
  // cards are checked for the mark.
  await tv.call('POST', '/follows', { entityType: 'channel', entityRef: `${id}:${channel.extId}` });
  await report(tv, `channel:${id}:${channel.extId}`, 0, { kind: 'live' });
  const marked = async () =>
    (await tv.get(HomeRes, '/home')).shelves
      .filter(({ items }) => items.some(({ data }) => 'adult' in data && data.adult))
      .map((shelf) => shelf.id);
  // The shelves stand in their default order, since this user hasn't arranged them.
  expect(await marked()).toEqual(['live_recent', 'my_channels']);
  const chosenChannelRef = `${id}:${channel.extId}`;
  await tv.call('POST', '/reminders', { title: 'Late', chosenChannelRef, fireAt: iso(now() + 60_000) });
  expect((await tv.call('GET', '/reminders')).body).toMatchObject({
    items: [{ adult: true, channel: { id: channel.id } }],
  });
  const preferences = await tv.get(PreferencesDto, '/preferences');
  // All preferences are sent back with one changed, and no shelf may show an adult card
  // afterwards.
  await tv.call('PUT', '/preferences', { ...preferences, adultMode: 'hidden' });
  expect(await marked()).toEqual([]);
});

test('a playlist that two devices of a household have is one in their account', async () => {
  const [phone, tv] = [await newDevice('household-phone'), await newDevice('household-tv')];
  await titlesOf(phone);
  const { known } = await titlesOf(tv);
  const { id } = await tv.firstPlaylist();
  await tv.call('POST', '/follows', { entityType: 'channel', entityRef: `${id}:7` });
  // Both devices finish the same film, the television a minute later, and then it begins the film
  // again at 300 seconds. Joined, the later of each has to win.
  await report(phone, `tmdb:${known.tmdbId}`, 590);
  await moveClock(60_000);
  const seenAgainAt = now();
  for (const positionSec of [590, 300]) await report(tv, `tmdb:${known.tmdbId}`, positionSec);

  const email = 'household@example.com';
  await signUp(phone, email);
  // Logging in brings the television's own things into the account that the phone started.
  await tv.session(tv.call('POST', '/auth/login', { email, password: 'long enough' }));
  const playlists = await phone.get(PlaylistDto.array(), '/playlists');
  expect(playlists.length).toBe(1);
  // The follow was made with the television's playlist id and must now point to the one playlist
  // that is left, or its card couldn't be found.
  expect(await followsOf(phone)).toMatchObject([
    { entityRef: `${playlists[0]!.id}:7`, card: { data: { extId: '7' } } },
  ]);
  // The place comes from the television: 300 of 600 seconds.
  expect(await resumed(phone)).toMatchObject([{ percent: 50 }]);
  const { items } = await phone.get(HistoryListRes, '/history');
  // One entry is left of the two, with the television's later time.
  expect(items.map(({ watchedAt }) => Date.parse(watchedAt) >= seenAgainAt)).toEqual([true]);
});

test('a removed sample doesn’t come back with another device, which finds it again after signing out', async () => {
  const [phone, tv] = [await newDevice('without-sample'), await newDevice('with-sample')];
  const email = 'without-sample@example.com';
  await signUp(phone, email);
  // Removed by the account before the television joins, which still has a sample of its own with a
  // follow in it.
  await phone.call('DELETE', `/playlists/${(await phone.firstPlaylist()).id}`);
  const { id } = await tv.firstPlaylist();
  await tv.call('POST', '/follows', { entityType: 'channel', entityRef: `${id}:7` });
  await tv.call('POST', '/follows', { entityType: 'team', entityRef: 'f1.x' });
  const followed = async () => (await followsOf(tv)).map(({ entityRef }) => entityRef);
  const lists = async () => (await tv.get(PlaylistDto.array(), '/playlists')).map((playlist) => playlist.id);

  const { deviceId } = await tv.session(tv.call('POST', '/auth/login', { email, password: 'long enough' }));
  // The sample goes, and so does the follow of its channel. The team belongs to no playlist and
  // comes along into the account.
  expect([await lists(), await followed()]).toEqual([[], ['f1.x']]);
  // Unlinked and registered anew, the television has what it had as a device alone, under the same
  // playlist id. The team stays behind with the account.
  await tv.call('POST', `/auth/devices/${deviceId}/unlink`);
  tv.forget();
  await tv.register();
  expect([await lists(), await followed()]).toEqual([[id], [`${id}:7`]]);
});
