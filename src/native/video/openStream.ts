import { reasonFor, StreamFailure } from './failure';

export type OpenedStream = {
  kind: 'hls' | 'ts' | 'film' | 'file';
  /** After redirects. */
  url: string;
  /** Of the whole file; null for what has no end, or doesn't tell. */
  size: number | null;
  /** Whether one can ask for any part of it. */
  hasParts: boolean;
  /** What has come already and what follows. */
  body: AsyncGenerator<Uint8Array>;
  /** Ends the connection. */
  close(): void;
};

/**
 * Opens an address and tells what it holds: its name doesn't, since providers give names of all kinds. A film is
 * asked for from a place on, which tells whether that is possible. `onBytes` hears that something comes.
 */
export async function openStream(
  url: string,
  fromByte: number | null,
  closing: AbortSignal,
  onBytes: () => void,
): Promise<OpenedStream> {
  closing.throwIfAborted(); // who reads on takes what has ended for broken off
  const connection = new AbortController();
  const close = () => connection.abort();
  closing.addEventListener('abort', close, { signal: connection.signal });
  const headers: HeadersInit = fromByte === null ? {} : { Range: `bytes=${fromByte}-` };
  const response = await fetch(url, { headers, signal: connection.signal });
  if (!response.ok || !response.body) {
    close();
    throw new StreamFailure(reasonFor(response.status));
  }
  const reader = response.body.getReader();
  const { value: start = new Uint8Array() } = await reader.read();
  async function* body() {
    yield start;
    for (;;) {
      const { value, done } = await reader.read();
      if (done) return;
      onBytes();
      yield value;
    }
  }
  const length = /\/(\d+)$/.exec(response.headers.get('content-range') ?? '')?.[1];
  return {
    kind: kindOf(response.headers.get('content-type') ?? '', start),
    url: response.url,
    size: Number(length ?? response.headers.get('content-length')) || null,
    hasParts: response.status === 206 && length !== undefined,
    body: body(),
    close,
  };
}

const SYNC_BYTE = 0x47;
const PACKET = 188;

export function kindOf(contentType: string, start: Uint8Array): OpenedStream['kind'] {
  const text = new TextDecoder().decode(start.subarray(0, 16));
  if (/mpegurl/i.test(contentType) || text.trimStart().startsWith('#EXTM3U')) return 'hls';
  const isPackets = start[0] === SYNC_BYTE && (start.length <= PACKET || start[PACKET] === SYNC_BYTE);
  if (/mp2t/i.test(contentType) || isPackets) return 'ts';
  const isMatroska = start[0] === 0x1a && start[1] === 0x45 && start[2] === 0xdf;
  return isMatroska || text.slice(4, 8) === 'ftyp' ? 'film' : 'file';
}
