/*
 * Sends requests to Trakt, either to its API in a person's name or to its sign-in address with the
 * app's own key. Both ways go through `traktOf`, which throws when no Trakt is set up, so nothing
 * is sent without a key.
 */
import type { Service } from '../service';
import { notAvailable } from '../sources/failures';
import type { SourceAnswer } from '../sources/source';

export type TraktQuestion = { method?: 'GET' | 'POST'; body?: object };

export async function askTrakt(
  service: Service,
  path: string,
  { method, body, token }: TraktQuestion & { token: string },
): Promise<SourceAnswer> {
  const { url, clientId, ask } = traktOf(service);
  return ask(`${url}${path}`, {
    method,
    body,
    headers: {
      'Content-Type': 'application/json',
      'User-Agent': AGENT,
      'trakt-api-version': '2',
      'trakt-api-key': clientId,
      Authorization: `Bearer ${token}`,
    },
  });
}

/** Where accounts are linked and tokens given out. */
export async function askSignIn(service: Service, path: string, body: object): Promise<SourceAnswer> {
  const { signInUrl, clientId, clientSecret, ask } = traktOf(service);
  // The secret is left out of the body altogether when there is none.
  return ask(`${signInUrl}/oauth${path}`, {
    method: 'POST',
    headers: { 'User-Agent': AGENT },
    body: { ...body, client_id: clientId, ...(clientSecret && { client_secret: clientSecret }) },
  });
}

/** Whether the key works: a code is given out, which nobody enters. Fails when nobody answers. */
export async function tryKey(service: Service): Promise<boolean> {
  const answer = await askSignIn(service, '/device/code', {});
  // Too many questions say nothing about the key, so this is thrown and not taken for a refusal.
  if (answer.status === 429) throw traktOf(service).trouble(answer);
  return answer.status === 200;
}

const AGENT = 'Quenvix/1.0';

export function traktOf({ sources: { trakt } }: Service) {
  if (!trakt) throw notAvailable();
  return trakt;
}
