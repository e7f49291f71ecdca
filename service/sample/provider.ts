/*
 * Plays a television provider inside the service: a JSON API, an M3U playlist and a gzipped XMLTV
 * guide, all checked against one account. The catalogue isn't stored; channels, films and series
 * are worked out from running numbers, so the API and the playlist describe the same items under
 * the same ids. Film and series categories are places in the group lists, counted from 1. The
 * playlist and the guide are generators, read as the client takes them, and streamRoutes is handed
 * the same account check.
 */
import { createHash } from 'node:crypto';
import { Readable } from 'node:stream';
import { createGzip } from 'node:zlib';
import type { FastifyInstance } from 'fastify';
import { z } from 'zod';
import { check } from '../check';
import { Failure } from '../failure';
import { type PlaylistRow, removePlaylist } from '../library/playlists';
import { withReserve } from '../reserve';
import type { Service } from '../service';
import { between, pick } from './random';
import { broadcastsOf, STATION_CATEGORIES, stationOf } from './stations';
import { streamRoutes } from './streams';
import { artUrl, type Title, titleOf } from './titleFacts';
import { seasonsOf } from './titles';
import { type Genre, list } from './words';

export type SampleSize = 'small' | 'large';

const SIZES = {
  small: { channels: 300, guides: 120, movies: 500, series: 60 },
  large: { channels: 50_000, guides: 2000, movies: 100_000, series: 5000 },
};

const DAY_MS = 86_400_000;
/** The company's clock is two hours ahead of UTC all year. */
const ZONE_MINUTES = 120;
/**
 * The order here makes the category ids, so a group put in between would renumber those after it.
 * 4K | UHD is 11.
 */
const FILM_GROUPS = list(
  'New Releases,Drama,Comedy,Thriller & Crime,Adventure,Science Fiction,Romance,Family,Documentary,Classics,4K | UHD,XXX | Adults',
);
const SERIES_GROUPS = list('New Seasons,Drama & Romance,Crime & Thriller,Comedy & Family,Documentary');

/**
 * The first rule that fits wins: a 4K copy of a film from 1970 is in 4K | UHD, the plain one in
 * Classics whatever its genre.
 */
function filmGroupOf({ year, genres }: Title, is4k: boolean): string {
  if (is4k) return '4K | UHD';
  if (year > 2024) return 'New Releases';
  return year < 1985 ? 'Classics' : groupOf(FILM_GROUPS, genres[0]!);
}

/**
 * Part of the name is enough, as Crime in Thriller & Crime; a genre that no group mentions goes to
 * the first group.
 */
const groupOf = (groups: readonly string[], genre: Genre) =>
  groups.find((name) => name.includes(genre)) ?? groups[0]!;

/** Each installation has an account of its own at the pretend company. */
export function sampleAccount({ dataDir, publicUrl }: Pick<Service, 'dataDir' | 'publicUrl'>) {
  // Derived from the data directory, so it survives a restart without being stored, and moving the
  // directory changes it.
  const password = createHash('sha256').update(`sample ${dataDir}`).digest('hex').slice(0, 10);
  return { url: `${publicUrl}/provider`, username: 'sample', password };
}

/** The sample's lists name the address of this service, which may have another port today. */
export function followAddress({ db, publicUrl }: Pick<Service, 'db' | 'publicUrl'>) {
  // Keeps the url from /provider on and puts the new address before it. Lists that already carry
  // the address are left out, so their lastSyncAt stays.
  db.prepare(
    `update playlists set url = @address || substr(url, instr(url, '/provider')), lastSyncAt = null
     where isSample = 1 and url not like @address || '/provider%'`,
  ).run({ address: publicUrl });
}

/** Nothing in them plays while their provider is off. */
export function removeSampleLists(service: Service) {
  const lists = service.db.prepare<[], PlaylistRow>('select * from playlists where isSample = 1').all();
  withReserve(service.dataDir, () => {
    for (const list of lists) removePlaylist(service, list);
  });
}

