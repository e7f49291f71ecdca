import { z } from 'zod';
import type { CategoryDto, EpisodeDto } from '../../src/api/contracts/catalog';
import { Failure } from '../failure';
import { isAdultName, type ProviderCatalog, qualityOfName, yearOfName } from './catalog';
import { fetchOutside, readAll } from './outside';

export type XtreamAccount = { url: string; username: string; password: string };

const text = z.coerce.string();
/** Providers send numbers as texts and leave out what they lack. */
const optionalText = z.preprocess(
  (value) => (value === '' || value == null ? null : String(value)),
  z.string().nullable(),
);
const optionalNumber = z.preprocess((value) => Number(value) || null, z.number().nullable());

const Login = z.object({
  user_info: z.object({ auth: z.coerce.number(), exp_date: optionalNumber }),
  server_info: z.object({ timestamp_now: z.coerce.number(), time_now: text }).partial().default({}),
});
const Categories = z.array(z.object({ category_id: text, category_name: text }));
const LiveStreams = z.array(
  z.object({
    num: optionalNumber,
    name: text,
    stream_id: text,
    stream_icon: optionalText,
    epg_channel_id: optionalText,
    category_id: optionalText,
    tv_archive: z.coerce.number().catch(0),
    tv_archive_duration: optionalNumber,
  }),
);
const Titles = z.object({
  name: text,
  cover: optionalText,
  stream_icon: optionalText,
  category_id: optionalText,
  rating: optionalNumber,
  tmdb: optionalNumber,
  tmdb_id: optionalNumber,
  plot: optionalText,
});
const Films = z.array(Titles.extend({ stream_id: text, container_extension: optionalText }));
const Series = z.array(Titles.extend({ series_id: text }));
const SeriesInfo = z.object({
  episodes: z
    .record(
      z.string(),
      z.array(
        z.object({
          id: text,
          episode_num: z.coerce.number(),
          title: optionalText,
          container_extension: optionalText,
          season: z.coerce.number(),
          info: z
            .object({ plot: optionalText, movie_image: optionalText, releasedate: optionalText })
            .partial()
            .catch({}),
        }),
      ),
    )
    .catch({}),
});

const LIMITS = { timeoutMs: 120_000, maxBytes: 400_000_000 };

export const xtreamGuideUrl = (account: XtreamAccount) => addressOf(account, 'xmltv.php');

export async function catalogOfXtream(account: XtreamAccount): Promise<ProviderCatalog> {
  const login = await call(account, null, Login);
  if (login.user_info.auth !== 1) throw refused();
  const [live, vod, series] = [
    await categoriesOf(account, 'live'),
    await categoriesOf(account, 'vod'),
    await categoriesOf(account, 'series'),
  ];
  const titleOf = (title: z.infer<typeof Titles>, prefix: string) => ({
    name: title.name,
    year: yearOfName(title.name),
    posterUrl: title.cover ?? title.stream_icon,
    tmdbId: title.tmdb ?? title.tmdb_id,
    rating: title.rating,
    overview: title.plot,
    categoryExtId: title.category_id && prefix + title.category_id,
  });
  const { timestamp_now: serverNow, time_now: localTime } = login.server_info;
  const offsetMs =
    serverNow && localTime ? Date.parse(`${localTime.replace(' ', 'T')}Z`) - serverNow * 1000 : 0;
  return {
    categories: [...live, ...vod, ...series],
    channels: (await call(account, 'get_live_streams', LiveStreams)).map((channel) => ({
      extId: channel.stream_id,
      name: channel.name,
      number: channel.num,
      logoUrl: channel.stream_icon,
      categoryExtId: channel.category_id && `l${channel.category_id}`,
      epgChannelId: channel.epg_channel_id,
      canonicalChannelId: null,
      streamUrl: null,
      tvArchive: channel.tv_archive === 1,
      tvArchiveDuration: channel.tv_archive_duration,
    })),
    movies: (await call(account, 'get_vod_streams', Films)).map((film) => ({
      ...titleOf(film, 'v'),
      extId: film.stream_id,
      containerExt: film.container_extension,
      qualityTag: qualityOfName(film.name),
    })),
    series: (await call(account, 'get_series', Series)).map((entry) => ({
      ...titleOf(entry, 's'),
      extId: entry.series_id,
    })),
    episodes: new Map(),
    guideUrls: [xtreamGuideUrl(account)],
    account: {
      expiresAt: login.user_info.exp_date && login.user_info.exp_date * 1000,
      // The clock is read to the second, so the zone comes out a little off.
      utcOffsetMinutes: Math.round(offsetMs / 900_000) * 15,
    },
  };
}

export async function episodesOfXtream(account: XtreamAccount, seriesId: string): Promise<EpisodeDto[]> {
  const { episodes } = await call(account, 'get_series_info', SeriesInfo, { series_id: seriesId });
  return Object.values(episodes)
    .flat()
    .map(({ id, season, episode_num, title, container_extension, info }) => ({
      id,
      extId: id,
      season,
      episode: episode_num,
      title,
      overview: info.plot ?? null,
      stillUrl: info.movie_image ?? null,
      airDate: info.releasedate ?? null,
      containerExt: container_extension,
      streamUrl: null,
    }));
}

const refused = () => new Failure(422, 'playlist_auth_failed', 'errors.playlist_auth_failed');

/** The provider's ids are unique only within a kind; the app wants them unique in the whole playlist. */
async function categoriesOf(account: XtreamAccount, kind: CategoryDto['kind']): Promise<CategoryDto[]> {
  const categories = await call(account, `get_${kind}_categories`, Categories);
  return categories.map(({ category_id, category_name }, sortOrder) => ({
    id: kind[0] + category_id,
    kind,
    name: category_name,
    adult: isAdultName(category_name),
    sortOrder,
  }));
}

async function call<Answer>(
  account: XtreamAccount,
  action: string | null,
  contract: z.ZodType<Answer>,
  params: Record<string, string> = {},
): Promise<Answer> {
  const url = addressOf(account, 'player_api.php', { ...(action && { action }), ...params });
  const { response, body } = await fetchOutside(url, LIMITS);
  if (response.status === 401 || response.status === 403) throw refused();
  const answer = await readAll(body).then(
    (bytes) => contract.safeParse(JSON.parse(bytes.toString())),
    () => null,
  );
  if (!response.ok || !answer?.success)
    throw new Failure(502, 'playlist_sync_failed', 'errors.playlist_sync_failed');
  return answer.data;
}

function addressOf(
  { url, username, password }: XtreamAccount,
  file: string,
  params: Record<string, string> = {},
) {
  return `${url.replace(/\/+$/, '')}/${file}?${new URLSearchParams({ username, password, ...params })}`;
}
