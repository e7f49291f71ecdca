import type { z } from 'zod';
import type { EpisodeDto } from '../../src/api/contracts/catalog';
import { readAll } from './bytes';
import { fetchOutside } from './outside';
import { loginRefused, refuseFailed } from './refusals';
import { FilmInfo, Login, type ProviderFacts, parseAnswer, SeriesInfo, XTREAM_LISTS } from './xtreamAnswers';

export type XtreamAccount = { url: string; username: string; password: string };

const API = 'player_api.php';
const ANSWER_MS = 120_000;
/** These are read in the service's own process, where everybody waits for it. */
const MAX_LOGIN_BYTES = 5_000_000;
const MAX_TITLE_BYTES = 10_000_000;

export const xtreamGuideUrl = (account: XtreamAccount) => addressOf(account, 'xmltv.php');

export async function loginToXtream(account: XtreamAccount, signal = AbortSignal.timeout(ANSWER_MS)) {
  const { user_info, server_info } = await call(addressOf(account, API), Login, {
    signal,
    maxBytes: MAX_LOGIN_BYTES,
  });
  if (user_info.auth !== 1) throw loginRefused();
  const { timestamp_now: serverNow, time_now: localTime } = server_info;
  const offsetMs =
    serverNow && localTime ? Date.parse(`${localTime.replace(' ', 'T')}Z`) - serverNow * 1000 : 0;
  return {
    expiresAt: user_info.exp_date && user_info.exp_date * 1000,
    // The clock is read to the second, so the zone comes out a little off.
    utcOffsetMinutes: Math.round(offsetMs / 900_000) * 15,
  };
}

export const xtreamLists = (account: XtreamAccount) =>
  XTREAM_LISTS.map((name) => ({ name, url: addressOf(account, API, { action: name }) }));

export async function filmOfXtream(account: XtreamAccount, filmId: string): Promise<ProviderFacts> {
  const { info } = await askForOne(account, FilmInfo, { action: 'get_vod_info', vod_id: filmId });
  return info;
}

export async function seriesOfXtream(
  account: XtreamAccount,
  seriesId: string,
): Promise<{ facts: ProviderFacts; episodes: EpisodeDto[] }> {
  const wanted = { action: 'get_series_info', series_id: seriesId };
  const { info: facts, episodes } = await askForOne(account, SeriesInfo, wanted);
  return {
    facts,
    episodes: episodes.map(({ id, season, episode_num, title, container_extension, info }) => ({
      id,
      extId: id,
      season,
      episode: episode_num,
      title: title && nameOfEpisode(title),
      overview: info.plot,
      stillUrl: info.movie_image,
      airDate: info.releasedate ?? info.air_date,
      containerExt: container_extension,
      streamUrl: null,
    })),
  };
}

/** Many put the series and the number before it, or have nothing else: "Harbour Lights - S01E01". */
const nameOfEpisode = (title: string) => title.replace(/^.*?\bS\d+\s*E\d+\b[\s:.-]*/i, '') || null;

const askForOne = <Answer>(
  account: XtreamAccount,
  contract: z.ZodType<Answer>,
  wanted: Record<string, string>,
) =>
  call(addressOf(account, API, wanted), contract, {
    signal: AbortSignal.timeout(ANSWER_MS),
    maxBytes: MAX_TITLE_BYTES,
  });

async function call<Answer>(
  url: string,
  contract: z.ZodType<Answer>,
  limits: { signal: AbortSignal; maxBytes: number },
): Promise<Answer> {
  const { response, body } = await fetchOutside(url, limits);
  refuseFailed(response);
  return parseAnswer(await readAll(body), contract);
}

function addressOf(
  { url, username, password }: XtreamAccount,
  file: string,
  params: Record<string, string> = {},
) {
  return `${url.replace(/\/+$/, '')}/${file}?${new URLSearchParams({ username, password, ...params })}`;
}
