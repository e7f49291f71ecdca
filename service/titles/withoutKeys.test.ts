/*
 * Runs a test service against a made-up provider and checks, through the API, what a subscriber
 * sees when titles come from their own account or from the sample. Tests change `provider.answers`
 * to steer or count what the provider is asked. The first group runs with the sample off, the
 * second with a small one. In the first, each test adds an account and loads its channels before
 * it asks for a page, so that the list is there to find titles in.
 */
import type { ServerResponse } from 'node:http';
import sharp from 'sharp';
import { beforeEach, describe, expect, test } from 'vitest';
import { EpisodesRes } from '../../src/api/contracts/catalog';
import { HomeRes } from '../../src/api/contracts/home';
import { TitleDetailDto } from '../../src/api/contracts/titles';
import { newSubscriber, testProvider } from '../library/testProvider';
import { FIRST_SAMPLE_TITLE } from '../sources/sampleIds';
import { testService } from '../testService';

const provider = testProvider();

// Set anew for each test, because some replace these two answers with a function, another list or
// nothing.
beforeEach(() => {
  provider.answers.get_vod_streams = [{ stream_id: 15, name: 'EN - Low Tide (2024)', tmdb: '7012' }];
  provider.answers.get_vod_info = {
    info: {
      name: 'Low Tide',
      o_name: 'Ebbe',
      plot: 'A door in the sand.',
      cast: 'Jon Reed, Ada Moor',
      director: 'Ina Holt',
      genre: 'Drama / Crime',
      rating: '7.1',
      youtube_trailer: 'abcdefghijk',
      backdrop_path: [`${provider.url()}/wide.png`],
      duration_secs: 6130,
    },
  };
});

/**
 * What the page should make of the raw answer above: 6130 seconds become 102 whole minutes, the
 * rating turns from text into a number, and cast and genres are split into lists. The year stands
 * only in the name of the stream, "EN - Low Tide (2024)".
 */
const PROVIDERS_PAGE = {
  title: 'Low Tide',
  originalTitle: 'Ebbe',
  year: 2024,
  overview: 'A door in the sand.',
  genres: ['Drama', 'Crime'],
  rating: 7.1,
  runtime: 102,
  trailerKey: 'abcdefghijk',
  cast: [
    { name: 'Jon Reed', character: null, profileUrl: null, tmdbId: null },
    { name: 'Ada Moor', character: null, profileUrl: null, tmdbId: null },
  ],
  directors: ['Ina Holt'],
  collection: null,
  similarInPlaylist: [],
  availability: { inPlaylist: true, sources: [{ extId: '15', itemName: 'EN - Low Tide (2024)' }] },
};

