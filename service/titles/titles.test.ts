/*
 * Runs the whole service against two local servers, one playing TMDB and one playing the provider
 * of a playlist, and checks what viewers get and how often TMDB is asked. One subscriber and one
 * service are shared by the tests, so what is remembered or saved in one test can still be there
 * in the next; the ids in use are kept apart for that reason or the clock is moved on. The answers
 * and the record of requests start anew with each test.
 */
import type { ServerResponse } from 'node:http';
import { beforeEach, expect, test, vi } from 'vitest';
import { EpisodesRes } from '../../src/api/contracts/catalog';
import { HomeRes } from '../../src/api/contracts/home';
import { PersonDetailDto, SearchRes } from '../../src/api/contracts/search';
import { TitleDetailDto } from '../../src/api/contracts/titles';
import { newSubscriber, testProvider } from '../library/testProvider';
import { testService } from '../testService';
import { FILMS, testTmdb } from './testTmdb';
import { tryKey } from './tmdb';

const tmdb = testTmdb();
const provider = testProvider();
const { url, inside, moveClock } = testService('off', () => ({
  titles: { url: tmdb.url(), key: 'secret-key' },
}));

const TROUBLES = [
  { trouble: 'a refused key', id: 7501, log: 'TMDB refuses its key', answer: status(401) },
  { trouble: 'a wait', id: 7502, log: 'TMDB asks to wait', answer: status(429, { 'Retry-After': '0.2' }) },
  { trouble: 'a breakdown', id: 7503, log: 'TMDB answers 500', answer: status(500) },
  { trouble: 'a closed door', id: 7507, log: 'TMDB answers 403', answer: status(403) },
  { trouble: 'a web page', id: 7504, log: 'TMDB answers with something else than data', answer: '<html>' },
  { trouble: 'an empty body', id: 7505, log: 'TMDB answers with nothing', answer: '' },
  {
    trouble: 'no answer',
    id: 7506,
    log: 'TMDB does not answer',
    // Cuts the connection without a status, so the failure comes at once and no timeout has to
    // pass.
    answer: (response: ServerResponse) => response.destroy(),
  },
];

function status(code: number, headers = {}) {
  return (response: ServerResponse) => response.writeHead(code, headers).end('{"success":false}');
}

// The list is read when the first test asks for its viewer, whichever test that is, so the
// catalogue has to be in place before each of them.
beforeEach(() => {
  provider.answers.get_vod_categories = [
    { category_id: 1, category_name: 'Films' },
    { category_id: 2, category_name: 'Adults' },
  ];
  // The TMDB id comes under two names, and as text or number. Salt has three copies: the 8K one
  // lies among the adult films, which is why a saved Salt is expected to be number 23, the 4K
  // copy.
  provider.answers.get_vod_streams = [
    { stream_id: 15, name: 'EN - Low Tide (2024) 4K', tmdb: '7012', category_id: 1 },
    { stream_id: 16, name: 'High Tide', tmdb_id: 7013, category_id: 1 },
    { stream_id: 17, name: 'After Dark', tmdb_id: 7600, category_id: 2 },
    { stream_id: 21, name: 'Salt 8K', tmdb_id: 7601, category_id: 2 },
    { stream_id: 22, name: 'Salt HD', tmdb_id: 7601, category_id: 1 },
    { stream_id: 23, name: 'Salt 4K', tmdb_id: 7601, category_id: 1 },
    ...TROUBLES.map(({ id }) => ({ stream_id: id, name: `Film ${id}`, tmdb: id, category_id: 1 })),
    // With an id and a picture, nothing is asked before a page is opened.
  ].map((film) => ({ ...film, stream_icon: 'http://a/b.jpg' }));
  provider.answers.get_series = [
    { series_id: 5, name: 'Harbour Lights', tmdb: 7001, cover: 'http://a/b.jpg' },
  ];
  // The text that shows a page was filled by the provider and not by TMDB. The cast is one string
  // and is expected as two people.
  provider.answers.get_vod_info = { info: { plot: 'As the provider tells it.', cast: 'Jon Reed, Ada Moor' } };
});

let subscriber: ReturnType<typeof newSubscriber> | undefined;
/** Somebody with a list of their own, which is taken in once for all tests. */
async function viewer() {
  // The promise is kept rather than its result, so the account is added once even if a second
  // caller comes before it is done.
  subscriber ??= newSubscriber(url(), provider.url(), 'film-lover').then(async (tv) => {
    await tv.channels(await tv.addAccount());
    return tv;
  });
  return subscriber;
}
/**
 * Leaves out the query, so a request repeated in another language would show as the same path
 * twice.
 */
const askedPaths = () => tmdb.asked.map(({ pathname }) => pathname);

