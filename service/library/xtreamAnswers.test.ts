/*
 * Checks how the answers of an Xtream provider are read, from untidy values to things that are no
 * answer at all. Single titles go through `FilmInfo`, series through the streaming `readSeries`,
 * and whole lists through `catalogOfXtream`. Input is made in memory, so no server is needed.
 * Refusals are told apart by their message: `playlist_unreachable` for what can't be read,
 * `payload_too_large` for what is too long.
 */
import { expect, test } from 'vitest';
import { FilmInfo, parseAnswer, readSeries } from './xtreamAnswers';
import { catalogOfXtream } from './xtreamCatalog';

// Each row gives just the fields it is about. `duration_secs` goes before `duration`: 6600 seconds
// make 110 minutes although 01:42:10 would make 102. Where both are zero, `episode_run_time` is
// what is left.
test.each([
  { info: { backdrop_path: ['http://tv.example/b.jpg'] }, facts: { backdropUrl: 'http://tv.example/b.jpg' } },
  { info: { backdrop_path: 'http://tv.example/b.jpg' }, facts: { backdropUrl: 'http://tv.example/b.jpg' } },
  { info: { backdrop_path: '[]' }, facts: { backdropUrl: null } },
  { info: { youtube_trailer: 'abcdefghi-k' }, facts: { trailerKey: 'abcdefghi-k' } },
  {
    info: { youtube_trailer: 'https://www.youtube.com/watch?v=abcdefghi-k&t=3' },
    facts: { trailerKey: 'abcdefghi-k' },
  },
  { info: { youtube_trailer: 'none' }, facts: { trailerKey: null } },
  { info: { duration: '01:42:10' }, facts: { runtime: 102 } },
  { info: { duration: '01:42:10', duration_secs: 6600 }, facts: { runtime: 110 } },
  { info: { duration: '00:00:00', duration_secs: 0, episode_run_time: '48' }, facts: { runtime: 48 } },
  { info: { rating: '0', releasedate: '' }, facts: { rating: null, year: null } },
  { info: { rating: 7.149, releaseDate: '2024-03-01' }, facts: { rating: 7.1, year: 2024 } },
  {
    info: { genre: 'Drama / Crime, Thriller', actors: 'Jon Reed, Ada Moor,' },
    facts: { genres: ['Drama', 'Crime', 'Thriller'], cast: ['Jon Reed', 'Ada Moor'] },
  },
  { info: { plot: '', description: 'A door in the sand.' }, facts: { overview: 'A door in the sand.' } },
  { info: [], facts: { overview: null, genres: [], runtime: null } },
])('$info tells $facts', ({ info, facts }) => {
  expect(FilmInfo.parse({ info }).info).toMatchObject(facts);
});

/**
 * Its brackets are balanced and it has both `info` and `episodes`, so nothing but the depth can
 * get it refused.
 */
const HEAP = `{"info":{"name":"One","x":${'['.repeat(1000)}${']'.repeat(1000)}},"episodes":{}}`;

/**
 * `JSON.stringify` drops fields that are undefined, so `info: undefined` makes an answer without
 * that field.
 */
const seriesOf = (answer: unknown) => readSeries([Buffer.from(JSON.stringify(answer))]);

test('episodes are worth more than what is told of their series', async () => {
  // The entry names no season of its own; the 1 expected below comes from the key it is listed
  // under.
  const episodes = { 1: [{ id: 1, episode_num: 1 }] };
  for (const info of [undefined, null, [], {}])
    expect((await seriesOf({ info, episodes })).episodes).toMatchObject([{ season: 1 }]);
});

const episodes = (count: number) => [Array.from({ length: count }, (_, i) => ({ id: i, episode_num: i }))];

test('a soap has ten thousand episodes', async () => {
  expect((await seriesOf({ episodes: episodes(10_000) })).episodes).toHaveLength(10_000);
});

test('no series has a hundred thousand', async () => {
  await expect(seriesOf({ episodes: episodes(100_000) })).rejects.toThrow('payload_too_large');
});

test.each([
  { what: 'a complaint', answer: '["Too many connections"]' },
  { what: 'entries that are no episodes', answer: '{"info":{},"episodes":[["none"]]}' },
  { what: 'half an answer', answer: '{"info":{},"episodes":[[{"id":1,"episode_num":1}' },
  { what: 'a web page', answer: '<html>' },
  { what: 'a heap of brackets', answer: HEAP },
])('$what is no series', async ({ answer }) => {
  // The rows fail at different points: the brackets at the depth check, the web page in the
  // parser, the half answer because the parser hasn't ended, and the first two because they leave
  // no episode.
  await expect(readSeries([Buffer.from(answer)])).rejects.toThrow('playlist_unreachable');
});

test('nor is it a film', () => {
  expect(() => parseAnswer(Buffer.from(HEAP), FilmInfo)).toThrow('playlist_unreachable');
});

test.each(['null', 'false'])('%s names no groups, but is no list of channels', (nothing) => {
  // Lists that aren't given are answered with `[]`, which is a valid list without entries, so
  // `live` alone can fail.
  const answers = { get_live_categories: nothing, get_live_streams: '[{"stream_id":1,"name":"One"}]' };
  const read = (given: Record<string, string>) => catalogOfXtream((list) => Buffer.from(given[list] ?? '[]'));
  expect(read(answers)).toMatchObject({ channels: [{ name: 'One' }], failedKinds: [] });
  expect(read({ get_live_streams: nothing }).failedKinds).toEqual(['live']);
});

test('names and texts have an end, and a whole picture is no address', () => {
  // Longer than both limits, 300 for a name and 2000 for a plot.
  const long = 'a'.repeat(5000);
  const film = {
    stream_id: 1,
    name: long,
    plot: long,
    cover: `data:${long}`,
    stream_icon: 'http://a.example/1',
  };
  const films = JSON.stringify([film]);
  const { movies } = catalogOfXtream((list) => Buffer.from(list === 'get_vod_streams' ? films : '[]'));
  expect(movies).toMatchObject([
    { name: long.slice(0, 300), overview: long.slice(0, 2000), posterUrl: 'http://a.example/1' },
  ]);
});
