/*
 * Follows one subscriber's saved things through changes of TMDB id at the provider. A place, a
 * finished film, a mark and two follows are saved while the titles have no id. The provider then
 * sends none, 70, 80 and none again, and after each refresh everything has to be found under the
 * name of that moment, neither lost nor doubled.
 */
import { expect, test } from 'vitest';
import { ContinueWatchingRes } from '../../src/api/contracts/home';
import { type FollowRowDto, HistoryListRes } from '../../src/api/contracts/userData';
import { newSubscriber, testProvider } from '../library/testProvider';
import { testService } from '../testService';

const provider = testProvider();
const { url, now } = testService('off');

test('all that was saved stays with its title while the provider brings, changes and takes away its id', async () => {
  // The films get ids next to the series': 70 gives 71 and 72 for the films and 70 for the series.
  // With null, none has an id.
  const list = (tmdb: number | null) => {
    provider.answers.get_vod_streams = [1, 2].map((stream_id) => ({
      stream_id,
      name: `Film ${stream_id}`,
      tmdb: tmdb && tmdb + stream_id,
    }));
    provider.answers.get_series = [{ series_id: 5, name: 'Harbour', tmdb }];
  };
  list(null);
  const tv = await newSubscriber(url(), provider.url(), 'renaming-tv');
  const id = await tv.addAccount();
  await tv.channels(id);
  await tv.call('GET', `/catalog/${id}/series/${id}~s~5/episodes`);
  const report = (kind: string, canonicalRef: string, positionSec: number) =>
    tv.call('POST', '/progress', {
      items: [
        { kind, canonicalRef, positionSec, durationSec: 600, updatedAt: new Date(now()).toISOString() },
      ],
    });
  // Of 600 seconds, 300 is 50 percent and 150 is 25, while film 2 is played to its end and so
  // belongs in the history.
  await report('movie', `item:${id}~m~1`, 300);
  await report('movie', `item:${id}~m~2`, 600);
  await report('episode', `item:${id}~s~5:1:1`, 150);
  await tv.call('PUT', '/watched', { kind: 'episode', canonicalRef: `item:${id}~s~5:1:2`, watched: true });
  // The first letter of the type, m or s, is also the kind within an item's id.
  const follows = ['movie', 'series'].map((entityType) => ({
    entityType,
    entityRef: `item:${id}~${entityType[0]}~${entityType === 'movie' ? 1 : 5}`,
  }));
  for (const follow of follows) await tv.call('POST', '/follows', follow);

  // The steps cover no change, an id that comes, one that is replaced by another, and one that is
  // taken away.
  for (const tmdb of [null, 70, 80, null]) {
    list(tmdb);
    await tv.refresh('ready');
    const film = (number: number) => (tmdb ? `tmdb:${tmdb + number}` : `item:${id}~m~${number}`);
    const series = tmdb ? `tmdb:${tmdb}` : `item:${id}~s~5`;
    const episode = (number: number) => `${tmdb ? `tmdbep:${tmdb}` : series}:1:${number}`;
    const { items } = await tv.get(ContinueWatchingRes, '/continue-watching');
    expect(items.map(({ data }) => 'percent' in data && [data.canonicalRef, data.percent])).toEqual([
      [episode(1), 25],
      [film(1), 50],
    ]);
    const refs = [film(1), film(2), episode(1), episode(2)];
    expect((await tv.call('POST', '/watched/status', { refs })).body).toEqual({
      watchedRefs: [film(2), episode(2)],
    });
    // The list must have exactly this one entry, and the TMDB id stored inside it has to change
    // along with its ref.
    expect((await tv.get(HistoryListRes, '/history')).items).toMatchObject([
      { canonicalRef: film(2), tmdbId: tmdb && tmdb + 2 },
    ]);
    const saved = (await tv.call('GET', '/follows')).body as { items: FollowRowDto[] };
    expect(saved.items.map(({ card }) => card?.data)).toMatchObject([
      { id: `${id}~s~5` },
      { id: `${id}~m~1` },
    ]);
  }
});
