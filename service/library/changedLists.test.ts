import type { ServerResponse } from 'node:http';
import { expect, test, vi } from 'vitest';
import { AuthSession } from '../../src/api/contracts/auth';
import { CatalogSnapshotRes } from '../../src/api/contracts/catalog';
import { ContinueWatchingRes } from '../../src/api/contracts/home';
import { PlaylistDto } from '../../src/api/contracts/playlists';
import {
  type FollowRowDto,
  HistoryListRes,
  PreferencesDto,
  type ReminderDto,
} from '../../src/api/contracts/userData';
import { testService } from '../testService';
import { ownPlaylist } from './playlists';
import { accountOf } from './secrets';
import { newSubscriber, testProvider } from './testProvider';

const provider = testProvider();
const { answers } = provider;
const { url, dataDir, now, inside } = testService('off');

type Device = Awaited<ReturnType<typeof newSubscriber>>;

const newDevice = (name: string) => newSubscriber(url(), provider.url(), `changed-lists-${name}`);

/**
 * The position decides where a title turns up: the usual 60 of 600 seconds leaves it begun, while
 * 600 of 600 makes it watched and moves it into the history. The time comes from the service's own
 * clock.
 */
const report = (tv: Device, kind: string, canonicalRef: string, positionSec = 60) =>
  tv.call('POST', '/progress', {
    items: [{ kind, canonicalRef, positionSec, durationSec: 600, updatedAt: new Date(now()).toISOString() }],
  });

/**
 * A follow whose title is in no list at the moment has no card and gives null here instead of
 * being dropped. The last test relies on that to tell a follow that waits from one that is lost.
 */
const favourites = async (tv: Device) =>
  ((await tv.call('GET', '/follows')).body as { items: FollowRowDto[] }).items.map(
    ({ card }) => card && 'name' in card.data && card.data.name,
  );

/**
 * An entry without a `playRef` becomes false and stays in the array, so that an unexpected one
 * makes the comparison fail.
 */
const begun = async (tv: Device) =>
  (await tv.get(ContinueWatchingRes, '/continue-watching')).items.map(
    ({ data }) => 'playRef' in data && data.title,
  );

test('a series that is missing for a day is still there to go on with', async () => {
  const tv = await newDevice('missing-series');
  const id = await tv.addAccount();
  await tv.channels(id);
  await tv.call('GET', `/catalog/${id}/series/${id}~s~5/episodes`);
  await report(tv, 'episode', `item:${id}~s~5:1:1`);
  const series = answers.get_series;
  // The loop's variable is the property itself: the first round sets the empty list and refreshes,
  // the second puts the former answer back and refreshes again.
  for (answers.get_series of [[], series]) await tv.refresh('ready');
  expect(await begun(tv)).toEqual(['Harbour']);
});

test('a group for adults stays one when the provider names no groups for a day', async () => {
  const tv = await newDevice('nameless-groups');
  answers.get_live_categories = [{ category_id: 1, category_name: 'XXX' }];
  const id = await tv.addAccount();
  const adultGroups = async () => {
    const snapshot = await tv.get(CatalogSnapshotRes, `/catalog/${id}/snapshot`);
    // A reply with `current` set carries no categories. The empty array then fails the comparison
    // with the expected group.
    return snapshot.current ? [] : snapshot.categories.filter(({ adult }) => adult).map(({ name }) => name);
  };
  expect(await adultGroups()).toEqual(['XXX']);
  answers.get_live_categories = [];
  await tv.refresh('ready');
  expect(await adultGroups()).toEqual(['XXX']);
});

