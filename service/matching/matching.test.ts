import { mkdtempSync, rmSync } from 'node:fs';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import { CatalogSnapshotRes } from '../../src/api/contracts/catalog';
import { ContinueWatchingRes } from '../../src/api/contracts/home';
import { PreferencesDto } from '../../src/api/contracts/userData';
import { newSubscriber, testProvider } from '../library/testProvider';
import { startServer } from '../server';
import { testService } from '../testService';
import { testStandIn } from '../testStandIn';

const provider = testProvider();

type Known = {
  id: number;
  title: string;
  year: number;
  votes?: number;
  original?: string;
  /** By language, where it has another one there. */
  titles?: Record<string, string>;
};

/** What the stand-in for TMDB knows. */
let films: Known[] = [];
/**
 * The film queries in the order they were answered, by which tests prove that something was asked
 * once or not at all. Series aren't noted here, as `/search/tv` has a fixed answer.
 */
let asked: string[] = [];

/**
 * The overview names the language of the request, so a test can read from a catalog in which
 * language TMDB was asked. It keeps the main title even where the title itself is translated.
 */
const entryOf = (
  { id, title, year, votes = 50, original = title, titles = {} }: Known,
  language: string | null,
) => ({
  ...{
    id,
    title: titles[language!] ?? title,
    original_title: original,
    release_date: `${year}-05-01`,
    vote_count: votes,
  },
  ...{ vote_average: 7.25, genre_ids: [1], poster_path: `/${id}.jpg` },
  overview: `${title} in ${language}`,
});

/**
 * Finds a film by part of any of its names, whatever the language asked for, but tells it in that
 * language. Names are lowered and the query isn't, so it has to arrive in small letters.
 */
const search = (response: ServerResponse, { url }: IncomingMessage) => {
  const { searchParams } = new URL(url!, 'http://stand-in');
  const [query, year] = ['query', 'primary_release_year'].map((name) => searchParams.get(name));
  asked.push(query!);
  const results = films.filter(
    (film) =>
      [film.title, film.original, ...Object.values(film.titles ?? {})]
        .join(' ')
        .toLowerCase()
        .includes(query!) &&
      (!year || film.year === Number(year)),
  );
  const language = searchParams.get('language');
  response.end(JSON.stringify({ results: results.map((film) => entryOf(film, language)) }));
};

const byId = (response: ServerResponse, { url }: IncomingMessage) => {
  const { pathname, searchParams } = new URL(url!, 'http://stand-in');
  const film = films.find(({ id }) => pathname === `/movie/${id}`);
  if (!film) return response.writeHead(404).end('{"status_code":34}');
  response.end(JSON.stringify(entryOf(film, searchParams.get('language'))));
};

const tmdb = testStandIn(
  ({ pathname }) => pathname.replace(/\d+$/, '*'),
  () => {
    // Emptied whenever the answers are made anew, so counts begin at nothing together with them.
    asked = [];
    const genres = { genres: [{ id: 1, name: 'Drama' }] };
    return {
      '/authentication': { success: true },
      '/genre/movie/list': genres,
      '/genre/tv/list': genres,
      '/movie/*': byId,
      '/search/movie': search,
      '/search/tv': { results: [] },
    };
  },
);

const { url, now, moveClock } = testService('off', () => ({ titles: { url: tmdb.url(), key: 'a-key' } }));

/** A device whose one list has films of these names. */
async function newViewer(deviceKey: string, names: readonly string[]) {
  const device = await newSubscriber(url(), provider.url(), deviceKey);
  // Has to be there before the list is added below, since adding it makes the service fetch this
  // address.
  provider.answers[`/${deviceKey}`] = listOf(names);
  const id = await device.add({ type: 'm3u', url: `${provider.url()}/${deviceKey}` });
  const movies = async () => {
    const snapshot = await device.get(CatalogSnapshotRes, `/catalog/${id}/snapshot`);
    // A snapshot that is `current` carries no films; the empty list lets a poll simply try again.
    return snapshot.current ? [] : snapshot.movies;
  };
  const ids = async () => (await movies()).map(({ tmdbId }) => tmdbId);
  const begun = async () =>
    (await device.get(ContinueWatchingRes, '/continue-watching')).items.map(({ data }) => data);
  return { ...device, movies, ids, begun };
}

