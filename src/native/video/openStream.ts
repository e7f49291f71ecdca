import { reasonFor, StreamFailure } from './failure';
import { concat } from './reading/parcels';
import { hasPackets } from './reading/transportPackets';

export type FileFormat = { name: string; type: string };

export type OpenedStream = {
  kind: 'hls' | 'ts' | 'film' | 'file';
  /** What hardly any browser plays is named. */
  format: FileFormat | null;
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
  let start: Uint8Array = new Uint8Array();
  while (start.length < HEAD_BYTES) {
    const { value, done } = await reader.read();
    if (done) break;
    start = concat([start, value]);
  }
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
    format: formatOf(start),
    url: response.url,
    size: Number(length ?? response.headers.get('content-length')) || null,
    hasParts: response.status === 206 && length !== undefined,
    body: body(),
    close,
  };
}

/** Enough to tell what it is. */
const HEAD_BYTES = 600;

/** By their first bytes. */
const FORMATS = [
  { name: 'AVI', type: 'video/x-msvideo', start: /^52494646.{8}41564920/ },
  { name: 'FLV', type: 'video/x-flv', start: /^464c5601/ },
  { name: 'MPG', type: 'video/mpeg', start: /^000001b[3a]/ },
  { name: 'WMV', type: 'video/x-ms-wmv', start: /^3026b275/ },
];

export function formatOf(start: Uint8Array): FileFormat | null {
  const digits = Array.from(start.subarray(0, 12), (byte) => byte.toString(16).padStart(2, '0')).join('');
  return FORMATS.find((format) => format.start.test(digits)) ?? null;
}

export function kindOf(contentType: string, start: Uint8Array): OpenedStream['kind'] {
  const text = new TextDecoder().decode(start.subarray(0, 16));
  if (/mpegurl/i.test(contentType) || text.trimStart().startsWith('#EXTM3U')) return 'hls';
  const isMatroska = start[0] === 0x1a && start[1] === 0x45 && start[2] === 0xdf;
  if (isMatroska || text.slice(4, 8) === 'ftyp') return 'film';
  return /mp2t/i.test(contentType) || hasPackets(start) ? 'ts' : 'file';
}