test('a channel that is missing for a day is the same again, though all addresses are new every day', async () => {
  const tv = await newDevice('missing-channel');
  // The day is part of each address, so "Two" is at /monday/Two first and at /wednesday/Two later.
  // Only its name can connect the two.
  const list = (day: string, ...names: string[]) => {
    const entries = names.map((name) => `#EXTINF:-1,${name}\nhttp://tv.example/${day}/${name}\n`);
    answers['/list'] = `#EXTM3U\n${entries.join('')}`;
  };
  list('monday', 'One', 'Two');
  const id = await tv.add({ type: 'm3u', url: `${provider.url()}/list` });
  const snapshot = await tv.get(CatalogSnapshotRes, `/catalog/${id}/snapshot`);
  const two = snapshot.current ? undefined : snapshot.channels[1];
  await tv.call('POST', '/follows', { entityType: 'channel', entityRef: `${id}:${two?.extId}` });
  // Two refreshes are needed: Tuesday's takes the channel out of the stored list, and Wednesday's
  // has to give it the id that the follow still holds.
  list('tuesday', 'One');
  await tv.refresh('ready');
  list('wednesday', 'One', 'Two');
  await tv.refresh('ready');
  expect(await favourites(tv)).toEqual(['Two']);
});

test('channels whose names are written with "&amp;" keep the ids that they always had', async () => {
  const tv = await newDevice('written-names');
  // Both entries are shown as "One & Only" but are written differently, and their addresses change
  // with the day.
  const list = (day: string) => {
    answers['/list'] = ['One &amp; Only', 'One & Only']
      .map((name, i) => `#EXTINF:-1,${name}\nhttp://tv.example/${day}/${i}\n`)
      .join('');
  };
  list('monday');
  const id = await tv.add({ type: 'm3u', url: `${provider.url()}/list` });
  const channels = async () => {
    const snapshot = await tv.get(CatalogSnapshotRes, `/catalog/${id}/snapshot`);
    return snapshot.current ? [] : snapshot.channels.map(({ extId, name }) => [extId, name]);
  };
  // The ids are written out, not read from the first snapshot. A new way of making ids would give
  // the same result before and after a refresh, and yet lose what users saved under the old ones.
  const known = [
    ['cWgB24G1njPmAhcI', 'One & Only'],
    ['dEIekzY-J41vErMe', 'One & Only'],
  ];
  expect(await channels()).toEqual(known);
  list('tuesday');
  await tv.refresh('ready');
  expect(await channels()).toEqual(known);
});

test('a series of a plain list stays the same in another group', async () => {
  const tv = await newDevice('other-group');
  const list = (group: string) => {
    // The name alone makes this a series: "S01E01" is season 1, episode 1, which the reference
    // below ends with as ":1:1".
    answers['/list'] = `#EXTM3U\n#EXTINF:-1 group-title="${group}",Harbour S01E01\nhttp://tv.example/1.mkv\n`;
  };
  list('Series');
  const id = await tv.add({ type: 'm3u', url: `${provider.url()}/list` });
  const snapshot = await tv.get(CatalogSnapshotRes, `/catalog/${id}/snapshot`);
  const series = snapshot.current ? undefined : snapshot.series[0];
  await report(tv, 'episode', `item:${series?.id}:1:1`);
  list('Series 2026');
  await tv.refresh('ready');
  expect(await begun(tv)).toEqual(['Harbour']);
});

