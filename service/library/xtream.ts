import { z } from 'zod';
import type { CategoryDto, EpisodeDto } from '../../src/api/contracts/catalog';
import { Failure } from '../failure';
import { type ProviderCatalog, qualityOfName, yearOfName } from './catalog';
import { fetchOutside, loginRefused, readAll, refuseFailed } from './outside';

export type XtreamAccount = { url: string; username: string; password: string };

/** Providers send numbers as texts and leave out what they lack. */
const text = z.union([z.string().min(1), z.number()]).transform(String);
const optionalText = text
  .nullish()
  .catch(null)
  .transform((value) => value ?? null);
const optionalNumber = z.preprocess((value) => Number(value) || null, z.number().nullable());
const mark = z.preprocess((value) => Number(value) === 1, z.boolean());

/**
 * Lists come as arrays or, with gaps, as objects. An entry without an id or a name is passed over; where
 * none has them, it was no list but a complaint.
 */
const listOf = <Entry extends z.ZodType>(entry: Entry) =>
  z
    .unknown()
    .transform((value) => Object.values(value ?? []))
    .refine((entries) => entries.length === 0 || entries.some((each) => entry.safeParse(each).success))
    .transform((entries) =>
      entries.flatMap((each) => {
        const { success, data } = entry.safeParse(each);
        return success ? [data] : [];
      }),
    );

const Login = z.object({
  user_info: z.object({ auth: z.coerce.number(), exp_date: optionalNumber }),
  server_info: z.object({ timestamp_now: z.coerce.number(), time_now: text }).partial().default({}),
});
const Categories = listOf(z.object({ category_id: text, category_name: text }));
const LiveStreams = listOf(
  z.object({
    num: optionalNumber,
    name: text,
    stream_id: text,
    stream_icon: optionalText,
    epg_channel_id: optionalText,
    category_id: optionalText,
    is_adult: mark,
    tv_archive: mark,
    tv_archive_duration: optionalNumber,
  }),
);
const Title = z.object({
  name: text,
  cover: optionalText,
  stream_icon: optionalText,
  category_id: optionalText,
  is_adult: mark,
  rating: optionalNumber,
  tmdb: optionalNumber,
  tmdb_id: optionalNumber,
  plot: optionalText,
});
const Films = listOf(Title.extend({ stream_id: text, container_extension: optionalText }));
const Series = listOf(Title.extend({ series_id: text }));
const Episodes = listOf(
  z.object({
    id: text,
    episode_num: z.coerce.number(),
    title: optionalText,
    container_extension: optionalText,
    season: z.coerce.number(),
    info: z
      .object({ plot: optionalText, movie_image: optionalText, releasedate: optionalText })
      .catch({ plot: null, movie_image: null, releasedate: null }),
  }),
);
/** They come by season, and don't always say theirs again. */
const SeriesInfo = z.object({
  episodes: z.preprocess(
    (seasons) =>
      Object.entries(seasons ?? {}).flatMap(([season, episodes]) =>
        Object.values(episodes ?? []).map((episode) => ({ season, ...(episode as object) })),
      ),
    Episodes,
  ),
});

const LIMITS = { timeoutMs: 120_000, maxBytes: 400_000_000 };

export const xtreamGuideUrl = (account: XtreamAccount) => addressOf(account, 'xmltv.php');

export async function loginToXtream(account: XtreamAccount) {
  const login = await call(account, null, Login);
  if (login.user_info.auth !== 1) throw loginRefused();
  return login;
}

export async function catalogOfXtream(account: XtreamAccount): Promise<ProviderCatalog> {
  const login = await loginToXtream(account);
  const [live, vod, series] = [
    await categoriesOf(account, 'live'),
    await categoriesOf(account, 'vod'),
    await categoriesOf(account, 'series'),
  ];
  const titleOf = (title: z.infer<typeof Title>, prefix: string) => ({
    ...(title.is_adult && { adult: true }),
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
      ...(channel.is_adult && { adult: true }),
      extId: channel.stream_id,
      name: channel.name,
      number: channel.num,
      logoUrl: channel.stream_icon,
      categoryExtId: channel.category_id && `l${channel.category_id}`,
      epgChannelId: channel.epg_channel_id,
      canonicalChannelId: null,
      streamUrl: null,
      tvArchive: channel.tv_archive,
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
  return episodes.map(({ id, season, episode_num, title, container_extension, info }) => ({
    id,
    extId: id,
    season,
    episode: episode_num,
    title,
    overview: info.plot,
    stillUrl: info.movie_image,
    airDate: info.releasedate,
    containerExt: container_extension,
    streamUrl: null,
  }));
}

/** The provider's ids are unique only within a kind; the app wants them unique in the whole playlist. */
async function categoriesOf(account: XtreamAccount, kind: CategoryDto['kind']) {
  const categories = await call(account, `get_${kind}_categories`, Categories);
  return categories.map(({ category_id, category_name }, sortOrder) => ({
    id: kind[0] + category_id,
    kind,
    name: category_name,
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
  refuseFailed(response);
  const answer = (await readAll(body)).toString();
  try {
    return contract.parse(JSON.parse(answer));
  } catch {
    throw new Failure(502, 'playlist_unreachable', 'errors.playlist_unreachable'); // something else lives there
  }
}

function addressOf(
  { url, username, password }: XtreamAccount,
  file: string,
  params: Record<string, string> = {},
) {
  return `${url.replace(/\/+$/, '')}/${file}?${new URLSearchParams({ username, password, ...params })}`;
}
