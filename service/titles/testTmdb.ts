import type { IncomingMessage, ServerResponse } from 'node:http';
import { testStandIn } from '../testStandIn';

/** In the place of TMDB, asked by path. `asked` tells what it has been asked since the test began. */
export function testTmdb() {
  // Callers hold on to this very array, so it has to be emptied in place and never replaced.
  const asked: URL[] = [];
  const standIn = testStandIn(
    (url) => {
      // Noted before an answer is looked up, so a path that ends in a 404 counts as asked too. The
      // answer is chosen by the path alone; the query stays readable in the recorded URL.
      asked.push(url);
      return url.pathname;
    },
    () => {
      // Runs before each test, after the old answers are deleted, so requests of an earlier test
      // don't show up in the next one's counts.
      asked.length = 0;
      return beginning();
    },
  );
  return { ...standIn, asked };
}

/** As lists name them. Anything may be missing, null or empty. */
export const FILMS = {
  lowTide: {
    id: 7012,
    title: 'Low Tide',
    original_title: 'Ebbe',
    overview: 'A lighthouse keeper finds a door in the sand.',
    release_date: '2024-03-01',
    genre_ids: [18, 80],
    vote_average: 7.143,
    vote_count: 900,
    poster_path: '/low-tide.jpg',
    backdrop_path: '/low-tide-wide.jpg',
  },
  highTide: {
    id: 7013,
    title: 'High Tide',
    original_title: 'High Tide',
    overview: '',
    release_date: '2021-10-08',
    genre_ids: [18],
    vote_average: 0,
    vote_count: 0,
    poster_path: null,
    backdrop_path: null,
  },
  plannedTide: { id: 7014, title: 'Last Tide', release_date: '' },
  /** Two of one name and year that nobody can tell apart. */
  nightFerry: { id: 7021, title: 'Night Ferry', release_date: '2019-05-02', vote_count: 40 },
  otherNightFerry: { id: 7022, title: 'Night Ferry', release_date: '2019-11-20', vote_count: 35 },
};

/**
 * The backdrop is null here and the genre 9648 is named only in the list for series, so films and
 * series need their own genre lists.
 */
const SERIES = {
  harbourLights: {
    id: 7001,
    name: 'Harbour Lights',
    original_name: 'Harbour Lights',
    overview: 'Nobody leaves the harbour before the lights go out.',
    first_air_date: '2021-03-04',
    genre_ids: [18, 9648],
    vote_average: 8.06,
    vote_count: 400,
    poster_path: '/harbour.jpg',
    backdrop_path: null,
  },
};

/**
 * The same two people appear in credits, in search and on a person's page. One has a picture and
 * the other has none, which covers both cases.
 */
const JON_REED = { id: 60, name: 'Jon Reed', profile_path: '/jon.jpg', known_for_department: 'Acting' };
const INA_HOLT = { id: 61, name: 'Ina Holt', profile_path: null };

/**
 * Whatever it is given becomes the first and last page, so nobody has a reason to ask for a second
 * one.
 */
const page = (results: unknown[]) => ({ page: 1, results, total_pages: 1, total_results: results.length });
/**
 * Copies each title with its media type, as a search across kinds needs it to tell films from
 * series. The shared fixtures stay as they are.
 */
const of = (media_type: 'movie' | 'tv', titles: object) =>
  Object.values(titles).map((title) => ({ ...title, media_type }));

/**
 * Builds a new set of answers for each test. Several entries are incomplete or doubled on purpose
 * of the expectations in the tests: a trending entry that is null and one without a title, a cast
 * member without a name, a trailer from another site, a season without episodes, and one film
 * credited twice to the same person. Tidying them up would leave those cases untested.
 */