test('all that was saved follows its name when a provider numbers its list anew', async () => {
  const tv = await newDevice('new-numbers');
  // Numbers follow the position, and films get the same numbers as the channels. With 'New',
  // 'Three', 'One', 'Two', the channel One and the film "Film One" both go from 1 to 3.
  const list = (...names: string[]) => {
    const entries = names.map((name, i) => ({ stream_id: i + 1, name, category_id: 1 }));
    answers.get_live_streams = entries;
    answers.get_vod_streams = entries.map((entry) => ({ ...entry, name: `Film ${entry.name}` }));
  };
  list('One', 'Two', 'Three');
  const id = await tv.addAccount();
  await tv.channels(id);
  await tv.call('POST', '/follows', { entityType: 'channel', entityRef: `${id}:1` });
  await tv.call('POST', '/follows', { entityType: 'movie', entityRef: `movie:${id}:2` });
  // So far ahead that the reminder stays in the list while the test runs.
  const start = '2099-01-01T00:00:00.000Z';
  await tv.call('POST', '/reminders', {
    epgRef: `${id}:3:${start}`,
    chosenChannelRef: `${id}:3`,
    fireAt: start,
  });
  await report(tv, 'live', `channel:${id}:2`);
  await report(tv, 'movie', `item:${id}~m~1`);
  await report(tv, 'movie', `item:${id}~m~3`, 600);

  // Titles have to stay as they were while the references take the new numbers, so the caller says
  // which number each name has now.
  const areRight = async (numbers: { one: number; two: number; three: number }) => {
    const { one, two, three } = numbers;
    expect(await favourites(tv)).toEqual(['Film Two', 'One']);
    expect(await begun(tv)).toEqual(['Film One', 'Two']);
    const { items } = (await tv.call('GET', '/reminders')).body as { items: ReminderDto[] };
    expect(items).toMatchObject([{ epgRef: `${id}:${three}:${start}`, chosenChannelRef: `${id}:${three}` }]);
    expect((await tv.get(HistoryListRes, '/history')).items).toMatchObject([
      { title: 'Film Three', itemId: `${id}~m~${three}` },
    ]);
    const refs = [one, two, three].map((number) => `item:${id}~m~${number}`);
    // Asks about the films under their present numbers. Had the mark stayed at number 3 after the
    // first renumbering, it would belong to "Film One" and the answer would be `refs[0]`.
    expect((await tv.call('POST', '/watched/status', { refs })).body).toEqual({ watchedRefs: [refs[2]] });
  };
  await areRight({ one: 1, two: 2, three: 3 });
  // As if the service had been killed before the library could forget the move.
  const { library } = inside();
  // `raise(ignore)` skips the deletion without an error, so the refresh still ends as ready while
  // the rows of the move stay behind.
  library.exec('create trigger killed before delete on movedEntries begin select raise(ignore); end');
  list('New', 'Three', 'One', 'Two');
  // The second round brings the same list while the old moves are still noted. Applied twice, 1 to
  // 3 and 3 to 2 would carry what belongs to One over to Three. The counter hides the outer
  // `start` only in this loop; `areRight` keeps using the time.
  for (let start = 0; start < 2; start++) {
    await tv.refresh('ready');
    await areRight({ one: 3, two: 4, three: 2 });
  }
  library.exec('drop trigger killed');
  // One goes from 3 to 2 while Three goes from 2 to 3. Moving them singly in place would mix the
  // two up.
  list('Two', 'One', 'Three');
  await tv.refresh('ready');
  await areRight({ one: 2, two: 1, three: 3 });
});

test('hidden and pinned groups follow their names, each among its kind', async () => {
  const tv = await newDevice('new-groups');
  // The films' "News" keeps number 1 while the channels' "News" moves from 1 to 2, so a name has
  // to be looked up within its own kind.
  const list = (...names: string[]) => {
    answers.get_live_categories = names.map((name, i) => ({ category_id: i + 1, category_name: name }));
    answers.get_vod_categories = [{ category_id: 1, category_name: 'News' }];
  };
  list('News', 'Sport');
  const id = await tv.addAccount();
  await tv.channels(id);
  const preferences = await tv.get(PreferencesDto, '/preferences');
  const groups = { hiddenGroups: [`${id}:live:l1`, `${id}:vod:v1`], pinnedGroups: [`${id}:live:l2`] };
  await tv.call('PUT', '/preferences', { ...preferences, ...groups });
  list('Kids', 'News', 'Sport');
  await tv.refresh('ready');
  expect(await tv.get(PreferencesDto, '/preferences')).toMatchObject({
    hiddenGroups: [`${id}:live:l2`, `${id}:vod:v1`],
    pinnedGroups: [`${id}:live:l3`],
  });
});

