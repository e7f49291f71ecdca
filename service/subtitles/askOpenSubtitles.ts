import { Failure } from '../failure';
import type { Service } from '../service';
import { notAvailable } from '../sources/failures';
import type { SourceAnswer } from '../sources/source';

type Question = {
  method?: 'GET' | 'POST' | 'DELETE';
  query?: Record<string, string | number | undefined>;
  body?: object;
  /** Whoever has signed in there. */
  token?: string;
  /** Where this account's questions go, as the site has told it. */
  host?: string | null;
};

export async function askOpenSubtitles(
  service: Service,
  path: string,
  { method, query = {}, body, token, host }: Question = {},
): Promise<SourceAnswer> {
  const subtitles = openSubtitlesOf(service);
  const answer = await subtitles.ask(`${addressFor(subtitles.url, host)}${path}${queryOf(query)}`, {
    method,
    body,
    headers: {
      'Api-Key': subtitles.key,
      'User-Agent': 'Quenvix v1.0',
      ...(token && { Authorization: `Bearer ${token}` }),
    },
  });
  if (answer.status === 403) throw subtitles.refused();
  if (answer.status === 429) throw new Failure(429, 'rate_limited', 'errors.rate_limited');
  return answer;
}

export function openSubtitlesOf({ sources: { subtitles } }: Service) {
  if (!subtitles) throw notAvailable();
  return subtitles;
}

/** Whether the key works. Fails when nobody answers. */
export async function tryKey(service: Service): Promise<boolean> {
  try {
    return (await askOpenSubtitles(service, '/infos/languages')).status === 200;
  } catch (error) {
    if (error instanceof Failure && error.code === 'integration_unavailable') return false;
    throw error;
  }
}

/** The key and the token go along, so the site can only name a host of its own. */
export function addressFor(url: string, host: string | null | undefined): string {
  const address = new URL(url);
  const isTheirs = (name: string) => /^(?:[a-z\d-]+\.)+opensubtitles\.com$/i.test(name);
  if (!host || !isTheirs(host) || !isTheirs(address.hostname)) return url;
  address.hostname = host;
  return address.href;
}

/** In any other form, each question would first be sent to another address. */
export function queryOf(query: NonNullable<Question['query']>): string {
  const parts = Object.entries(query)
    .filter(([, value]) => value !== undefined)
    .sort(([a], [b]) => (a < b ? -1 : 1))
    .map(([name, value]) => `${name}=${encodeURIComponent(`${value}`.toLowerCase()).replace(/%20/g, '+')}`);
  return parts.length > 0 ? `?${parts.join('&').replace(/%2C/g, ',')}` : '';
}