/**
 * Makes a playlist in which each name is both the title and the file. Names may hold commas
 * themselves, as "Farol, O" does.
 */
const listOf = (names: readonly string[]) =>
  ['#EXTM3U', ...names.map((name) => `#EXTINF:-1,${name}\nhttp://tv.example/${encodeURI(name)}.mkv`)].join(
    '\n',
  );

test('films named as providers do get posters, facts and ids, and those in doubt get none', async () => {
  // Several films are here to be confused: two named Salt share a year, and two have a year for a
  // name or in it. Those with titles in other letters are told so only when asked for in that
  // language.
  films = [
    { id: 1, title: 'Low Tide', year: 2024, titles: { ru: 'Отлив', sr: 'Plima' } },
    { id: 2, title: 'Salt', year: 2001 },
    { id: 3, title: 'Salt', year: 2001 },
    { id: 4, title: '1917', year: 2019 },
    { id: 5, title: 'Harvest 1984', year: 2020 },
    { id: 6, title: 'The Lamp', year: 2010, original: 'Die Lampe' },
    { id: 7, title: 'O Farol', year: 2003 },
    { id: 8, title: 'Dangal', year: 2016, original: 'दंगल', titles: { hi: 'दंगल' } },
    { id: 9, title: 'Train to Busan', year: 2016, original: '부산행', titles: { ko: '부산행' } },
    {
      id: 10,
      title: 'Spirited Away',
      year: 2001,
      original: '千と千尋の神隠し',
      titles: { ja: '千と千尋の神隠し' },
    },
  ];
  // "Salt" stays null because nothing tells the two films apart. "Farol, O" is found when read as
  // "O Farol". "Dangal" has to be searched in English, since in Hindi both its title and its
  // original title come back as दंगल. "Plima" is found in Serbian, which isn't among the languages
  // that are searched in English for Latin names.
  const wanted = {
    'EN - Low Tide (2024) 4K': 1,
    'EN - Low.Tide.2024.1080p': 1,
    'Salt (2001)': null,
    'Salt 2001 HD': null,
    '1917': 4,
    'Harvest 1984': 5,
    '|DE| Die Lampe [2010]': 6,
    'BR - Farol, O (2003)': 7,
    'IN - Dangal (2016)': 8,
    'KR - Train to Busan': 9,
    'JP - Spirited Away': 10,
    'RU - Отлив (2024)': 1,
    'RS - Plima (2024)': 1,
    'Nobody Knows It': null,
  };
  const tv = await newViewer('naming-tv', Object.keys(wanted));
  const found = async () => Object.fromEntries((await tv.movies()).map(({ name, tmdbId }) => [name, tmdbId]));
  await expect.poll(found).toEqual(wanted);
  expect((await tv.movies()).find(({ tmdbId }) => tmdbId === 1)).toMatchObject({
    ...{ canonicalTitle: 'Low Tide', year: 2024, genres: ['Drama'], overview: 'Low Tide in en', rating: 7.3 },
    posterUrl: 'https://image.tmdb.org/t/p/w500/1.jpg',
  });
  // Two names in the list come down to the same question, "low tide" of 2024 in English, and share
  // one answer.
  expect(asked.filter((name) => name === 'low tide').length).toBe(1);

  // From here on, only what the refresh asks is counted. It must ask nothing, not even about the
  // films that weren't found the first time.
  asked = [];
  const { contentHash } = await tv.firstPlaylist();
  await tv.refresh('ready');
  expect(await found()).toEqual(wanted);
  expect((await tv.firstPlaylist()).contentHash).toBe(contentHash); // or the app would load it all again
  expect(asked).toEqual([]);
});

