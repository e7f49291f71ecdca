export type OpenedStream = {
  kind: 'hls' | 'ts' | 'file';
  /** After redirects. */
  url: string;
  /** What has come already and what follows, until the connection is aborted. */
  body: AsyncGenerator<Uint8Array>;
};

/** Asks what an address holds: its name doesn't tell, and providers give names of all kinds. */
export async function openStream(
  url: string,
  isLive: boolean,
  connection: AbortController,
): Promise<OpenedStream> {
  // A film's player opens a connection of its own, so this one should be over by then.
  const headers: HeadersInit = isLive ? {} : { Range: 'bytes=0-1023' };
  const response = await fetch(url, { headers, signal: connection.signal });
  if (!response.ok || !response.body) {
    connection.abort();
    throw new Error(`The stream answered ${response.status}`);
  }
  const reader = response.body.getReader();
  const { value: start = new Uint8Array() } = await reader.read();
  const kind = kindOf(response.headers.get('content-type') ?? '', start);
  async function* body() {
    yield start;
    for (;;) {
      const { value, done } = await reader.read();
      if (done) return;
      yield value;
    }
  }
  return { kind, url: response.url, body: body() };
}

const SYNC_BYTE = 0x47;
const PACKET = 188;

export function kindOf(contentType: string, start: Uint8Array): OpenedStream['kind'] {
  const text = new TextDecoder().decode(start.subarray(0, 16));
  if (/mpegurl/i.test(contentType) || text.trimStart().startsWith('#EXTM3U')) return 'hls';
  const isPackets = start[0] === SYNC_BYTE && (start.length <= PACKET || start[PACKET] === SYNC_BYTE);
  return /mp2t/i.test(contentType) || isPackets ? 'ts' : 'file';
}
