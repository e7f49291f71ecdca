import { Failure } from '../failure';

const MAX_REDIRECTS = 5;

export type OutsideOptions = { timeoutMs: number; maxBytes: number; accept?: string };

/** Fetches an address that a user gave, and never more than the caller has room for. */
export async function fetchOutside(address: string, { timeoutMs, maxBytes, accept = '*/*' }: OutsideOptions) {
  const response = await openOutside(address, AbortSignal.timeout(timeoutMs), { Accept: accept });
  return { response, body: limited(response, maxBytes) };
}

/** Only over http and https, at every redirect again. A failure never tells the address. */
export async function openOutside(
  address: string,
  signal: AbortSignal,
  headers: Record<string, string>,
): Promise<Response> {
  let url = new URL(address);
  for (let hop = 0; hop <= MAX_REDIRECTS; hop++) {
    if (!/^https?:$/.test(url.protocol)) throw unreachable();
    const response = await fetch(url, { redirect: 'manual', signal, headers }).catch(() => {
      throw unreachable();
    });
    const next = response.headers.get('location');
    if (response.status < 300 || response.status >= 400 || !next) return response;
    await response.body?.cancel();
    if (!URL.canParse(next, url)) throw unreachable();
    url = new URL(next, url);
  }
  throw unreachable();
}

/** Says why a provider didn't give what it was asked for. */
export function refuseFailed({ ok, status }: Response) {
  if (ok) return;
  if (status === 401 || status === 403) throw loginRefused();
  if (status === 429) throw new Failure(503, 'provider_limit', 'errors.provider_limit');
  throw unreachable();
}

export const loginRefused = () => new Failure(422, 'playlist_auth_failed', 'errors.playlist_auth_failed');

export async function readAll(body: AsyncIterable<Uint8Array>): Promise<Buffer> {
  const pieces: Uint8Array[] = [];
  for await (const piece of body) pieces.push(piece);
  return Buffer.concat(pieces);
}

export async function* limited({ body }: Response, maxBytes: number): AsyncGenerator<Uint8Array> {
  let received = 0;
  for await (const piece of body ?? []) {
    received += piece.length;
    if (received > maxBytes) throw new Failure(413, 'payload_too_large', 'errors.payload_too_large');
    yield piece;
  }
}

const unreachable = () => new Failure(502, 'playlist_unreachable', 'errors.playlist_unreachable');