test('a provider’s id counts until nobody knows it, and adult films are told to nobody', async () => {
  // Neither 5 nor 404 is known here. Film 5 has a picture and keeps its id without a search,
  // whereas 404 is given up for a search by name, which finds 1.
  films = [
    { id: 1, title: 'Low Tide', year: 2024 },
    { id: 7, title: 'Another Name', year: 2020 },
  ];
  provider.answers.get_vod_categories = [{ category_id: 1, category_name: 'XXX' }];
  // The last two bear the name of a film that would be found; they stay null because one is in an
  // adult category and the other is marked.
  provider.answers.get_vod_streams = [
    { stream_id: 1, name: 'Known and pictured', tmdb: 5, stream_icon: 'http://tv.example/5.jpg' },
    { stream_id: 2, name: 'Known', tmdb_id: '7' },
    { stream_id: 3, name: 'Low Tide (2024)', tmdb: 404 },
    { stream_id: 4, name: 'Low Tide', category_id: 1 },
    { stream_id: 5, name: 'Low Tide', is_adult: '1' },
  ];
  // Series of one name are told apart by the country behind it.
  const lights = (id: number, country: string, vote_count: number) => ({
    ...{ id, name: 'Harbour Lights', origin_country: [country], vote_count },
  });
  // The same three come back for every query, so what is tested is the choice among them.
  tmdb.answers['/search/tv'] = {
    results: [lights(61, 'US', 900), lights(62, 'GB', 80), { id: 63, name: 'Salt', origin_country: ['US'] }],
  };
  // Without a country that fits, the 900 votes decide for 61. "Salt UK" is refused since the only
  // Salt is from the US, and "Salt, Die" because no title found begins with that article.
  const series = {
    'Harbour Lights': 61,
    'EN - Harbour Lights (UK)': 62,
    'Harbour Lights (DE)': 61,
    'Harbour Lights UK': 62,
    'HARBOUR LIGHTS UK': null,
    'Salt UK': null,
    'Salt, Die': null,
  };
  provider.answers.get_series = Object.keys(series).map((name, i) => ({ series_id: i + 1, name }));
  const tv = await newSubscriber(url(), provider.url(), 'given-ids-tv');
  const id = await tv.addAccount();
  const ids = async () => {
    const snapshot = await tv.get(CatalogSnapshotRes, `/catalog/${id}/snapshot`);
    return snapshot.current ? [] : [...snapshot.movies, ...snapshot.series].map(({ tmdbId }) => tmdbId);
  };
  // The five films come first, in the order of their streams, and then the series.
  await expect.poll(ids).toEqual([5, 7, 1, null, null, ...Object.values(series)]);
  // One search for five films: neither those whose ids were good nor the adult ones were looked up
  // by name.
  expect(asked).toEqual(['low tide']);
});

test('a long list tells its first finds after some minutes, and the rest at its end', async () => {
  films = Array.from({ length: 12 }, (_, i) => ({ id: 50 + i, title: `Ferry ${i + 10}`, year: 1999 }));
  const held: (() => void)[] = [];
  // Keeps the request instead of answering it, so the test decides how far matching gets.
  const hold = (response: ServerResponse, request: IncomingMessage) =>
    void held.push(() => search(response, request));
  const release = () => {
    // `splice` empties the list before the answers go out, so the requests that follow them are
    // counted from zero.
    for (const answer of held.splice(0)) answer();
  };
  tmdb.answers['/search/movie'] = hold;
  const tv = await newViewer(
    'patient-tv',
    films.map(({ title }) => title),
  );
  const foundCount = async () => (await tv.ids()).filter((id) => id !== null).length;
  // Four requests are on their way at a time, which makes three rounds of the twelve films.
  await expect.poll(() => held.length).toBe(4);
  release();
  await expect.poll(() => held.length).toBe(4);
  const { contentHash } = await tv.firstPlaylist();
  // The first four are found but not yet told. Time alone doesn't change that: they appear with
  // the next finds, hence 8 at once after the second release.
  await moveClock(3 * 60_000);
  expect((await tv.firstPlaylist()).contentHash).toBe(contentHash);
  release();
  await expect.poll(foundCount).toBe(8);
  await expect.poll(() => held.length).toBe(4);
  release();
  await expect.poll(foundCount).toBe(12);
});

