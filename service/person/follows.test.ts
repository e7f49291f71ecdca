import { expect, test } from 'vitest';
import { HomeRes } from '../../src/api/contracts/home';
import type { FollowRowDto } from '../../src/api/contracts/userData';
import { newSubscriber, testProvider } from '../library/testProvider';
import { type TestDevice, testService } from '../testService';
import { FILMS, testTmdb } from '../titles/testTmdb';

const tmdb = testTmdb();
const provider = testProvider();
const { url, newDevice, signUp } = testService('off', () => ({ titles: { url: tmdb.url(), key: 'a-key' } }));

/**
 * Keyed by the ref it was saved under, so a row that merged into another is missing here. Null
 * means that there is no card.
 */
const cards = async (device: TestDevice) =>
  Object.fromEntries(
    ((await device.call('GET', '/follows')).body as { items: FollowRowDto[] }).items.map(
      ({ entityRef, card }) => [entityRef, card?.type ?? null],
    ),
  );

const onHome = async (device: TestDevice) =>
  (await device.get(HomeRes, '/home')).shelves.find(({ id }) => id === 'my_list')?.items.length;

test('a saved film of a group for adults has no card once no list has it, and nobody is asked about it', async () => {
  const [adult, open] = ['tmdb:7022', 'tmdb:7021'];
  provider.answers.get_vod_categories = [{ category_id: 1, category_name: 'Adults' }];
  // Only the third film changes between calls: first it has no TMDB id, later that of the
  // second-named adult film, 7022.
  const list = (copy: { tmdb?: number }) => {
    provider.answers.get_vod_streams = [
      { stream_id: 1, name: 'After Dark', tmdb: 7022, category_id: 1 },
      { stream_id: 2, name: 'Night Ferry', tmdb: 7021 },
      { stream_id: 3, name: 'Copy', ...copy },
    ].map((film) => ({ ...film, stream_icon: 'http://a/b.jpg' }));
  };
  list({});
  // Not one for adults, if TMDB is to be believed.
  for (const film of [FILMS.nightFerry, FILMS.otherNightFerry]) tmdb.answers[`/movie/${film.id}`] = film;
  const save = (device: TestDevice, entityRef: string) =>
    device.call('POST', '/follows', { entityType: 'movie', entityRef });

  const tv = await newSubscriber(url(), provider.url(), 'saving-tv');
  const id = await tv.addAccount();
  await tv.channels(id);
  for (const film of [open, adult, `item:${id}~m~3`]) await save(tv, film);
  expect(await onHome(tv)).toBe(3);
  list({ tmdb: 7022 }); // it was the same film
  await tv.refresh('ready');
  // Exactly two keys may be left, so the row saved as `item:…~m~3` must have gone into that of
  // 7022.
  await expect.poll(() => cards(tv)).toEqual({ [adult]: 'movie', [open]: 'movie' });

  await tv.call('DELETE', `/playlists/${id}`);
  // Saved again when no list can tell that it is for adults: the mark from the first time has to
  // survive. The open film gets its card from TMDB after an answer has gone out, hence the
  // polling.
  await save(tv, adult);
  await expect.poll(() => cards(tv)).toEqual({ [adult]: null, [open]: 'tmdbMovie' });
  expect(await onHome(tv)).toBe(1);
  expect(tmdb.asked.map(({ pathname }) => pathname)).not.toContain('/movie/7022');

  // Somebody who has saved it without a list learns it from the television that signs in.
  const phone = await newDevice('saving-phone');
  const email = 'saving@example.com';
  await signUp(phone, email);
  // The phone has no list, so nothing marks the film here and it gets a card like any other.
  await save(phone, adult);
  await expect.poll(() => cards(phone)).toEqual({ [adult]: 'tmdbMovie' });
  await tv.session(tv.call('POST', '/auth/login', { email, password: 'long enough' }));
  // Now both devices' rows belong to one owner, and for the film that both had saved the
  // television's mark wins.
  expect(await cards(phone)).toEqual({ [adult]: null, [open]: 'tmdbMovie' });
});
