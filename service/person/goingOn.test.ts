/*
 * Checks which episode, and which copy of a title, is offered to go on with. A fake provider
 * answers from a table that the tests in here share, and a helper signs up a device whose list
 * holds one series under several ids. The calls which that helper returns report places, set marks
 * and read the offers back as short tuples. Each test is a sequence: the times and order of its
 * reports and marks decide what the next expectation sees.
 */
import { expect, test } from 'vitest';
import { ContinueWatchingRes, HomeRes, type ShelfItem } from '../../src/api/contracts/home';
import type { WatchedStatusDto } from '../../src/api/contracts/integrations';
import { HistoryListRes } from '../../src/api/contracts/userData';
import { newSubscriber, testProvider } from '../library/testProvider';
import { testService } from '../testService';

const provider = testProvider();
const { url, now } = testService('off');

/** Somebody whose list has a series in several copies, all known as one. */
async function subscriberOf(series_ids: number[], deviceKey: string) {
  // All copies share the TMDB id 70, so a ref such as tmdbep:70:1:2 fits each of them, and only an
  // itemId or an opened copy can tell which is meant.
  provider.answers.get_series = series_ids.map((series_id) => ({ series_id, name: 'Harbour', tmdb: 70 }));
  // The same three episodes are answered for whichever copy is asked about, so nothing follows
  // episode 3.
  provider.answers.get_series_info = {
    episodes: { 1: [1, 2, 3].map((number) => ({ id: 50 + number, episode_num: number, season: 1 })) },
  };
  const tv = await newSubscriber(url(), provider.url(), deviceKey);
  const id = await tv.addAccount();
  await tv.channels(id);
  // An itemId that ends in ~s~7 is cut down to '7'. An entry without a percent stays whole, so
  // that a comparison fails and shows it.
  const told = (items: readonly ShelfItem[]) =>
    items.map(({ data }) =>
      'percent' in data
        ? [data.playRef?.seriesItemId?.split('~').at(-1), data.canonicalRef, data.percent]
        : data,
    );
  return {
    ...tv,
    open: (copy: number) => tv.call('GET', `/catalog/${id}/series/${copy}/episodes`),
    // The length is 1000 seconds, so 40 percent is sent as 400. Without a copy there is no itemId,
    // and the report names the episode alone.
    watch: (episode: number, percent: number, copy?: number, at = now()) =>
      tv.call('POST', '/progress', {
        items: [
          {
            kind: 'episode',
            canonicalRef: `tmdbep:70:1:${episode}`,
            itemId: copy && `${id}~s~${copy}`,
            positionSec: percent * 10,
            durationSec: 1000,
            updatedAt: new Date(at).toISOString(),
          },
        ],
      }),
    /** A season or a series, in as many requests as there are lists. */
    async markAll(watched: boolean, ...requests: number[][]) {
      // One request is finished before the next is sent, so the service sees a series marked in
      // pieces, in this order.
      for (const episodes of requests) {
        const items = episodes.map((number) => ({ kind: 'episode', canonicalRef: `tmdbep:70:1:${number}` }));
        expect(await tv.call('PUT', '/watched/batch', { items, watched })).toMatchObject({ status: 204 });
      }
    },
    marked: async () => {
      const refs = [1, 2, 3].map((number) => `tmdbep:70:1:${number}`);
      return ((await tv.call('POST', '/watched/status', { refs })).body as WatchedStatusDto).watchedRefs;
    },
    mark: (episode: number, watched: boolean) =>
      tv.call('PUT', '/watched', { kind: 'episode', canonicalRef: `tmdbep:70:1:${episode}`, watched }),
    begun: async () => told((await tv.get(ContinueWatchingRes, '/continue-watching')).items),
    // Home leaves out a shelf that has no items, so a missing shelf counts as an empty one.
    onHome: async () =>
      told(
        (await tv.get(HomeRes, '/home')).shelves.find((shelf) => shelf.id === 'continue_watching')?.items ??
          [],
      ),
  };
}

test('a series goes on in the copy that was watched, whichever others there are', async () => {
  const tv = await subscriberOf([5, 6, 7], 'copies-tv');
  await tv.watch(1, 20);
  expect(await tv.begun()).toEqual([['5', 'tmdbep:70:1:1', 20]]); // nobody has opened any
  // Opening copy 7 is enough to move the offer there, with no new report.
  await tv.open(7);
  expect(await tv.begun()).toEqual([['7', 'tmdbep:70:1:1', 20]]);
  // The copy named in a report outweighs the one opened before: 6 takes over from 7, and stays
  // when the next report names none.
  await tv.watch(1, 30, 6);
  expect(await tv.begun()).toEqual([['6', 'tmdbep:70:1:1', 30]]);
  await tv.watch(1, 40); // elsewhere, where our lists are unknown
  expect(await tv.begun()).toEqual([['6', 'tmdbep:70:1:1', 40]]);
  // 95 percent counts as watched to the end, so the episode goes into the history.
  await tv.watch(1, 95);
  expect((await tv.get(HistoryListRes, '/history')).items).toMatchObject([{ canonicalRef: 'tmdbep:70:1:1' }]);
  // Copy 6, the last one watched, leaves the list, so the offer has to fall back on 5.
  provider.answers.get_series = [{ series_id: 5, name: 'Harbour', tmdb: 70 }];
  await tv.refresh('ready');
  await tv.watch(1, 50);
  expect(await tv.begun()).toEqual([['5', 'tmdbep:70:1:1', 50]]);
});