test('catalogs speak the language of their owner, and lose nothing when it changes', async () => {
  films = [{ id: 31, title: 'Night Ferry', year: 2012 }];
  // Marked as French, yet told in English, the language of the owner.
  const tv = await newViewer('learning-tv', ['|FR| Night Ferry (2012)']);
  const told = async () => (await tv.movies())[0]!.overview;
  await expect.poll(told).toBe('Night Ferry in en');
  const preferences = await tv.get(PreferencesDto, '/preferences');
  await tv.call('PUT', '/preferences', { ...preferences, locale: 'de' });
  // Resolves when the German facts are asked for, with a function that sends them. In between, the
  // test can see what the catalog shows while they are on their way.
  const inGerman = new Promise<() => void>((resolve) => {
    tmdb.answers['/movie/*'] = (response: ServerResponse, request: IncomingMessage) =>
      resolve(() => byId(response, request));
  });
  await tv.refresh('ready');
  const answer = await inGerman;
  // The English text stays until the German one is there.
  expect(await told()).toBe('Night Ferry in en');
  answer();
  await expect.poll(told).toBe('Night Ferry in de');
});

test.each([
  { device: 'television', asked: 'snapshot' },
  { device: 'phone', asked: 'movies' },
])('a catalog that a $device asks for in another language is told in that one from then on', async (by) => {
  films = [{ id: 32, title: 'Slow Ferry', year: 2013 }];
  const tv = await newViewer(`asking-${by.device}`, ['Slow Ferry (2013)']);
  // Reads the snapshot without naming a language, so it shows which one the service has kept.
  const told = async () => (await tv.movies())[0]!.overview;
  await expect.poll(told).toBe('Slow Ferry in en');
  await tv.call('GET', `/catalog/${(await tv.firstPlaylist()).id}/${by.asked}?locale=de`);
  await expect.poll(told).toBe('Slow Ferry in de');
  // A refresh names no language either and must not bring back the English text.
  await tv.refresh('ready');
  expect(await told()).toBe('Slow Ferry in de');
});

test('a film half watched before its match resumes after it', async () => {
  // Nothing is known yet, so the film is followed and watched under the id of its list entry.
  films = [];
  const tv = await newViewer('early-tv', ['The Long Pier']);
  // Waits for the search that fails; a film added to `films` before it would be found at once.
  await expect.poll(() => asked).toContain('the long pier');
  const [film] = await tv.movies();
  const target = { entityType: 'movie', entityRef: `item:${film!.id}` };
  await tv.call('POST', '/follows', target);
  const watched = { kind: 'movie', canonicalRef: `item:${film!.id}`, positionSec: 300, durationSec: 600 };
  await tv.call('POST', '/progress', { items: [{ ...watched, updatedAt: new Date(now()).toISOString() }] });

  films = [{ id: 12, title: 'The Long Pier', year: 2018 }];
  await moveClock(8 * 86_400_000); // it may have become known since
  await tv.refresh('ready');
  await expect.poll(tv.ids).toEqual([12]);
  // What was saved under `item:` is now found under `tmdb:12`, with 300 of 600 seconds still 50
  // percent, and plays the same entry of the list.
  await expect
    .poll(tv.begun)
    .toMatchObject([{ canonicalRef: 'tmdb:12', percent: 50, playRef: { itemId: film!.id } }]);
  // The follow has moved too: deleting it by the new name leaves none under the old one.
  await tv.call('DELETE', '/follows?entityType=movie&entityRef=tmdb:12');
  expect((await tv.call('GET', '/follows')).body).toEqual({ items: [] });
});

test('what was found goes after half a year in which it could not be renewed, and nothing else with it', async () => {
  films = [{ id: 41, title: 'The Last Buoy', year: 2011 }];
  const tv = await newViewer('absent-tv', ['The Last Buoy']);
  await expect.poll(tv.ids).toEqual([41]);
  // Saved under the TMDB id, which the film is about to lose.
  const watched = { kind: 'movie', canonicalRef: 'tmdb:41', positionSec: 300, durationSec: 600 };
  await tv.call('POST', '/progress', { items: [{ ...watched, updatedAt: new Date(now()).toISOString() }] });
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  onTestFinished(() => warn.mockRestore());
  // With every path failing, nothing can be renewed, whichever way the service tries.
  for (const path of Object.keys(tmdb.answers))
    tmdb.answers[path] = (response: ServerResponse) => response.writeHead(500).end();
  await moveClock(181 * 86_400_000);
  await expect.poll(tv.movies).toMatchObject([{ tmdbId: null, posterUrl: null, year: null }]);
  // Progress outlives the match and still knows its title, though the catalog entry has lost its
  // facts.
  await expect.poll(tv.begun).toMatchObject([{ percent: 50, title: 'The Last Buoy' }]);
});

