import { expect, test } from 'vitest';
import { FilmInfo, SeriesInfo } from './xtreamAnswers';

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

test('episodes are worth more than what is told of their series', () => {
  const episodes = { 1: [{ id: 1, episode_num: 1 }] };
  for (const info of [undefined, null, [], {}])
    expect(SeriesInfo.parse({ info, episodes }).episodes).toHaveLength(1);
});