test("a film's page costs a request, and one for its series of films", async () => {
  const tv = await viewer();
  const page = await tv.get(TitleDetailDto, '/title/movie/7012?locale=de');
  expect(askedPaths()).toEqual(['/movie/7012', '/collection/90']);
  // The fixtures are uneven so that the clean-up shows: 7.143 becomes 7.1, the cast follows
  // `order`, the nameless member is gone and an empty character is null. The parts of the
  // collection are sorted by year, 2021 before 2024, with the undated film last.
  expect(page).toMatchObject({
    title: 'Low Tide',
    originalTitle: 'Ebbe',
    year: 2024,
    rating: 7.1,
    runtime: 102,
    genres: ['Drama', 'Crime'],
    posterUrl: 'https://image.tmdb.org/t/p/w500/low-tide.jpg',
    trailerKey: 'trailer-de1',
    cast: [
      {
        name: 'Jon Reed',
        character: 'Tom',
        profileUrl: 'https://image.tmdb.org/t/p/w185/jon.jpg',
        tmdbId: 60,
      },
      { name: 'Ina Holt', character: null, profileUrl: null },
    ],
    directorsDetailed: [{ name: 'Ina Holt', tmdbId: 61 }],
    availability: {
      inPlaylist: true,
      sources: [{ extId: '15', quality: '4K', playlistName: 'Mine', groupName: 'Films' }],
    },
    similarInPlaylist: [{ tmdbId: 7013 }],
    collection: {
      name: 'The Tides',
      parts: [
        { tmdbId: 7013, inLibrary: true },
        { tmdbId: 7012, inLibrary: true },
        { tmdbId: 7014, year: null, inLibrary: false },
      ],
    },
  });
  // The viewer's German trailer leads, then the English one, then the teaser. The Vimeo trailer
  // and the featurette are left out.
  expect(page.trailers?.map(({ key }) => key)).toEqual(['trailer-de1', 'trailer-en1', 'teaser-en-1']);
  // The second visit must be answered from memory: the count stays at two.
  await tv.get(TitleDetailDto, '/title/movie/7012?locale=de');
  expect(askedPaths()).toHaveLength(2);
});

test('a text that is missing in the language of the viewer comes in English', async () => {
  const tv = await viewer();
  // Answers with an overview only when English is asked for, so the text can't arrive without a
  // question in that language. No votes means no rating, hence null instead of 0.
  tmdb.answers['/movie/7013'] = (response: ServerResponse, { url: path = '' }) =>
    response.end(
      JSON.stringify({ ...FILMS.highTide, overview: path.includes('language=en') ? 'In English.' : '' }),
    );
  expect(await tv.get(TitleDetailDto, '/title/movie/7013?locale=tr')).toMatchObject({
    overview: 'In English.',
    rating: null,
    runtime: null,
    cast: [],
    collection: null,
  });
});

test('a series tells what has been shown of it, and its episodes gain what the provider leaves out', async () => {
  const tv = await viewer();
  const page = await tv.get(TitleDetailDto, '/title/series/7001');
  // The list of episode lengths is empty, so 48 comes from the last episode shown. The creator
  // stands as director, not the one the crew names.
  expect(page).toMatchObject({ runtime: 48, directors: ['Ada Moor'], cast: [{ character: 'Tom' }] });
  // The last episode shown is the third of season 2. Season 1 therefore counts in full with 8,
  // season 2 with 3 of its 8, and the specials with 0.
  expect(page.seasons!.map((season) => [season.season, season.airedEpisodeCount])).toEqual([
    [0, 0],
    [1, 8],
    [2, 3],
    [3, 0],
  ]);
  // The first title is nothing but the series and the episode number, so it counts as missing. The
  // second has a name of its own after them.
  const episode = { season: 1, container_extension: 'mp4' };
  provider.answers.get_series_info = {
    episodes: {
      1: [
        { ...episode, id: '51', episode_num: 1, title: 'Harbour Lights - S01E01' },
        {
          ...episode,
          id: '52',
          episode_num: 2,
          title: 'Harbour Lights S01E02 - The Rope',
          info: { plot: 'Own.' },
        },
      ],
    },
  };
  const { id } = await tv.firstPlaylist();
  const { seasons } = await tv.get(EpisodesRes, `/catalog/${id}/series/5/episodes`);
  // Gaps are filled and nothing is overwritten: "Fog" comes from TMDB, but "The Rope" stays
  // although TMDB says "Rope". Neither side has a picture for the second episode.
  expect(seasons[1]).toMatchObject([
    { extId: '51', title: 'Fog', stillUrl: 'https://image.tmdb.org/t/p/w300/fog.jpg', airDate: '2021-03-04' },
    { extId: '52', title: 'The Rope', overview: 'Own.', stillUrl: null },
  ]);
});

test('people, trends and finds tell what the own lists hold of them', async () => {
  const tv = await viewer();
  const person = await tv.get(PersonDetailDto, '/person/60');
  expect(person).toMatchObject({ birthday: '1970-02-03', placeOfBirth: null });
  // Two roles in one film become a single credit with both names. High Tide is in the list as
  // well, but its name tells no quality.
  expect(person.cast.map(({ title, role, qualityTag }) => [title, role, qualityTag])).toEqual([
    ['Low Tide', 'Tom, The stranger', '4K'],
    ['High Tide', 'Tom', null],
  ]);
  const { shelves } = await tv.get(HomeRes, '/home');
  const trending = shelves.find(({ id }) => id === 'trending_movies')!;
  // Four entries were sent; the null one and the one without a title are dropped. Genre ids 18 and
  // 80 are turned into names by the list for films.
  expect(trending.items.map(({ data }) => data)).toEqual([
    expect.objectContaining({ title: 'Low Tide', genres: ['Drama', 'Crime'], inPlaylist: true }),
    expect.objectContaining({ title: 'High Tide', overview: null, posterUrl: null }),
  ]);
  const found = await tv.get(SearchRes, '/search?q=harbour');
  expect(found.tmdb).toMatchObject([{ kind: 'series', tmdbId: 7001, inPlaylist: true }]);
  expect(await tv.get(SearchRes, '/search?q=reed')).toMatchObject({
    persons: [{ tmdbId: 60, knownFor: ['Low Tide', 'Harbour Lights'] }],
  });
});