test('after an episode comes the next that isn’t watched; home has one row for a series', async () => {
  const tv = await subscriberOf([5], 'episodes-tv');
  await tv.open(5);
  await tv.watch(2, 40);
  // Episode 1 is finished after 2 was begun. The next one not watched is 2, and it keeps its 40
  // percent instead of starting at 0.
  await tv.watch(1, 100);
  expect(await tv.begun()).toEqual([['5', 'tmdbep:70:1:2', 40]]);
  await tv.watch(2, 100);
  expect(await tv.begun()).toEqual([['5', 'tmdbep:70:1:3', 0]]);
  // Episode 1 is begun again although it was watched, then 2 is finished once more. Both 3 and the
  // place in 1 are offered, what happened last first.
  await tv.watch(1, 30);
  await tv.watch(2, 100);
  expect(await tv.begun()).toEqual([
    ['5', 'tmdbep:70:1:3', 0],
    ['5', 'tmdbep:70:1:1', 30],
  ]);
  expect(await tv.onHome()).toEqual([['5', 'tmdbep:70:1:3', 0]]);
  await tv.mark(1, true);
  await tv.mark(3, true);
  expect(await tv.begun()).toEqual([]);
  // With 1 and 3 marked, 2 is the only episode left, and it is offered from its start.
  await tv.mark(2, false);
  expect(await tv.begun()).toEqual([['5', 'tmdbep:70:1:2', 0]]);
});

test('a series that is marked unwatched begins anew, also when a device tells late what it played before', async () => {
  const tv = await subscriberOf([5], 'begun-anew-tv');
  await tv.open(5);
  // Taken before the first report, so that the late ones below carry a time older than the marks.
  const before = now();
  await tv.watch(1, 40);
  await tv.watch(2, 100);
  // The series is unmarked in two requests, and still has to count as unmarked whole: the 40
  // percent in episode 1 goes too.
  await tv.markAll(false, [2], [1, 3]);
  expect([await tv.begun(), await tv.marked()]).toEqual([[], []]);
  await tv.watch(3, 100, 5, before);
  await tv.watch(1, 60, 5, before);
  expect([await tv.begun(), await tv.marked()]).toEqual([[], []]);
  // Marking one episode and taking that back must not revive the place that was forgotten with the
  // series.
  await tv.mark(1, true);
  await tv.mark(1, false);
  expect(await tv.begun()).toEqual([]); // what it forgot stays forgotten
  await tv.watch(1, 100);
  expect(await tv.begun()).toEqual([['5', 'tmdbep:70:1:2', 0]]);
});

test('an episode that somebody is in keeps its place, whatever it is marked as by mistake', async () => {
  const tv = await subscriberOf([5], 'mistaken-tv');
  await tv.open(5);
  await tv.watch(1, 30);
  await tv.watch(3, 40);
  // A mark on a single episode only hides its place: once taken back, the 30 percent are there
  // again.
  await tv.mark(1, true);
  await tv.mark(1, false);
  const latest = ['5', 'tmdbep:70:1:3', 40];
  expect(await tv.begun()).toEqual([latest, ['5', 'tmdbep:70:1:1', 30]]);
  await tv.markAll(true, [1, 2, 3]);
  expect(await tv.begun()).toEqual([]);
  // After the whole series was marked and unmarked, just the latest place returns, episode 3 at 40
  // percent; the one in episode 1 does not.
  await tv.markAll(false, [1, 2], [3]);
  expect(await tv.begun()).toEqual([latest]);
});

test('a film goes on in the copy that was watched', async () => {
  provider.answers.get_vod_streams = [1, 2, 3].map((stream_id) => ({ stream_id, name: 'Low Tide', tmdb: 7 }));
  const tv = await newSubscriber(url(), provider.url(), 'films-tv');
  const id = await tv.addAccount();
  await tv.channels(id);
  const place = { positionSec: 60, durationSec: 600, updatedAt: new Date(now()).toISOString() };
  // Copy 2 is neither the first nor the last of the three, so finding it in the answer shows that
  // the reported itemId decided.
  const items = [{ kind: 'movie', canonicalRef: 'tmdb:7', itemId: `${id}~m~2`, ...place }];
  await tv.call('POST', '/progress', { items });
  const begun = (await tv.get(ContinueWatchingRes, '/continue-watching')).items;
  expect(begun).toMatchObject([{ data: { playRef: { extId: '2' } } }]);
});