test('an account whose series fail has its channels, and its series as they were until they answer again', async () => {
  const tv = await newDevice('failing-series');
  const { get_series: series } = answers;
  const groups = [{ category_id: 1, category_name: 'Crime' }];
  delete answers.get_series;
  answers.get_series_categories = groups;
  const id = await tv.addAccount();
  const stored = async () => {
    const snapshot = await tv.get(CatalogSnapshotRes, `/catalog/${id}/snapshot`);
    // Throws where empty lists could mislead, since having no series is one of the results
    // expected below.
    if (snapshot.current) throw new Error('There was no version to compare');
    const { categories, channels, series } = snapshot;
    return [categories, channels, series].map((entries) => entries.map(({ name }) => name));
  };
  // "Crime" is missing although its categories were answered: groups and titles of a kind are
  // taken in together or not at all.
  expect(await stored()).toEqual([['News'], ['One', '24'], []]);
  answers.get_series = series;
  await tv.refresh('ready');
  const all = [['News', 'Crime'], ['One', '24'], ['Harbour']];
  expect(await stored()).toEqual(all);

  await tv.call('GET', `/catalog/${id}/series/${id}~s~5/episodes`);
  await report(tv, 'episode', `item:${id}~s~5:1:1`);
  await tv.call('POST', '/follows', { entityType: 'series', entityRef: `item:${id}~s~5` });
  const preferences = await tv.get(PreferencesDto, '/preferences');
  const hiddenGroups = [`${id}:series:s1`];
  await tv.call('PUT', '/preferences', { ...preferences, hiddenGroups });
  const failures = {
    get_series: ['', 'null', '{"error":"busy"}'],
    get_series_categories: ['<html>', undefined],
  };
  for (const [list, given] of Object.entries(failures)) {
    for (const answer of given) {
      const before = answers[list];
      answers[list] = answer;
      // The channel's name differs in each round, like "Not null". It proves that this very
      // refresh took in the channels while the series stayed as stored.
      answers.get_live_streams = [{ stream_id: 3, name: `Not ${answer}`, category_id: 1 }];
      await tv.refresh('ready');
      expect(await stored()).toEqual([all[0], [`Not ${answer}`], all[2]]);
      expect(await begun(tv)).toEqual(['Harbour']);
      expect(await favourites(tv)).toEqual(['Harbour']);
      expect((await tv.get(PreferencesDto, '/preferences')).hiddenGroups).toEqual(hiddenGroups);
      // Put back before the next round, so that only one of the two answers is bad at a time.
      answers[list] = before;
    }
  }
  // What nothing came of but empty lists isn't taken for an answer.
  delete answers.get_live_streams;
  answers.get_series = [];
  // In the first test an empty list of series passed as ready, because channels came with it. Here
  // nothing else vouches for it, so the refresh fails and the stored series remain.
  await tv.refresh('error');
  expect((await stored())[2]).toEqual(['Harbour']);
});

test('a provider that is asked too often is asked nothing more, and what came counts', async () => {
  const tv = await newDevice('asked-too-often');
  const asked: string[] = [];
  // Makes an answer that notes the request before replying, so `asked` holds the names in the
  // order in which they were requested.
  const noted = (name: string, status: number) => (response: ServerResponse) => {
    asked.push(name);
    response.writeHead(status).end('[]');
  };
  answers.get_vod_streams = noted('films', 429);
  answers.get_series = noted('series', 200);
  answers['/xmltv.php'] = noted('guide', 200);
  answers.get_live_streams = [{ stream_id: 7, name: 'One', epg_channel_id: 'one' }];
  expect(await tv.channels(await tv.addAccount())).toEqual(['One']);
  // Waits for the end of the refresh, as a check made earlier could pass before an unwanted
  // request was sent.
  await expect.poll(async () => (await tv.firstPlaylist()).status).toBe('ready');
  // The refusal of the films ends the round: `downloadLists` leaves its loop and gives no guide
  // address. The films appear once, so this refusal isn't tried again after a moment either.
  expect(asked).toEqual(['films']);
  // Now the first list is refused, so nothing has come and the refresh fails with that refusal.
  answers.get_live_streams = noted('channels', 429);
  await tv.refresh('error');
  expect((await tv.firstPlaylist()).syncError).toBe('errors.provider_limit');
  expect(asked).toEqual(['films', 'channels']);
});

