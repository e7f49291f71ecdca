import type { EpisodeDto } from '../../src/api/contracts/catalog';
import { readAll } from './bytes';
import { fetchOutside } from './outside';
import { loginRefused, refuseFailed } from './refusals';
import { FilmInfo, Login, type ProviderFacts, parseAnswer, readSeries } from './xtreamAnswers';
import { XTREAM_LISTS } from './xtreamCatalog';

export type XtreamAccount = { url: string; username: string; password: string };

const API = 'player_api.php';
const ANSWER_MS = 120_000;
/** These are read in the service's own process, where everybody waits for it. */
const MAX_ANSWER_BYTES = 1_000_000;
const MAX_SERIES_BYTES = 10_000_000;
const DAY_MS = 86_400_000;

export const xtreamGuideUrl = (account: XtreamAccount) => addressOf(account, 'xmltv.php');

/** For accounts that never end, some providers write dates that no calendar has. Those count as unknown. */
export const soundExpiry = (ms: number | null) =>
  ms !== null && ms >= Date.UTC(2000) && ms < Date.UTC(2100) ? ms : null;

export async function loginToXtream(account: XtreamAccount, signal?: AbortSignal) {
  const answer = await readAll(await ask(account, {}, MAX_ANSWER_BYTES, signal));
  const { user_info, server_info } = parseAnswer(answer, Login);
  if (user_info.auth !== 1) throw loginRefused();
  const { timestamp_now: serverNow, time_now: localTime } = server_info;
  const offsetMs =
    serverNow && localTime ? Date.parse(`${localTime.replace(' ', 'T')}Z`) - serverNow * 1000 : 0;
  return {
    expiresAt: soundExpiry(user_info.exp_date && Math.round(user_info.exp_date * 1000)),
    // The clock is read to the second, so the zone comes out a little off. Some write the time in their own way.
    utcOffsetMinutes: (Math.abs(offsetMs) < DAY_MS && Math.round(offsetMs / 900_000) * 15) || 0,
    containerExtLive: liveExtOf(user_info.allowed_output_formats),
  };
}

/** Most allow both, or don't say. */
function liveExtOf(allowed: unknown): 'm3u8' | 'ts' {
  const named = JSON.stringify(allowed ?? []);
  return /\bm3u8\b/i.test(named) && !/\bts\b/i.test(named) ? 'm3u8' : 'ts';
}

/** By kind. */
export const xtreamLists = (account: XtreamAccount) =>
  Object.values(XTREAM_LISTS).map((ofKind) =>
    ofKind.map((name) => ({ name, url: addressOf(account, API, { action: name }) })),
  );

export async function filmOfXtream(account: XtreamAccount, filmId: string): Promise<ProviderFacts> {
  const wanted = { action: 'get_vod_info', vod_id: filmId };
  return parseAnswer(await readAll(await ask(account, wanted, MAX_ANSWER_BYTES)), FilmInfo).info;
}

export async function seriesOfXtream(
  account: XtreamAccount,
  seriesId: string,
): Promise<{ facts: ProviderFacts; episodes: EpisodeDto[] }> {
  const wanted = { action: 'get_series_info', series_id: seriesId };
  const { info: facts, episodes } = await readSeries(await ask(account, wanted, MAX_SERIES_BYTES));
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

async function ask(
  account: XtreamAccount,
  wanted: Record<string, string>,
  maxBytes: number,
  signal = AbortSignal.timeout(ANSWER_MS),
): Promise<AsyncIterable<Uint8Array>> {
  const { response, body } = await fetchOutside(addressOf(account, API, wanted), { signal, maxBytes });
  refuseFailed(response);
  return body;
}

function addressOf(
  { url, username, password }: XtreamAccount,
  file: string,
  params: Record<string, string> = {},
) {
  return `${url.replace(/\/+$/, '')}/${file}?${new URLSearchParams({ username, password, ...params })}`;
}