describe('without the sample', () => {
  const { url } = testService('off');

  test('an own account is all there is, and its provider tells of a film once a day', async () => {
    const tv = await newSubscriber(url(), provider.url(), 'own-list-only');
    await tv.channels(await tv.addAccount());
    expect(await tv.get(TitleDetailDto, '/title/movie/7012')).toMatchObject(PROVIDERS_PAGE);
    // With the provider's answer gone, the same page can only come from what was kept of the first
    // one.
    provider.answers.get_vod_info = undefined;
    expect(await tv.get(TitleDetailDto, '/title/movie/7012')).toMatchObject(PROVIDERS_PAGE);

    const { shelves } = await tv.get(HomeRes, '/home');
    expect(shelves.map(({ id }) => id)).toEqual(['recently_added']);
    // The letter "e" is in both "One" and "Low Tide", so the account's own things are found while
    // all other groups stay empty.
    expect((await tv.call('GET', '/search?q=e')).body).toMatchObject({
      channels: [{ name: 'One' }],
      movies: [{ extId: '15' }],
      series: [],
      tmdb: [],
      persons: [],
      sports: [],
      leagues: [],
      teams: [],
    });
    // The path stands beside the status so that a failure shows which one it was. A single thing
    // that isn't known is a 404, whereas the lists below are empty and no error.
    for (const path of ['/title/movie/7013', '/person/60', '/sports/fixtures/1', '/sports/leagues/4328'])
      expect([path, (await tv.call('GET', path)).status]).toEqual([path, 404]);
    for (const path of ['/sports/fixtures', '/sports/live', '/sports/leagues'])
      expect([path, (await tv.call('GET', path)).body]).toEqual([path, []]);
  });

  test('a picture that only the provider names of a film is shown', async () => {
    const tv = await newSubscriber(url(), provider.url(), 'picture-lover');
    await tv.channels(await tv.addAccount());
    // A real picture, since the service has to decode it: it goes in as PNG and is expected back
    // as WebP.
    const wide = await sharp({ create: { width: 40, height: 20, channels: 3, background: 'teal' } })
      .png()
      .toBuffer();
    provider.answers['/wide.png'] = (response: ServerResponse) =>
      response.setHeader('Content-Type', 'image/png').end(wide);
    const { backdropUrl } = await tv.get(TitleDetailDto, '/title/movie/7012');
    const image = await fetch(`${url()}/api/v1/img?w=780&u=${encodeURIComponent(backdropUrl!)}`);
    expect([image.status, image.headers.get('content-type')]).toEqual([200, 'image/webp']);
  });

  test('a provider is not asked for all that the focus passes', async () => {
    const tv = await newSubscriber(url(), provider.url(), 'quick-thumb');
    const ids = Array.from({ length: 20 }, (_, i) => 8000 + i);
    provider.answers.get_vod_streams = ids.map((tmdb) => ({ stream_id: tmdb, name: `Film ${tmdb}`, tmdb }));
    await tv.channels(await tv.addAccount());
    let calls = 0;
    provider.answers.get_vod_info = (response: ServerResponse) => {
      calls += 1;
      response.end('{"info":{"plot":"Told."}}');
    };
    // All twenty pages are asked for at once, as when the focus runs along a shelf.
    const pages = await Promise.all(ids.map((id) => tv.get(TitleDetailDto, `/title/movie/${id}`)));
    expect(pages.every(({ availability }) => availability.inPlaylist)).toBe(true);
    // Each call has to show up as the plot of one page, so none is wasted. The other pages still
    // arrive, without a plot but with their availability, and fewer than ten calls may be made for
    // the twenty.
    expect(pages.filter(({ overview }) => overview === 'Told.')).toHaveLength(calls);
    expect(calls).toBeLessThan(ids.length / 2);
  });

  test('the page of a series costs its provider one call', async () => {
    const tv = await newSubscriber(url(), provider.url(), 'series-lover');
    provider.answers.get_series = [{ series_id: 5, name: 'Harbour Lights', tmdb: 7001 }];
    const id = await tv.addAccount();
    await tv.channels(id);
    let calls = 0;
    provider.answers.get_series_info = (response: ServerResponse) => {
      calls += 1;
      response.end('{"info":{"episode_run_time":"48"},"episodes":{"1":[{"id":"301","episode_num":1}]}}');
    };
    // The page takes its runtime and the episode list its seasons from the same provider answer,
    // so the counter has to stay at 1 after both.
    const { runtime } = await tv.get(TitleDetailDto, '/title/series/7001');
    const { seasons } = await tv.get(EpisodesRes, `/catalog/${id}/series/5/episodes`);
    expect([runtime, seasons[1]?.length, calls]).toEqual([48, 1, 1]);
  });
});

describe('with the sample', () => {
  const { url } = testService('small');

  test('its films keep their pages beside an own account, and nothing else is invented', async () => {
    const tv = await newSubscriber(url(), provider.url(), 'both-lists');
    // No account has been added yet, so the first playlist is the sample's own.
    await tv.channels((await tv.firstPlaylist()).id);
    expect((await tv.get(HomeRes, '/home')).shelves[0]!.id).toBe('sports_now');
    await tv.addAccount();
    // Asked after the own account was added: the sample's film has to keep its cast of eight and
    // still count as in a playlist.
    const { cast, availability } = await tv.get(TitleDetailDto, `/title/movie/${FIRST_SAMPLE_TITLE + 1}`);
    expect([cast.length, availability.inPlaylist]).toEqual([8, true]);
    // The sports shelf that came first before is gone once there is an own account.
    const { shelves } = await tv.get(HomeRes, '/home');
    expect(shelves.map(({ id }) => id)).toEqual(['recently_added']);
  });
});
