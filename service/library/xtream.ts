import type { z } from 'zod';
import type { EpisodeDto } from '../../src/api/contracts/catalog';
import { readAll } from './bytes';
import { fetchOutside } from './outside';
import { loginRefused, refuseFailed } from './refusals';
import { Login, parseAnswer, SeriesInfo, XTREAM_LISTS } from './xtreamAnswers';

export type XtreamAccount = { url: string; username: string; password: string };

const API = 'player_api.php';
const ANSWER_MS = 120_000;
/** These are read in the service's own process, where everybody waits for it. */
const MAX_LOGIN_BYTES = 5_000_000;
const MAX_EPISODES_BYTES = 10_000_000;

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

export async function episodesOfXtream(account: XtreamAccount, seriesId: string): Promise<EpisodeDto[]> {
  const url = addressOf(account, API, { action: 'get_series_info', series_id: seriesId });
  const { episodes } = await call(url, SeriesInfo, {
    signal: AbortSignal.timeout(ANSWER_MS),
    maxBytes: MAX_EPISODES_BYTES,
  });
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
