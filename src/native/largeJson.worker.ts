/**
 * Does the fetching and parsing away from the thread that draws, and hands the result over in
 * parts. The first message has to be a request with a `url`: it keeps the answer's top-level
 * arrays in `lists` and sends a head where they are empty, with their lengths. Later messages name
 * a list and a start, and get a slice cut from what that head left behind.
 */
export type LargeJsonRequest =
  { url: string; method?: string; headers: Record<string, string> } | { list: string; from: number };

export type LargeJsonAnswer =
  /** `lists` tells the lengths of the lists that are still empty in `body`. */
  | { type: 'head'; status: number; body: unknown; lists: Record<string, number> }
  | { type: 'slice'; items: unknown[] }
  | { type: 'failed' };

const SLICE = 2000;

let lists: Record<string, unknown[]> = {};

self.onmessage = async ({ data: request }: MessageEvent<LargeJsonRequest>) => {
  self.postMessage(
    'url' in request
      ? await head(request).catch((): LargeJsonAnswer => ({ type: 'failed' }))
      : slice(request),
  );
};

async function head({
  url,
  method,
  headers,
}: Extract<LargeJsonRequest, { url: string }>): Promise<LargeJsonAnswer> {
  const response = await fetch(url, { method, headers });
  // A refusal may come without a body; an answer that breaks off is none.
  const body = response.ok ? await response.json() : await response.json().catch(() => null);
  // A body of null has no fields, so the head then names no lists.
  const fields = Object.entries(body ?? {}).filter((field): field is [string, unknown[]] =>
    Array.isArray(field[1]),
  );
  lists = Object.fromEntries(fields);
  return {
    type: 'head',
    status: response.status,
    body: body && { ...body, ...Object.fromEntries(fields.map(([name]) => [name, []])) },
    lists: Object.fromEntries(fields.map(([name, items]) => [name, items.length])),
  };
}

/**
 * Of 4500 items, a `from` of 4000 brings the last 500.
 */
const slice = ({ list, from }: Extract<LargeJsonRequest, { list: string }>): LargeJsonAnswer => ({
  type: 'slice',
  items: lists[list]?.slice(from, from + SLICE) ?? [],
});