// `last` is the path that must have been asked before TMDB recovers. A refused key and an error
// lead on to `/authentication`; a request to wait ends at the search.
test.each([
  { trouble: 'refuses its key', status: 401, last: '/authentication' },
  { trouble: 'answers 500', status: 500, last: '/authentication' },
  { trouble: 'asks to wait', status: 429, last: '/search/movie' },
])('while TMDB $trouble, a list is whole all the same, and is matched later', async (given) => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  await moveClock(86_400_000); // each trouble is told once in a while
  films = [{ id: 21, title: 'Grey Harbour', year: 2015 }];
  const inTrouble = new Set<string>();
  for (const path of ['/search/movie', '/authentication']) {
    tmdb.answers[path] = (response: ServerResponse) => {
      inTrouble.add(path);
      response.writeHead(given.status, { 'Retry-After': '600' }).end();
    };
  }
  // The status is part of the name, so no case can be answered by what an earlier one found.
  const tv = await newViewer(`television-${given.status}`, [`Grey Harbour ${given.status} (2015)`]);
  films[0]!.title += ` ${given.status}`;
  // The list is there with its film, merely unmatched, while TMDB is in trouble.
  expect(await tv.ids()).toEqual([null]);
  await expect.poll(() => [...inTrouble]).toContain(given.last);
  Object.assign(tmdb.answers, { '/search/movie': search, '/authentication': { success: true } });
  // Longer than the 600 seconds that `Retry-After` asks for.
  await moveClock(15 * 60_000);
  await expect.poll(tv.ids).toEqual([21]);
  // Exactly one warning, although more than one request may have failed.
  expect(warn.mock.calls.flat()).toEqual([`TMDB ${given.trouble}`]);
  warn.mockRestore();
});

test('a restart goes on where matching was', async () => {
  const dataDir = mkdtempSync(join(tmpdir(), 'matching-'));
  // A server of its own rather than the shared one, since it has to be closed and started again on
  // the same data.
  const start = () =>
    startServer({
      ...{ dataDir, port: 0, appDir: 'none', sample: 'off' },
      sourceKeys: { titles: { url: tmdb.url(), key: 'a-key' } },
    });
  films = Array.from({ length: 25 }, (_, i) => ({ id: 100 + i, title: `Voyage ${i + 10}`, year: 2000 }));
  let unanswered = 0;
  // Answers eight searches and leaves the others hanging, so that the server is stopped in the
  // midst of its work.
  tmdb.answers['/search/movie'] = (response: ServerResponse, request: IncomingMessage) => {
    if (asked.length < 8) search(response, request);
    else unanswered++;
  };
  provider.answers['/voyages'] = listOf(films.map(({ title }) => `${title} (2000)`));
  let server = await start();
  // Closes whichever server `server` holds by then, the second one if the test gets that far.
  onTestFinished(async () => {
    await server.close();
    rmSync(dataDir, { recursive: true, force: true });
  });
  const tv = await newSubscriber(server.url, provider.url(), 'restarted-tv');
  await tv.add({ type: 'm3u', url: `${provider.url()}/voyages` });
  // Returns a function, so that `expect.poll` can count again each time.
  const count = (table: string) => () =>
    server.service.library.prepare(`select count(*) from ${table}`).pluck().get();
  await expect.poll(() => unanswered).toBe(4); // those on their way would be counted below
  expect(count('finds')()).toBe(8);
  await server.close();

  tmdb.answers['/search/movie'] = search;
  server = await start();
  await expect.poll(count('items where tmdbId is not null')).toBe(25);
  // Eight before the restart and 17 after it: none that had been found was asked again. The four
  // left hanging were never noted in `asked`, so they count once.
  expect(asked.length).toBe(25);
});