test('a saved film is its best copy, and keeps its card when no list has any', async () => {
  const tv = await viewer();
  tmdb.answers['/movie/7021'] = { ...FILMS.nightFerry, poster_path: '/ferry.jpg' };
  // An adult film that no list holds; its saved entry is expected to have no card.
  tmdb.answers['/movie/7022'] = { ...FILMS.nightFerry, adult: true };
  // The clock moves between the saves so that each has its own time. The newest comes first, so
  // 7021 leads and 7022 ends the list.
  for (const id of [7022, 7601, 7021]) {
    await tv.call('POST', '/follows', { entityType: 'movie', entityRef: `tmdb:${id}` });
    await moveClock(1000);
  }
  const saved = [
    {
      type: 'tmdbMovie',
      data: { posterUrl: 'https://image.tmdb.org/t/p/w500/ferry.jpg', inPlaylist: false },
    },
    { type: 'movie', data: { extId: '23' } },
  ];
  // Asked repeatedly until it matches, as the cards need not be complete at the first call. The
  // entry without a card stays among the follows but is absent from the shelf on the home page.
  await expect
    .poll(async () => (await tv.call('GET', '/follows')).body)
    .toMatchObject({ items: [...saved, null].map((card) => ({ card })) });
  const { shelves } = await tv.get(HomeRes, '/home');
  expect(shelves.find(({ id }) => id === 'my_list')).toMatchObject({ items: saved });
  // A film with a copy in the list takes its card from there.
  expect(askedPaths()).not.toContain('/movie/7601');
});

test('what somebody has of adult titles is told to nobody', async () => {
  const tv = await viewer();
  expect(await tv.get(TitleDetailDto, '/title/movie/7600')).toMatchObject({
    title: 'After Dark',
    overview: 'As the provider tells it.',
    availability: { sources: [{ extId: '17', adult: true }] },
  });
  // The film's one copy is adult, so not even its id may reach TMDB, although the key is set and
  // the title would be asked for otherwise.
  expect(tmdb.asked).toEqual([]);
});

test.each(TROUBLES)('$trouble leaves own films open, and is told once', async ({ id, log, answer }) => {
  const tv = await viewer();
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  await moveClock(24 * 3_600_000); // what was told before is told again, and the finds are old
  // Three different questions meet the same trouble: a film from the list, a film nobody here has,
  // and a search.
  for (const path of [`/movie/${id}`, '/movie/1', '/search/multi']) tmdb.answers[path] = answer;
  const [own, found, other] = await Promise.all([
    tv.get(TitleDetailDto, `/title/movie/${id}`),
    tv.get(SearchRes, `/search?q=${id}`),
    tv.call('GET', '/title/movie/1'),
  ]);
  expect(own).toMatchObject({
    title: `Film ${id}`,
    overview: 'As the provider tells it.',
    cast: [{ name: 'Jon Reed' }, {}],
    availability: { sources: [{ extId: `${id}` }] },
  });
  // The film is found by the number in its name, in the viewer's own list, while the failed search
  // adds nothing.
  expect(found.movies).toHaveLength(1);
  // Without a copy to fall back on, the failure reaches the viewer as an error.
  expect(other.code).toMatch(/^integration_/);
  // Three failed questions, sent together, leave exactly one line.
  expect(warn.mock.calls).toEqual([[log]]);
  expect(JSON.stringify(other.body)).not.toContain('secret-key');
  warn.mockRestore();
});

test('what TMDB does not know is not asked for again', async () => {
  const tv = await viewer();
  expect((await tv.call('GET', '/title/movie/4040')).status).toBe(404);
  expect((await tv.call('GET', '/title/movie/4040')).status).toBe(404);
  expect((await tv.call('GET', '/person/4040')).status).toBe(404);
  // A 404 is remembered as an answer, so the second visit costs no request. The person with the
  // same number is still asked for, as films and people are kept apart.
  expect(askedPaths()).toEqual(['/movie/4040', '/person/4040']);
});

test('a key is tried', async () => {
  expect(await tryKey(inside())).toBe(true);
  tmdb.answers['/authentication'] = status(401);
  expect(await tryKey(inside())).toBe(false);
  // A broken connection says nothing about the key, so it must be an error and not false.
  tmdb.answers['/authentication'] = (response: ServerResponse) => response.destroy();
  await expect(tryKey(inside())).rejects.toThrow('502');
});