test('what a provider refuses of a new list is asked for once more after an hour, and then as ever', async () => {
  const tv = await newDevice('refused-parts');
  const refuse = (response: ServerResponse) => response.writeHead(403).end();
  answers.get_series = answers.get_vod_streams = refuse;
  // The spy only records and still sets the real timers. It has to be there before the account is
  // added, or the timer would be missed.
  const timers = vi.spyOn(globalThis, 'setTimeout');
  const inAnHour = () => timers.mock.calls.filter(([, ms]) => ms === 3_600_000).map(([run]) => run);
  const id = await tv.addAccount();
  await tv.channels(id);
  // Two kinds were refused, but one timer serves both.
  await expect.poll(inAnHour).toHaveLength(1);
  answers.get_vod_streams = [{ stream_id: 1, name: 'Late' }];
  // Runs the noted callback at once instead of waiting for an hour.
  inAnHour()[0]!();
  const counts = async () => (await tv.firstPlaylist()).counts;
  await expect.poll(counts).toEqual({ channels: 2, movies: 1, series: 0 });
  await expect.poll(async () => (await tv.firstPlaylist()).status).toBe('ready');
  // The series were refused again, yet no second timer was set.
  expect(inAnHour()).toHaveLength(1);
  timers.mockRestore();
});

test('a film that has left the list leaves its place to no other that has its number now', async () => {
  const tv = await newDevice('left-film');
  answers.get_vod_streams = [
    { stream_id: 1, name: 'Gone', tmdb: 70 },
    { stream_id: 2, name: 'Here', tmdb: 80 },
  ];
  await tv.channels(await tv.addAccount());
  // The progress is kept under the film's tmdb number, not its number in the list. "Here" takes
  // over number 1 from "Gone" and must not inherit its progress.
  await report(tv, 'movie', 'tmdb:70');
  answers.get_vod_streams = [{ stream_id: 1, name: 'Here', tmdb: 80 }];
  await tv.refresh('ready');
  expect(await begun(tv)).toEqual([]);
});

test.each([
  {
    type: 'xtream',
    account: (password: string) => ({ url: provider.url(), username: 'me', password }),
  },
  {
    type: 'm3u',
    account: (password: string) => ({ url: `${provider.url()}/list?username=me&password=${password}` }),
  },
])('with a new password, a list of type $type has all that was saved of the former one', async (given) => {
  const { type, account } = given;
  const tv = await newDevice(`new-password-${type}`);
  const { deviceId } = await tv.get(AuthSession, '/auth/session');
  const add = async (password: string) => {
    answers['/list'] = `#EXTM3U\n#EXTINF:-1,One\nhttp://tv.example/me/${password}/1\n`;
    const id = await tv.add({ type, ...account(password) });
    expect((await tv.channels(id))[0]).toBe('One');
    const stored = accountOf(dataDir(), ownPlaylist(inside(), `device:${deviceId}`, id));
    // The password ends the address in one type and is a field of its own in the other, so joining
    // both works for either. The `$` keeps "newer" from passing for "new".
    expect(stored.url + stored.password).toMatch(new RegExp(`${password}$`));
    return id;
  };
  const id = await add('old');
  const snapshot = await tv.get(CatalogSnapshotRes, `/catalog/${id}/snapshot`);
  const extId = snapshot.current ? '' : snapshot.channels[0]!.extId;
  await tv.call('POST', '/follows', { entityType: 'channel', entityRef: `${id}:${extId}` });
  await add('new');
  expect((await tv.get(PlaylistDto.array(), '/playlists')).length).toBe(1);
  await tv.call('DELETE', `/playlists/${id}`);
  // The follow outlives its list, but has no card to show until the account is added again.
  expect(await favourites(tv)).toEqual([null]);
  await add('newer');
  expect(await favourites(tv)).toEqual(['One']);
});