/** A pretend television company that speaks what real ones speak. */
export function providerRoutes(app: FastifyInstance, service: Service, size: SampleSize) {
  const { now, publicUrl } = service;
  const counts = SIZES[size];
  const account = sampleAccount(service);
  const numbers = (count: number) => Array.from({ length: count }, (_, i) => i);
  // Each route here calls it before it begins to send, while a 401 can still be given.
  const checkAccount = (username: unknown, password: unknown) => {
    if (username !== account.username || password !== account.password) {
      throw new Failure(401, 'invalid_credentials', 'errors.playlist_auth_failed');
    }
  };
  const station = (number: number) => stationOf(number, counts.guides);
  const logo = (name: string) => artUrl(publicUrl, 'logo', encodeURIComponent(name));

  const login = () => {
    // toISOString prints UTC, so the offset is added to the time itself: 10:00 UTC becomes 12:00.
    // Signs in Etc names are reversed, which is why Etc/GMT-2 is two hours ahead. The expiry lies
    // 200 days after each login and so stays in the future.
    const time = new Date(now() + ZONE_MINUTES * 60_000).toISOString();
    return {
      user_info: {
        username: account.username,
        auth: 1,
        status: 'Active',
        exp_date: `${Math.floor(now() / 1000) + 200 * 86_400}`,
        max_connections: '1',
        allowed_output_formats: ['m3u8', 'ts'],
      },
      server_info: {
        url: publicUrl,
        timezone: 'Etc/GMT-2',
        timestamp_now: Math.floor(now() / 1000),
        time_now: time.slice(0, 19).replace('T', ' '),
      },
    };
  };

  const groups = (names: readonly string[]) =>
    names.map((category_name, i) => ({ category_id: `${i + 1}`, category_name, parent_id: 0 }));

  const film = (number: number) => {
    const item = { num: number + 1, stream_id: 1000 + number, container_extension: 'mp4' };
    // The name has to be spelled as in FILM_GROUPS; one that isn't there would give 0, an id no
    // group has.
    const category = (group: string) => `${FILM_GROUPS.indexOf(group) + 1}`;
    // Numbers 60, 121 and so on become After Dark 1, After Dark 2 and onward, with no tmdb number,
    // plot or picture.
    if (number % 61 === 60) {
      const name = `After Dark ${Math.ceil(number / 61)}`;
      return {
        ...item,
        name,
        stream_icon: '',
        rating: '',
        tmdb: '',
        plot: '',
        category_id: category('XXX | Adults'),
      };
    }
    // Some films are there twice: the one before, in 4K.
    const is4k = number % 12 === 11;
    // Film 11 repeats film 10 and shares its tmdb number, but has a stream_id of its own.
    const known = titleOf('movie', is4k ? number - 1 : number);
    const { title, year, rating, overview, tmdbId } = known;
    const isUnknown = number % 41 === 40;
    return {
      ...item,
      name: `${title} (${year})${is4k ? ' 4K' : pick(['', ' HD', ' FHD', ''], 'tag', number)}`,
      stream_icon: artUrl(publicUrl, 'poster', tmdbId),
      rating: `${rating}`,
      tmdb: isUnknown ? '' : `${tmdbId}`,
      plot: isUnknown ? '' : overview,
      category_id: category(filmGroupOf(known, is4k)),
    };
  };

  const series = (number: number) => {
    const { title, year, rating, overview, genres, tmdbId } = titleOf('series', number);
    return {
      num: number + 1,
      name: `${title} (${year})`,
      series_id: 1 + number,
      cover: artUrl(publicUrl, 'poster', tmdbId),
      plot: overview,
      rating: `${rating}`,
      tmdb: `${tmdbId}`,
      category_id: `${SERIES_GROUPS.indexOf(groupOf(SERIES_GROUPS, genres[0]!)) + 1}`,
    };
  };
  const twoDigits = (number: number) => `${number}`.padStart(2, '0');
  // Two digits each for season and episode keep ids apart: series 12, season 3, episode 7 is
  // 120307. From 100 on in either, the parts could run together.
  const episodeId = (seriesId: number, season: number, episode: number) =>
    `${seriesId}${twoDigits(season)}${twoDigits(episode)}`;

  const actions: Record<string, (query: Record<string, string>) => unknown> = {
    get_live_categories: () =>
      STATION_CATEGORIES.map(({ id, name }) => ({ category_id: id, category_name: name, parent_id: 0 })),
    get_vod_categories: () => groups(FILM_GROUPS),
    get_series_categories: () => groups(SERIES_GROUPS),
    get_live_streams: () =>
      numbers(counts.channels).map((i) => {
        // The field station is renamed because the function called on this line has the same name.
        const { number, name, station: mark, guideId, categoryId, archiveDays } = station(i + 1);
        return {
          num: number,
          name,
          stream_id: number,
          stream_icon: number % 31 === 0 ? '' : logo(mark),
          epg_channel_id: guideId,
          category_id: categoryId,
          tv_archive: archiveDays > 0 ? 1 : 0,
          tv_archive_duration: archiveDays,
        };
      }),
    get_vod_streams: () => numbers(counts.movies).map(film),
    get_series: () => numbers(counts.series).map(series),
    get_series_info: ({ series_id }) => {
      const number = Number(series_id) - 1;
      // Episodes go out as an object with the season number as key. Each borrows its title and
      // plot from a series drawn by the episode's id.
      const episodes = seasonsOf(number).map(({ season, episodeCount }) => [
        season,
        numbers(episodeCount).map((i) => {
          const id = episodeId(Number(series_id), season, i + 1);
          const { title, overview } = titleOf('series', between(0, 4999, 'episode', id));
          const image = artUrl(publicUrl, 'still', id);
          return {
            id,
            episode_num: i + 1,
            title,
            season,
            container_extension: 'mp4',
            info: { plot: overview, movie_image: image },
          };
        }),
      ]);
      return { seasons: [], info: {}, episodes: Object.fromEntries(episodes) };
    },
  };

  app.get('/player_api.php', ({ query }) => {
    const { username, password, action, ...rest } = check(AnyQuery, query);
    checkAccount(username, password);
    // Without an action the answer is the account itself; an action that has no handler gets an
    // empty list.
    return action ? (actions[action]?.(rest) ?? []) : login();
  });

  app.get('/get.php', ({ query }, reply) => {
    const { username, password } = check(Credentials, query);
    checkAccount(username, password);
    const path = (kind: string, id: number | string, ext: string) =>
      `${account.url}/${kind}/${username}/${password}/${id}.${ext}`;
    // Lines are made while the client reads, so a large list with its 100,000 films isn't held in
    // memory as a whole.
    function* lines() {
      yield `#EXTM3U x-tvg-url="${account.url}/xmltv.php?username=${username}&password=${password}"\n`;
      for (const i of numbers(counts.channels)) {
        const { number, name, station: mark, guideId, categoryId } = station(i + 1);
        // Stations carry a category id while the playlist wants a name, so each id must be present
        // in STATION_CATEGORIES.
        const group = STATION_CATEGORIES.find(({ id }) => id === categoryId)!.name;
        yield `#EXTINF:-1 tvg-id="${guideId ?? ''}" tvg-chno="${number}" tvg-logo="${logo(mark)}" group-title="${group}",${name}\n${path('live', number, 'm3u8')}\n`;
      }
      for (const i of numbers(counts.movies)) {
        const { name, stream_id, stream_icon, tmdb, category_id } = film(i);
        yield `#EXTINF:-1 tvg-logo="${stream_icon}" tmdb-id="${tmdb}" group-title="${FILM_GROUPS[Number(category_id) - 1]}",${name}\n${path('movie', stream_id, 'mp4')}\n`;
      }
      for (const i of numbers(counts.series)) {
        const { name, series_id, cover, tmdb, category_id } = series(i);
        // The playlist is flat, so each episode is an entry of its own and repeats this head,
        // followed by S03 E07 for instance.
        const head = `#EXTINF:-1 tvg-logo="${cover}" tmdb-id="${tmdb}" group-title="${SERIES_GROUPS[Number(category_id) - 1]}",${name}`;
        for (const { season, episodeCount } of seasonsOf(i)) {
          for (let episode = 1; episode <= episodeCount; episode++)
            yield `${head} S${twoDigits(season)} E${twoDigits(episode)}\n${path('series', episodeId(series_id, season, episode), 'mp4')}\n`;
        }
      }
    }
    return reply.type('audio/x-mpegurl').send(Readable.from(lines()));
  });

  app.get('/xmltv.php', ({ query }, reply) => {
    const { username, password } = check(Credentials, query);
    checkAccount(username, password);
    const today = Math.floor(now() / DAY_MS);
    // The ampersand goes first; the other way round, the one that comes with an escaped angle
    // bracket would be escaped again.
    const escaped = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;');
    // Writes the company's local time with its offset: 12:30 UTC ends in 143000 +0200. Cutting at
    // 14 digits drops the milliseconds.
    const time = (ms: number) =>
      `${new Date(ms + ZONE_MINUTES * 60_000).toISOString().replace(/\D/g, '').slice(0, 14)} +0200`;
    function* lines() {
      yield '<?xml version="1.0" encoding="UTF-8"?>\n<tv>\n';
      // Guides count from 0 and stations from 1.
      for (const guide of numbers(counts.guides))
        yield `<channel id="${guide}.sample"><display-name>${escaped(station(guide + 1).station)}</display-name></channel>\n`;
      for (const guide of numbers(counts.guides)) {
        let day = '';
        // Three days back, today and three ahead, counted in UTC days.
        for (let offset = -3; offset < 4; offset++) {
          for (const { start, stop, title, description } of broadcastsOf(guide, today + offset)) {
            day += `<programme start="${time(start)}" stop="${time(stop)}" channel="${guide}.sample"><title>${escaped(title)}</title><desc>${escaped(description)}</desc></programme>\n`;
          }
        }
        yield day;
      }
      yield '</tv>\n';
    }
    // Goes out as a gzip file and not as a content encoding, so the reader has to unpack it. Level
    // 3 trades size for speed.
    return reply.type('application/gzip').send(Readable.from(lines()).pipe(createGzip({ level: 3 })));
  });

  const nameOf = (channel: number) => station(channel).station;
  streamRoutes(app, service, { checkAccount, nameOf, zoneMinutes: ZONE_MINUTES });
}

/**
 * Declared below their use, which works because the handlers run after the module has loaded.
 */
const AnyQuery = z.record(z.string(), z.string());
const Credentials = z.object({ username: z.string(), password: z.string() });