function beginning(): Record<string, unknown> {
  const { lowTide, highTide, plannedTide } = FILMS;
  return {
    '/authentication': { success: true, status_code: 1 },
    '/genre/movie/list': {
      genres: [
        { id: 18, name: 'Drama' },
        { id: 80, name: 'Crime' },
      ],
    },
    '/genre/tv/list': {
      genres: [
        { id: 18, name: 'Drama' },
        { id: 9648, name: 'Mystery' },
      ],
    },
    '/trending/movie/week': page([lowTide, highTide, { id: 7099, title: null }, null]),
    '/trending/tv/week': page(Object.values(SERIES)),
    '/search/movie': search(of('movie', FILMS), 'primary_release_year'),
    '/search/tv': search(of('tv', SERIES), 'first_air_date_year'),
    '/search/multi': search([
      ...of('movie', FILMS),
      ...of('tv', SERIES),
      { ...JON_REED, media_type: 'person', known_for: [lowTide, SERIES.harbourLights, {}] },
    ]),
    '/movie/7012': {
      ...lowTide,
      genre_ids: undefined,
      genres: [
        { id: 18, name: 'Drama' },
        { id: 80, name: 'Crime' },
      ],
      runtime: 102,
      belongs_to_collection: { id: 90, name: 'The Tides' },
      credits: {
        cast: [
          { ...INA_HOLT, character: '', order: 1 },
          { ...JON_REED, character: 'Tom', order: 0 },
          { id: 62, name: null },
        ],
        crew: [
          { ...JON_REED, job: 'Producer' },
          { ...INA_HOLT, job: 'Director' },
        ],
      },
      videos: {
        results: [
          { key: 'teaser-en-1', site: 'YouTube', type: 'Teaser', official: true, name: '', iso_639_1: 'en' },
          { key: 'trailer-en1', site: 'YouTube', type: 'Trailer', official: true, iso_639_1: 'en' },
          { key: 'trailer-de1', site: 'YouTube', type: 'Trailer', official: true, iso_639_1: 'de' },
          { key: '123456', site: 'Vimeo', type: 'Trailer', official: true, iso_639_1: 'de' },
          { key: 'interview-1', site: 'YouTube', type: 'Featurette', official: true, iso_639_1: 'de' },
        ],
      },
      recommendations: page([FILMS.nightFerry, highTide]),
      similar: page([highTide]),
    },
    '/collection/90': { id: 90, name: 'The Tides', parts: [plannedTide, lowTide, highTide] },
    '/tv/7001': {
      ...SERIES.harbourLights,
      episode_run_time: [],
      created_by: [{ id: 51, name: 'Ada Moor' }],
      last_episode_to_air: { season_number: 2, episode_number: 3, runtime: 48, air_date: '2026-09-30' },
      seasons: [
        { season_number: 0, name: 'Specials', episode_count: 2 },
        { season_number: 1, name: 'Season 1', episode_count: 8 },
        { season_number: 2, name: 'Season 2', episode_count: 8 },
        { season_number: 3, name: '', episode_count: 0 },
      ],
      aggregate_credits: {
        cast: [{ ...JON_REED, order: 0, roles: [{ character: 'Tom', episode_count: 11 }] }],
        crew: [{ ...INA_HOLT, jobs: [{ job: 'Director', episode_count: 4 }] }],
      },
    },
    '/tv/7001/season/1': {
      episodes: [
        {
          episode_number: 1,
          name: 'Fog',
          overview: 'The first night.',
          air_date: '2021-03-04',
          still_path: '/fog.jpg',
        },
        { episode_number: 2, name: 'Rope', overview: '', air_date: null, still_path: null },
      ],
    },
    '/person/60': {
      ...JON_REED,
      biography: 'Jon Reed grew up by the sea.',
      birthday: '1970-02-03',
      deathday: null,
      place_of_birth: '',
      combined_credits: {
        cast: [
          { ...highTide, media_type: 'movie', character: 'Tom' },
          { ...lowTide, media_type: 'movie', character: 'Tom' },
          { ...lowTide, media_type: 'movie', character: 'The stranger' },
        ],
        crew: [{ ...SERIES.harbourLights, media_type: 'tv', job: 'Producer' }],
      },
    },
  };
}

/**
 * Films carry `title` and `release_date`, series `name` and `first_air_date`, and people just
 * `name`.
 */
type Listed = { title?: string | null; name?: string | null; release_date?: string; first_air_date?: string };

/** Finds by a part of the name and, where one is given, by the year. */
function search(titles: Listed[], yearParameter = '') {
  return (response: ServerResponse, request: IncomingMessage) => {
    const { searchParams } = new URL(request.url!, 'http://stand-in');
    // A search has to send `query`; without it this line throws.
    const wanted = searchParams.get('query')!.toLowerCase();
    // The name of the year's parameter differs between films and series. A request that names no
    // year lets each date through, a missing one included.
    const year = searchParams.get(yearParameter) ?? '';
    // "tide" with the year 2024 finds Low Tide alone: High Tide is of 2021 and Last Tide has no
    // date. "ferry" with 2019 finds both films of that name.
    const found = titles.filter(
      ({ title, name, release_date, first_air_date }) =>
        `${title ?? name}`.toLowerCase().includes(wanted) &&
        (release_date ?? first_air_date ?? '').startsWith(year),
    );
    response.end(JSON.stringify(page(found)));
  };
}
