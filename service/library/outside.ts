import { Failure } from '../failure';

const MAX_REDIRECTS = 5;

export type OutsideOptions = { timeoutMs: number; maxBytes: number; accept?: string };

/**
 * Fetches an address that a user gave. Only over http and https, at every redirect again, and never more
 * than the caller has room for.
 */
export async function fetchOutside(address: string, { timeoutMs, maxBytes, accept = '*/*' }: OutsideOptions) {
  const signal = AbortSignal.timeout(timeoutMs);
  let url = new URL(address);
  for (let hop = 0; hop <= MAX_REDIRECTS; hop++) {
    if (!/^https?:$/.test(url.protocol)) throw unreachable();
    const response = await fetch(url, { redirect: 'manual', signal, headers: { Accept: accept } }).catch(
      () => {
        throw unreachable();
      },
    );
    const next = response.headers.get('location');
    if (response.status >= 300 && response.status < 400 && next) {
      url = new URL(next, url);
      continue;
    }
    return { response, body: limited(response, maxBytes) };
  }
  throw unreachable();
}

export async function readAll(body: AsyncIterable<Uint8Array>): Promise<Buffer> {
  const pieces: Uint8Array[] = [];
  for await (const piece of body) pieces.push(piece);
  return Buffer.concat(pieces);
}

async function* limited({ body }: Response, maxBytes: number): AsyncGenerator<Uint8Array> {
  let received = 0;
  for await (const piece of body ?? []) {
    received += piece.length;
    if (received > maxBytes) throw new Failure(413, 'payload_too_large', 'errors.payload_too_large');
    yield piece;
  }
}

const unreachable = () => new Failure(502, 'playlist_unreachable', 'errors.playlist_unreachable');
