import type { LargeJsonAnswer, LargeJsonRequest } from './largeJson.worker';

/**
 * Fetches and parses beside the thread that draws. The long lists of the answer then come over in
 * slices, since one whole object of many megabytes would block the screen while it is copied.
 */
export async function fetchLargeJson(url: string, { method, headers, signal }: RequestInit) {
  signal?.throwIfAborted();
  // A plain script, since Chrome 79 knows no modules here.
  const worker = new Worker(new URL('./largeJson.worker.ts', import.meta.url));
  signal?.addEventListener('abort', () => worker.terminate(), { once: true });
  const ask = (request: LargeJsonRequest) =>
    new Promise<LargeJsonAnswer>((resolve, reject) => {
      worker.onmessage = ({ data }) => resolve(data);
      worker.onerror = reject;
      signal?.addEventListener('abort', reject, { once: true });
      worker.postMessage(request);
    });
  const answer = await ask({ url, method, headers: headers as Record<string, string> });
  if (answer.type !== 'head') {
    worker.terminate();
    throw new Error('no answer');
  }
  const { status, body, lists } = answer;
  return {
    status,
    json: async (): Promise<unknown> => {
      try {
        for (const [name, length] of Object.entries(lists)) {
          const items = (body as Record<string, unknown[]>)[name]!;
          while (items.length < length) {
            const slice = await ask({ list: name, from: items.length });
            if (slice.type === 'slice') for (const item of slice.items) items.push(item);
          }
        }
        return body;
      } finally {
        worker.terminate();
      }
    },
  };
}
